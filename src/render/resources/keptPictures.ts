/**
 * Pictures that were made smaller for the canvas, kept by the browser from run to run: to read one
 * takes a sixth of the time that its whole file does.
 */
import type { Size } from "#domain/core/geometry.ts";
import type { ReducedPicture } from "./decodePicture.ts";
import { fetchFile } from "./fetchFile.ts";
import type { LoadedImage } from "./LoadedImage.ts";

const STORE = "canvas-pictures";
/** Some 100 MB of captures. */
const MOST_KEPT = 500;
const NATURAL_SIZE = "natural-size";

/** Only pages from a safe origin have one, and only while the disk takes it. */
const store = globalThis.caches?.open(STORE).catch(() => undefined);

/** The kept picture of a file; nothing without one, or when the file has changed since. */
export async function keptPicture(
  address: string,
  room: Size,
): Promise<ReducedPicture | undefined> {
  const [picture, file] = await Promise.all([
    storedPicture(keyOf(address, room)),
    fetchFile(address, { method: "HEAD", cache: "no-store" }).catch(() => undefined),
  ]);
  if (!picture || file?.version === picture.version) return picture;
  picture.bitmap.close();
  return undefined;
}

/** The same for a file that is gone, whatever it was in the end. */
export async function lastKeptPicture(
  address: string,
  room: Size,
): Promise<LoadedImage | undefined> {
  const picture = await storedPicture(keyOf(new URL(address, location.href).href, room));
  return picture && { ...picture, source: picture.bitmap };
}

async function storedPicture(key: string): Promise<ReducedPicture | undefined> {
  const stored = await (await store)?.match(key);
  if (!stored) return undefined;
  const version = stored.headers.get("etag");
  const [width = 0, height = 0] = stored.headers.get(NATURAL_SIZE)?.split(" ").map(Number) ?? [];
  return { bitmap: await createImageBitmap(await stored.blob()), width, height, version };
}

/** A picture that waits to be kept. */
export interface UnkeptPicture extends Omit<ReducedPicture, "bitmap"> {
  readonly address: string;
  readonly room: Size;
  readonly surface: OffscreenCanvas;
}

export async function keepPicture(picture: UnkeptPicture): Promise<void> {
  const { address, room, surface, width, height, version } = picture;
  const opened = await store;
  if (!opened || version === null) return;
  const headers = { etag: version, [NATURAL_SIZE]: `${width} ${height}` };
  const file = await surface.convertToBlob();
  await opened.put(keyOf(address, room), new Response(file, { headers }));
  const kept = await opened.keys();
  await Promise.all(kept.slice(0, -MOST_KEPT).map((oldest) => opened.delete(oldest)));
}

/** Removes what is kept of all pictures whose address begins so, as these are deleted. */
export async function forgetKeptPictures(folder: string): Promise<void> {
  const opened = await store;
  if (!opened) return;
  const { href } = new URL(folder, location.href);
  const kept = await opened.keys();
  const own = kept.filter(({ url }) => url.startsWith(href));
  await Promise.all(own.map((picture) => opened.delete(picture)));
}

function keyOf(address: string, { width, height }: Size): string {
  const key = new URL(address);
  key.searchParams.set("room", `${width}x${height}`);
  return key.href;
}
