import { encodeRgbPng } from "#render/exports/png/encodeRgbPng.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";

/** Red, green, blue and alpha of each pixel as the file that the page hands to the host. */
export async function pngImage(
  rgba: ArrayLike<number>,
  width = 1,
  height = 1,
): Promise<EncodedImage> {
  const data = new Uint8ClampedArray(rgba);
  const bytes = await encodeRgbPng({ data, width, height, colorSpace: "srgb" });
  return { format: "png", bytes };
}
