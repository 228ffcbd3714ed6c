/*
 * Reads the fields of a TIFF file, decodes its pixels and puts them on a canvas as stored. When
 * the orientation field asks for it, that canvas is drawn once more through a transform onto a
 * second one. The result is a bitmap taken from whichever canvas came last.
 */
import { readTiffPage } from "./TiffPage.ts";
import { tiffPixels } from "./tiffPixels.ts";

/** The first picture of a TIFF file, upright. Undefined for a kind that isn't read. */
export async function tiffPicture(file: ArrayBuffer): Promise<ImageBitmap | undefined> {
  const page = readTiffPage(file);
  const pixels = await tiffPixels(file, page);
  if (!pixels) return undefined;
  const { width, height } = pixels;
  const stored = new OffscreenCanvas(width, height);
  contextOf(stored).putImageData(pixels, 0, 0);

  const [orientation = 1] = page.t274 ?? [];
  const transform = UPRIGHT[orientation]?.(width, height);
  // Orientation 1 and values outside the table have no transform, so the picture leaves as it is
  // stored.
  if (!transform) return stored.transferToImageBitmap();
  // Orientations 5 to 8 swap the axes: a stored 300 x 200 picture needs a canvas of 200 x 300.
  const isSideways = orientation >= 5;
  const upright = new OffscreenCanvas(isSideways ? height : width, isSideways ? width : height);
  const context = contextOf(upright);
  context.setTransform(...transform);
  context.drawImage(stored, 0, 0);
  return upright.transferToImageBitmap();
}

type Transform = [a: number, b: number, c: number, d: number, e: number, f: number];

/** What turns the picture upright, by the stored orientation; 1 is upright already. */
const UPRIGHT: Record<number, (width: number, height: number) => Transform> = {
  2: (w) => [-1, 0, 0, 1, w, 0],
  3: (w, h) => [-1, 0, 0, -1, w, h],
  4: (_, h) => [1, 0, 0, -1, 0, h],
  5: () => [0, 1, 1, 0, 0, 0],
  // A stored point (x, y) lands at (h - y, x), so the stored top left corner becomes the top right
  // one.
  6: (_, h) => [0, 1, -1, 0, h, 0],
  7: (w, h) => [0, -1, -1, 0, h, w],
  8: (w) => [0, -1, 1, 0, 0, w],
};

function contextOf(surface: OffscreenCanvas): OffscreenCanvasRenderingContext2D {
  const context = surface.getContext("2d");
  if (!context) throw new Error("No 2D context");
  return context;
}
