import type { Size } from "#domain/core/geometry.ts";
import { projectResourceUrl } from "#shared/resourceUrls.ts";
import { createFontCleanup, type FontCleanup } from "../fonts/fontCleanup.ts";
import { createProjectFonts, type ProjectFonts } from "../fonts/ProjectFonts.ts";
import type { DeviceModelRequest } from "../devices3d/DeviceModelRequest.ts";
import type { RenderResources } from "../RenderResources.ts";
import { deviceFrameUrl } from "./deviceFrameUrl.ts";
import { loadImage } from "./loadImage.ts";
import { loadReducedPicture } from "./loadReducedPicture.ts";
import { keepRecent } from "./keepRecent.ts";
import { loadSvg } from "./loadSvg.ts";
import { once } from "./once.ts";
import type { ResourceRequests } from "./ResourceRequests.ts";

/** Loads what the drawings of one project need, once, and keeps it for them. */
export interface ResourceLoader extends RenderResources, ProjectFonts, FontCleanup {
  /** The same for the canvas, with pictures no larger than it shows them at usual zooms. */
  readonly onScreen: RenderResources;
  /** The natural size of a picture that was loaded for any purpose. */
  imageSize(fileName: string): Size | undefined;
  /** Lets these pictures be read again: their files were deleted or written anew. */
  forgetImages(fileNames: Iterable<string>): void;
}

/** Of a picture on the canvas, in pixels. */
const SCREEN_SIDE = 1024;

/** The 3D renderer is large and rarely needed; all projects share the one first loaded. */
let deviceModels: typeof import("../devices3d/deviceModels.ts") | undefined;

/** @param imageMaxDimension the longest side at which the project's pictures are kept */
export function createResourceLoader(
  projectId: string,
  listResources: () => Promise<readonly string[]>,
  imageMaxDimension?: number,
): ResourceLoader {
  const fonts = createProjectFonts(projectId, listResources);
  const images = once((fileName) =>
    loadReducedPicture(projectResourceUrl(projectId, fileName), imageMaxDimension ?? Infinity),
  );
  const holdImages = keepRecent(images);
  const screenImages = once((fileName) =>
    loadReducedPicture(projectResourceUrl(projectId, fileName), SCREEN_SIDE),
  );
  const svgs = once(loadSvg);
  const frames = once(async (imageName) => {
    const address = deviceFrameUrl(imageName);
    return address === undefined ? undefined : loadImage(address);
  });
  const screenFrames = once(async (imageName) => {
    const address = deviceFrameUrl(imageName);
    return address === undefined ? undefined : loadReducedPicture(address, SCREEN_SIDE);
  });

  const loadInto =
    (pictures: typeof images, framePictures: typeof frames) =>
    async (requests: ResourceRequests): Promise<void> => {
      await Promise.all([
        loadRequestedFonts(requests),
        ...Array.from(requests.images, pictures.load),
        ...Array.from(requests.svgs, svgs.load),
        ...Array.from(requests.deviceFrames, framePictures.load),
        ...Array.from(requests.deviceModels, async (spec) => {
          deviceModels ??= await import("../devices3d/deviceModels.ts");
          await deviceModels.loadDeviceModel(spec);
        }),
      ]);
    };

  async function loadRequestedFonts(requests: ResourceRequests): Promise<void> {
    await fonts.loadInstances(requests.fontNames);
    await Promise.all(Array.from(requests.fonts, ([font, text]) => fonts.loadFont(font, text)));
  }

  const loadFull = loadInto(images, frames);
  const shared = {
    svg: svgs.get,
    deviceModel: (request: DeviceModelRequest) => deviceModels?.renderDeviceModel(request),
  };
  return {
    ...fonts,
    ...createFontCleanup(projectId, fonts),
    ...shared,
    load: (requests) => holdImages(requests.images, () => loadFull(requests)),
    image: images.get,
    imageSize: (fileName) => images.get(fileName) ?? screenImages.get(fileName),
    deviceFrame: frames.get,
    onScreen: {
      ...shared,
      load: loadInto(screenImages, screenFrames),
      image: screenImages.get,
      deviceFrame: screenFrames.get,
    },
    forgetImages(fileNames) {
      for (const fileName of fileNames) {
        images.forget(fileName);
        screenImages.forget(fileName);
      }
    },
  };
}
