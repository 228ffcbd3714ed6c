import type { Size } from "#domain/core/geometry.ts";
import { fetchFile, type FetchedFile } from "./fetchFile.ts";

export interface ReducedPicture extends Pick<FetchedFile, "version"> {
  readonly bitmap: ImageBitmap;
  /** The natural size. */
  readonly width: number;
  readonly height: number;
}

/** Workers use this: the picture at an address, made to fit the room. Fails where there is none. */
export async function decodePicture(address: string, room: Size): Promise<ReducedPicture> {
  const { blob, version } = await fetchFile(address);
  const whole = await createImageBitmap(blob);
  const { width, height } = whole;
  return { bitmap: await reduced(whole, room), width, height, version };
}

/** The picture made to fit the room. What it was made from is closed. */
export async function reduced(whole: ImageBitmap, room: Size): Promise<ImageBitmap> {
  const { width, height } = whole;
  const scale = Math.min(room.width / width, room.height / height);
  if (scale >= 1) return whole;
  const bitmap = await createImageBitmap(whole, {
    resizeWidth: Math.max(1, Math.round(width * scale)),
    resizeHeight: Math.max(1, Math.round(height * scale)),
    resizeQuality: "high",
  });
  whole.close();
  return bitmap;
}
