import type { LoadedImage } from "./LoadedImage.ts";
import { loadImage } from "./loadImage.ts";

export interface PictureJob {
  readonly number: number;
  readonly address: string;
  readonly longestSide: number;
}

export interface ReducedPicture {
  readonly bitmap: ImageBitmap;
  /** The natural size. */
  readonly width: number;
  readonly height: number;
}

/** More would only take turns: each decodes on a core of its own. */
const WORKERS = 3;

const waiting = new Map<number, (picture: ReducedPicture | undefined) => void>();
let workers: readonly Worker[] | undefined;
let lastNumber = 0;

/**
 * A picture as the canvas shows it: decoded once and for all, no larger than asked for, without the
 * page standing still. An `Image` would be decoded anew by many a drawing.
 */
export async function loadReducedPicture(
  address: string,
  longestSide: number,
): Promise<LoadedImage | undefined> {
  const picture = await reduced(new URL(address, location.href).href, longestSide);
  if (!picture) return loadImage(address, longestSide);
  const { bitmap: source, width, height } = picture;
  return { source, width, height };
}

function reduced(address: string, longestSide: number): Promise<ReducedPicture | undefined> {
  workers ??= Array.from({ length: WORKERS }, startWorker);
  const number = ++lastNumber;
  const job: PictureJob = { number, address, longestSide };
  return new Promise((resolve) => {
    waiting.set(number, resolve);
    workers?.[number % WORKERS]?.postMessage(job);
  });
}

function startWorker(): Worker {
  const worker = new Worker(new URL("./reducedPicture.worker.ts", import.meta.url), {
    type: "module",
  });
  worker.addEventListener(
    "message",
    ({ data: [number, picture] }: MessageEvent<[number, ReducedPicture | undefined]>) => {
      waiting.get(number)?.(picture);
      waiting.delete(number);
    },
  );
  // Without its workers the page decodes by itself.
  worker.addEventListener("error", () => {
    for (const resolve of waiting.values()) resolve(undefined);
    waiting.clear();
  });
  return worker;
}
