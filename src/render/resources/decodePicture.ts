import type { Size } from "#domain/core/geometry.ts";

export interface ReducedPicture {
  readonly bitmap: ImageBitmap;
  /** The natural size. */
  readonly width: number;
  readonly height: number;
  /** The file's, as its server tells it: another one after each change. */
  readonly version: string | null;
}

/** For workers: the picture at an address, made to fit the room. Fails where there is none. */
export async function decodePicture(address: string, room: Size): Promise<ReducedPicture> {
  const response = await fetch(address);
  if (!response.ok) throw new Error(`${address}: status ${response.status}`);
  const version = response.headers.get("etag");
  const whole = await createImageBitmap(await response.blob());
  const { width, height } = whole;
  const scale = Math.min(room.width / width, room.height / height);
  if (scale >= 1) return { bitmap: whole, width, height, version };
  const bitmap = await createImageBitmap(whole, {
    resizeWidth: Math.max(1, Math.round(width * scale)),
    resizeHeight: Math.max(1, Math.round(height * scale)),
    resizeQuality: "high",
  });
  whole.close();
  return { bitmap, width, height, version };
}
