import { type DrawingSurface, resizeSurface } from "../drawingSurface.ts";
import { encodeSurface } from "../exports/encodeSurface.ts";
import { drawPicture } from "../paint/drawPicture.ts";
import { renderContext } from "../templates/renderTemplate.ts";
import type { Product } from "./ScreenshotJob.ts";

/** What is drawn on the surface, as a file or as a picture. The surface may be empty afterwards. */
export async function productOf(
  surface: DrawingSurface,
  product: Product,
): Promise<Uint8Array<ArrayBuffer> | ImageBitmap> {
  if (typeof product === "string") return await encodeSurface(surface, product);
  const { canvas } = surface;
  const { width, height } = product;
  if (canvas.width === width && canvas.height === height) return canvas.transferToImageBitmap();
  const smaller = renderContext("file");
  resizeSurface(smaller, width, height);
  drawPicture(smaller, canvas, { x: 0, y: 0, width, height });
  return smaller.canvas.transferToImageBitmap();
}
