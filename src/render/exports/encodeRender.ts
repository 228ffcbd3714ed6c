import type { EncodedImage, PngPixels } from "#shared/EncodedImage.ts";
import type { DrawingSurface } from "../drawingSurface.ts";
import { encodeSurface } from "./encodeSurface.ts";

/** The whole surface as the host takes it: pixels for a PNG, or a finished JPEG file. */
export async function encodeRender(
  context: DrawingSurface,
  format: EncodedImage["format"],
): Promise<EncodedImage> {
  if (format === "png") return pngPixels(context);
  return { format, bytes: await encodeSurface(context, format) };
}

export function pngPixels(context: DrawingSurface): PngPixels {
  const { width, height } = context.canvas;
  return { format: "png", width, height, rgba: context.getImageData(0, 0, width, height).data };
}
