import type { EncodedImage } from "#shared/EncodedImage.ts";
import type { DrawingSurface } from "../drawingSurface.ts";
import { encodeRgbPng } from "./png/encodeRgbPng.ts";

const JPEG_QUALITY = 0.9;

/** The file of all that is drawn on an opaque surface. */
export async function encodeSurface(
  context: DrawingSurface,
  format: EncodedImage["format"],
): Promise<Uint8Array<ArrayBuffer>> {
  const { canvas } = context;
  if (format === "png")
    return encodeRgbPng(context.getImageData(0, 0, canvas.width, canvas.height));
  const file = await canvas.convertToBlob({ type: "image/jpeg", quality: JPEG_QUALITY });
  return new Uint8Array(await file.arrayBuffer());
}
