import type { DeviceModelRequest } from "./devices3d/DeviceModelRequest.ts";
import type { LoadedImage } from "./resources/LoadedImage.ts";
import type { ResourceRequests } from "./resources/ResourceRequests.ts";
import type { RowArtwork } from "./screenshotFiles/createRowArtwork.ts";

/**
 * What a drawing looks up. Drawing never waits: each lookup answers only what `load` has brought
 * in before, and what it doesn't answer is left out of the picture.
 */
export interface RenderResources {
  /** A picture among the project's resources, by file name. */
  image(fileName: string): LoadedImage | undefined;
  /** SVG markup, decoded. */
  svg(content: string): LoadedImage | undefined;
  /** The picture of a device frame, by its image name. */
  deviceFrame(imageName: string): LoadedImage | undefined;
  /** The picture of a 3D device, which is drawn flat without one. */
  deviceModel(request: DeviceModelRequest): ImageBitmap | undefined;
  /** Done when everything has been tried; nothing that fails to load makes it fail. */
  load(requests: ResourceRequests): Promise<void>;
  /** Absent where a worker couldn't load the same by itself. */
  readonly files?: ProjectFiles;
  /** Given while the screenshots of several languages are drawn. */
  readonly artwork?: RowArtwork | undefined;
}

export interface ProjectFiles {
  /** Where one of the project's files is served. */
  addressOf(fileName: string): string;
  /** Where the fonts are served that a text may be drawn with which names one of these, or none. */
  fontFiles(fontNames: Iterable<string>): Promise<ReadonlyMap<string, string>>;
}

/** All that pictures and artwork need. */
export type PictureResources = Pick<RenderResources, "image" | "svg">;
