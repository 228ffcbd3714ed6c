import type { DeclaredFace } from "../fonts/declaredFaces.ts";
import { renewFamilyLists } from "../fonts/fontFamilyList.ts";
import { fontSet } from "../fonts/fontSet.ts";
import { createProjectFonts, type ProjectFonts } from "../fonts/ProjectFonts.ts";
import type { RenderResources } from "../RenderResources.ts";
import { deviceFrameUrl } from "../resources/deviceFrameUrl.ts";
import { fetchFile } from "../resources/fetchFile.ts";
import type { LoadedImage } from "../resources/LoadedImage.ts";
import type { ResourceRequests } from "../resources/ResourceRequests.ts";
import type { ScreenshotJob } from "./ScreenshotJob.ts";

/**
 * Loads for one worker what its screenshots show. What the last one showed stays until the next is
 * loaded: it often shows in that, too.
 */
export function createJobResources() {
  const pictures = new Map<string, Promise<ImageBitmap>>();
  let fonts: { readonly files: string; readonly loader: ProjectFonts } | undefined;
  /** Those with which the last screenshot could be drawn. */
  let lastFaces: readonly FontFace[] = [];

  async function loadPictures(addresses: readonly string[]): Promise<Map<string, ImageBitmap>> {
    const wanted = new Set(addresses);
    for (const [address, picture] of pictures) {
      if (wanted.has(address)) continue;
      pictures.delete(address);
      picture.then(
        (bitmap) => bitmap.close(),
        () => {},
      );
    }
    for (const address of wanted) {
      if (!pictures.has(address)) pictures.set(address, loadPicture(address));
    }
    const loaded = await Promise.all(
      [...wanted].map(async (address) => [address, await pictures.get(address)!] as const),
    );
    return new Map(loaded);
  }

  async function loadFonts(job: ScreenshotJob, requests: ResourceRequests): Promise<void> {
    const files = JSON.stringify([...job.fonts]);
    if (fonts?.files !== files) {
      fonts?.loader.deactivate();
      const addressOf = (fileName: string): string => job.fonts.get(fileName)!;
      fonts = { files, loader: createProjectFonts(addressOf, async () => [...job.fonts.keys()]) };
    }
    const { loader } = fonts;
    await loader.loadInstances(requests.fontNames);
    await Promise.all(Array.from(requests.fonts, ([font, text]) => loader.loadFont(font, text)));
    const faces = [...fontSet].filter(({ status }) => status === "loaded");
    const areSame =
      faces.length === lastFaces.length && faces.every((face, i) => face === lastFaces[i]);
    if (!areSame) renewFamilyLists();
    lastFaces = faces;
  }

  return {
    declareFaces(faces: readonly DeclaredFace[]): void {
      for (const { family, source, descriptors } of faces) {
        fontSet.add(new FontFace(family, source, descriptors));
      }
    },

    /** Fails when a picture can't be decoded here. */
    async load(job: ScreenshotJob, requests: ResourceRequests): Promise<RenderResources> {
      const addresses = [
        ...job.images.values(),
        ...Array.from(requests.deviceFrames, deviceFrameUrl),
      ].filter((address) => address !== undefined);
      const [loaded] = await Promise.all([loadPictures(addresses), loadFonts(job, requests)]);
      const pictureAt = (address = "") => asLoaded(loaded.get(address));
      return {
        image: (fileName) => pictureAt(job.images.get(fileName)),
        deviceFrame: (imageName) => pictureAt(deviceFrameUrl(imageName)),
        svg: (name) => asLoaded(job.artwork.get(name)),
        deviceModel: ({ shapeId }) => job.models.get(shapeId),
        load: () => Promise.resolve(),
      };
    },
  };
}

function asLoaded(source: ImageBitmap | undefined): LoadedImage | undefined {
  return source && { source, width: source.width, height: source.height };
}

async function loadPicture(address: string): Promise<ImageBitmap> {
  const { blob } = await fetchFile(address);
  return await createImageBitmap(blob);
}
