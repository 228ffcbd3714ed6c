import type { EncodedImage } from "#shared/EncodedImage.ts";

const JPEG_QUALITY = 0.9;

/** The whole surface as the host takes it: pixels for a PNG, or a finished JPEG file. */
export async function encodeRender(
  context: CanvasRenderingContext2D,
  format: EncodedImage["format"],
): Promise<EncodedImage> {
  const { canvas } = context;
  if (format === "png") {
    const { width, height } = canvas;
    return { format, width, height, rgba: context.getImageData(0, 0, width, height).data };
  }
  const file = await encodedFile(canvas, "image/jpeg", JPEG_QUALITY);
  if (!file) throw new Error("JPEG encoding failed");
  return { format, bytes: new Uint8Array(await file.arrayBuffer()) };
}

export function encodedFile(
  canvas: HTMLCanvasElement,
  type: "image/jpeg" | "image/png",
  quality?: number,
): Promise<Blob | null> {
  return new Promise((resolve) => canvas.toBlob(resolve, type, quality));
}
