/** Decodes pictures for `loadReducedPicture`, away from the page's thread. */
import { decodePicture, type ReducedPicture } from "./decodePicture.ts";
import { keepPicture, keptPicture, type UnkeptPicture } from "./keptPictures.ts";
import type { PictureJob } from "./loadReducedPicture.ts";

/** How long this worker rests before it keeps what it made smaller: pictures in view come first. */
const REST_MS = 100;
const MOST_UNKEPT = 10;

const unkept: UnkeptPicture[] = [];
let isBusy = false;
let rest: ReturnType<typeof setTimeout> | undefined;

addEventListener("message", ({ data }: MessageEvent<PictureJob>) => {
  isBusy = true;
  clearTimeout(rest);
  pictureFor(data)
    .then(
      (picture) => postMessage([picture], { transfer: [picture.bitmap] }),
      // An SVG file, or none that can be decoded: the page's own thread tells.
      () => postMessage([undefined]),
    )
    .finally(() => {
      isBusy = false;
      rest = setTimeout(() => void keepNext(), REST_MS);
    });
});

async function pictureFor(job: PictureJob): Promise<ReducedPicture> {
  const { address, room, isKept } = job;
  // One that can't be read is made anew.
  const kept = isKept && (await keptPicture(address, room).catch(() => undefined));
  if (kept) return kept;
  const picture = await decodePicture(address, room);
  const { bitmap, ...facts } = picture;
  if (isKept && bitmap.width < picture.width) {
    const surface = new OffscreenCanvas(bitmap.width, bitmap.height);
    surface.getContext("2d")?.drawImage(bitmap, 0, 0);
    unkept.push({ ...facts, address, room, surface });
    if (unkept.length > MOST_UNKEPT) unkept.shift();
  }
  return picture;
}

/** One after another, until there is something else to do. */
async function keepNext(): Promise<void> {
  const picture = unkept.shift();
  if (!picture) return;
  await keepPicture(picture).catch((error: unknown) => {
    console.warn(`A smaller picture of ${picture.address} couldn't be kept`, error);
  });
  if (!isBusy) await keepNext();
}
