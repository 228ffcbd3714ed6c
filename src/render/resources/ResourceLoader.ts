import { projectResourceUrl } from "#shared/resourceUrls.ts";
import { createFontCleanup, type FontCleanup } from "../fonts/fontCleanup.ts";
import { createProjectFonts, type ProjectFonts } from "../fonts/ProjectFonts.ts";
import type { RenderResources } from "../RenderResources.ts";
import { deviceFrameUrl } from "./deviceFrameUrl.ts";
import { loadImage } from "./loadImage.ts";
import { loadSvg } from "./loadSvg.ts";
import { once } from "./once.ts";
import type { ResourceRequests } from "./ResourceRequests.ts";

/** Loads what the drawings of one project need, once, and keeps it for them. */
export interface ResourceLoader extends RenderResources, ProjectFonts, FontCleanup {
  /** Lets these pictures be read again: their files were deleted or written anew. */
  forgetImages(fileNames: Iterable<string>): void;
}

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
    loadImage(projectResourceUrl(projectId, fileName), imageMaxDimension),
  );
  const svgs = once(loadSvg);
  const frames = once(async (imageName) => {
    const address = deviceFrameUrl(imageName);
    return address === undefined ? undefined : loadImage(address);
  });

  async function load(requests: ResourceRequests): Promise<void> {
    await Promise.all([
      loadRequestedFonts(requests),
      ...Array.from(requests.images, images.load),
      ...Array.from(requests.svgs, svgs.load),
      ...Array.from(requests.deviceFrames, frames.load),
      ...Array.from(requests.deviceModels, async (spec) => {
        deviceModels ??= await import("../devices3d/deviceModels.ts");
        await deviceModels.loadDeviceModel(spec);
      }),
    ]);
  }

  async function loadRequestedFonts(requests: ResourceRequests): Promise<void> {
    await fonts.loadInstances(requests.fontNames);
    await Promise.all(Array.from(requests.fonts, ([font, text]) => fonts.loadFont(font, text)));
  }

  return {
    ...fonts,
    ...createFontCleanup(projectId, fonts),
    load,
    image: images.get,
    svg: svgs.get,
    deviceFrame: frames.get,
    deviceModel: (request) => deviceModels?.renderDeviceModel(request),
    forgetImages(fileNames) {
      for (const fileName of fileNames) images.forget(fileName);
    },
  };
}
