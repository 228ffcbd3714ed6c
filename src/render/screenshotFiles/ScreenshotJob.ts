import type { EncodedImage } from "#shared/EncodedImage.ts";
import type { DeclaredFace } from "../fonts/declaredFaces.ts";
import type { TemplateRenderInput } from "../templates/TemplateRenderInput.ts";

/** What a worker needs to make a file of a screenshot. It answers the file's bytes. */
export interface ScreenshotJob {
  readonly input: TemplateRenderInput;
  readonly format: EncodedImage["format"];
  /** By file name: where a picture is served, or the picture itself. */
  readonly images: ReadonlyMap<string, string | ImageBitmap>;
  /** The pictures of 3D devices, by the ids of their shapes. */
  readonly models: ReadonlyMap<string, ImageBitmap>;
  /** Where the project's fonts are served, by file name. */
  readonly fonts: ReadonlyMap<string, string>;
}

/** A picture that the page has drawn, to be made a PNG file. */
export interface PictureJob {
  readonly picture: ImageBitmap;
}

/** The first message to each worker: the faces that every project may draw with. */
export type SharedFaces = readonly DeclaredFace[];
