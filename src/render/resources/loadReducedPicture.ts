import type { Size } from "#domain/core/geometry.ts";
import { createWorkerPool } from "../workerPool.ts";
import type { ReducedPicture } from "./decodePicture.ts";
import type { LoadedImage } from "./LoadedImage.ts";
import { loadImage } from "./loadImage.ts";
import { repeatsTooMuch } from "./repeatsTooMuch.ts";

/** Leaves every picture as large as it is. */
export const ANY_ROOM: Size = { width: Infinity, height: Infinity };

export interface PictureJob {
  readonly address: string;
  readonly room: Size;
  /** Whether the smaller picture is kept for the next time, also beyond this run. */
  readonly isKept: boolean;
}

interface LoadOptions extends Partial<Pick<PictureJob, "isKept">> {
  /** Gives the picture up while it waits for its turn; the load then fails. */
  readonly signal?: AbortSignal;
}

/** More would only take turns: each decodes on a core of its own. */
const run = createWorkerPool(
  4,
  () => new Worker(new URL("./reducedPicture.worker.ts", import.meta.url), { type: "module" }),
);

/**
 * A picture decoded once and for all, made to fit the room, without the page standing still. An
 * `Image` would be decoded anew by many a drawing.
 */
export async function loadReducedPicture(
  address: string,
  room: Size,
  { isKept = false, signal }: LoadOptions = {},
): Promise<LoadedImage | undefined> {
  const job: PictureJob = { address: new URL(address, location.href).href, room, isKept };
  // The page can decode what workers can't: SVG files.
  const picture = (await run(job, [], signal).catch(() => undefined)) as ReducedPicture | undefined;
  if (!picture) {
    signal?.throwIfAborted();
    return await loadSvgFile(address, room);
  }
  const { bitmap: source, width, height } = picture;
  return { source, width, height };
}

async function loadSvgFile(address: string, room: Size): Promise<LoadedImage | undefined> {
  const file = await fetch(address)
    .then((response) => response.blob())
    .catch(() => undefined);
  if (!file?.type.startsWith("image/svg") || repeatsTooMuch(await file.text())) return undefined;
  return await loadImage(address, room);
}
