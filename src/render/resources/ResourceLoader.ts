import type { Size } from "#domain/core/geometry.ts";
import { projectResourceUrl } from "#shared/resourceUrls.ts";
import { createFontCleanup, type FontCleanup } from "../fonts/fontCleanup.ts";
import "../fonts/lookAlikeFaces.ts";
import { createProjectFonts, type ProjectFonts } from "../fonts/ProjectFonts.ts";
import { createModelSnapshots } from "../devices3d/createModelSnapshots.ts";
import type { RenderResources } from "../RenderResources.ts";
import { deviceFrameUrl } from "./deviceFrameUrl.ts";
import type { LoadedImage } from "./LoadedImage.ts";
import { ANY_ROOM, loadReducedPicture } from "./loadReducedPicture.ts";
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
  /** Where a picture of the project is read from. */
  addressOf(fileName: string): string;
  /** Has a picture come from another place for as long as it has no file. */
  showUnwritten(fileName: string, source: UnwrittenPicture | undefined): void;
  /** Lets these pictures be read again: their files were deleted or written anew. */
  forgetImages(fileNames: Iterable<string>): void;
}

export interface UnwrittenPicture {
  /** The picture itself, or the address of one like it. */
  readonly file: Blob | string;
  /** The natural size, where it is known. */
  readonly size?: Size | undefined;
  /** Its pixels for the canvas, if they are there already. */
  readonly image?: LoadedImage | undefined;
}

/** The pixels for a picture on the canvas. A wide one can reach across a whole row. */
export const SCREEN_ROOM: Size = { width: 4096, height: 1024 };

/** A whole capture takes 14 MB. Dense screens show so many large screenshots at once. */
const KEPT_WHOLE = 24;
/** One for the canvas takes 2 MB. Nobody sees more screenshots at once. */
const KEPT_ON_SCREEN = 250;

/** @param imageMaxDimension the longest side at which the project's pictures are kept */
export function createResourceLoader(
  projectId: string,
  listResources: () => Promise<readonly string[]>,
  imageMaxDimension?: number,
): ResourceLoader {
  /** The addresses of pictures without a file. */
  const unwritten = new Map<string, string>();
  /** Those that the browser made: they hold until nothing draws the project. */
  const madeAddresses: string[] = [];
  const addressOf = (fileName: string): string =>
    unwritten.get(fileName) ?? projectResourceUrl(projectId, fileName);
  const fonts = createProjectFonts(addressOf, listResources);
  const room = imageMaxDimension
    ? { width: imageMaxDimension, height: imageMaxDimension }
    : ANY_ROOM;
  const images = once((fileName) => loadReducedPicture(addressOf(fileName), room), close);
  /** The natural ones, also of pictures that were let go of since. */
  const sizes = new Map<string, Size>();
  /** Ends when the project is left: what its canvas still waits for would hold up the next one. */
  let shown = new AbortController();
  const loadForScreen = (address: string) =>
    loadReducedPicture(address, SCREEN_ROOM, { isKept: true, signal: shown.signal });
  const screenImages = once((fileName) => loadForScreen(addressOf(fileName)), close);
  const svgs = once(loadSvg);
  const frames = once(async (imageName) => {
    const address = deviceFrameUrl(imageName);
    return address === undefined ? undefined : loadReducedPicture(address, ANY_ROOM);
  }, close);
  const screenFrames = once(async (imageName) => {
    const address = deviceFrameUrl(imageName);
    return address === undefined ? undefined : loadForScreen(address);
  }, close);

  /** How often each picture was forgotten, as its file then holds another one. */
  const versions = new Map<string, number>();
  const modelsWith = (pictures: typeof images, screenRoom: Size) =>
    createModelSnapshots((fileName) => {
      // One that can't be decoded leaves the screen empty.
      if (!pictures.get(fileName)) return undefined;
      const address = new URL(addressOf(fileName), location.href).href;
      // Its address changes once it has its file: what was rendered from the other one stays.
      const version = versions.get(fileName) ?? 0;
      const identity = `${projectId}/${fileName} ${screenRoom.height} ${version}`;
      return { identity, address, room: screenRoom };
    });
  const models = modelsWith(images, room);
  const screenModels = modelsWith(screenImages, SCREEN_ROOM);

  function loadInto(
    pictures: typeof images,
    framePictures: typeof frames,
    snapshots: typeof models,
    keptLoads: number,
  ) {
    const hold = keepRecent(pictures, keptLoads);
    const loadPictures = async (fileNames: ReadonlySet<string>): Promise<void> => {
      await Promise.all(Array.from(fileNames, pictures.load));
      for (const fileName of fileNames) {
        const { width, height } = pictures.get(fileName) ?? {};
        if (width !== undefined && height !== undefined) sizes.set(fileName, { width, height });
      }
    };
    return (requests: ResourceRequests): Promise<void> =>
      hold(requests.images, async () => {
        const picturesLoaded = loadPictures(requests.images);
        await Promise.all([
          loadRequestedFonts(requests),
          picturesLoaded,
          ...Array.from(requests.svgs, svgs.load),
          ...Array.from(requests.deviceFrames, framePictures.load),
          picturesLoaded.then(() => snapshots.load(requests.deviceModels)),
        ]);
      });
  }

  async function loadRequestedFonts(requests: ResourceRequests): Promise<void> {
    await fonts.loadInstances(requests.fontNames);
    await Promise.all(Array.from(requests.fonts, ([font, text]) => fonts.loadFont(font, text)));
  }

  /** Nothing draws a project that was left, unless its exports still do. */
  function dropUnlessDrawn(): void {
    if (fonts.areActive()) return;
    for (const pictures of [images, screenImages, frames, screenFrames]) pictures.forgetAll();
    for (const address of madeAddresses.splice(0)) URL.revokeObjectURL(address);
  }

  return {
    ...fonts,
    ...createFontCleanup(projectId, fonts),
    activate() {
      fonts.activate();
      if (shown.signal.aborted) shown = new AbortController();
    },
    deactivate() {
      fonts.deactivate();
      shown.abort();
      dropUnlessDrawn();
    },
    keepActive: (work) => fonts.keepActive(work).finally(dropUnlessDrawn),
    files: {
      // The fragment tells workers that the file has changed since they read it.
      addressOf: (fileName) => `${addressOf(fileName)}#${versions.get(fileName) ?? 0}`,
      async fontFiles(fontNames) {
        await fonts.loadFonts();
        return fonts.filesFor(fontNames);
      },
    },
    load: loadInto(images, frames, models, KEPT_WHOLE),
    image: images.get,
    imageSize: (fileName) => sizes.get(fileName),
    addressOf,
    showUnwritten(fileName, source) {
      if (!source) {
        unwritten.delete(fileName);
        return;
      }
      const { file } = source;
      const address = typeof file === "string" ? file : URL.createObjectURL(file);
      if (address !== file) madeAddresses.push(address);
      unwritten.set(fileName, address);
      if (source.size) sizes.set(fileName, source.size);
      if (source.image) screenImages.put(fileName, source.image);
    },
    svg: svgs.get,
    deviceFrame: frames.get,
    deviceModel: models.get,
    onScreen: {
      load: loadInto(screenImages, screenFrames, screenModels, KEPT_ON_SCREEN),
      image: screenImages.get,
      svg: svgs.get,
      deviceFrame: screenFrames.get,
      deviceModel: screenModels.get,
    },
    forgetImages(fileNames) {
      for (const fileName of fileNames) {
        versions.set(fileName, (versions.get(fileName) ?? 0) + 1);
        sizes.delete(fileName);
        images.forget(fileName);
        screenImages.forget(fileName);
      }
    },
  };
}

/** The garbage collector doesn't see how large the pixels are, and would let them pile up. */
function close({ source }: LoadedImage): void {
  if (source instanceof ImageBitmap) source.close();
}
