import type { EncodedImage, PngPixels } from "#shared/EncodedImage.ts";

const JPEG_QUALITY = 0.9;

/** The whole surface as the host takes it: pixels for a PNG, or a finished JPEG file. */
export async function encodeRender(
  context: CanvasRenderingContext2D,
  format: EncodedImage["format"],
): Promise<EncodedImage> {
  if (format === "png") return pngPixels(context);
  const file = await encodedFile(context.canvas, "image/jpeg", JPEG_QUALITY);
  if (!file) throw new Error("JPEG encoding failed");
  return { format, bytes: new Uint8Array(await file.arrayBuffer()) };
}

export function pngPixels(context: CanvasRenderingContext2D): PngPixels {
  const { width, height } = context.canvas;
  return { format: "png", width, height, rgba: context.getImageData(0, 0, width, height).data };
}

export function encodedFile(
  canvas: HTMLCanvasElement,
  type: "image/jpeg" | "image/png",
  quality?: number,
): Promise<Blob | null> {
  return new Promise((resolve) => canvas.toBlob(resolve, type, quality));
}
