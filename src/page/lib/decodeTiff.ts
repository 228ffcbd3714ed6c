/*
 * Reads a TIFF with UTIF and returns its first page as an upright canvas. The pixels go onto one
 * canvas as stored and, if the orientation asks for it, onto a second one through a matrix from
 * `UPRIGHT`.
 */
import UTIF from "utif2";

const ORIENTATION = "t274";

/** Decodes the first page of a TIFF file, which the page itself can't, and turns it upright. */
export function decodeTiff(file: ArrayBuffer): OffscreenCanvas {
  const page = UTIF.decode(file)[0];
  if (!page) throw new Error("The file holds no picture");
  // Fills in the pixels and the size, so it has to come before both are read.
  UTIF.decodeImage(file, page);
  const pixels = new Uint8ClampedArray(UTIF.toRGBA8(page));
  const { width, height } = page;
  const stored = new OffscreenCanvas(width, height);
  contextOf(stored).putImageData(new ImageData(pixels, width, height), 0, 0);

  const orientation = (page[ORIENTATION] as number[] | undefined)?.[0] ?? 1;
  const transform = UPRIGHT[orientation]?.(width, height);
  if (!transform) return stored;
  // Orientations 5 to 8 swap the axes: 40 by 30 stored pixels become 30 by 40.
  const sideways = orientation >= 5;
  const upright = new OffscreenCanvas(sideways ? height : width, sideways ? width : height);
  const context = contextOf(upright);
  context.setTransform(...transform);
  context.drawImage(stored, 0, 0);
  return upright;
}

type Transform = [a: number, b: number, c: number, d: number, e: number, f: number];

/** By the stored orientation: what turns the picture upright; 1 is upright already. */
const UPRIGHT: Record<number, (width: number, height: number) => Transform> = {
  2: (w) => [-1, 0, 0, 1, w, 0],
  3: (w, h) => [-1, 0, 0, -1, w, h],
  4: (_, h) => [1, 0, 0, -1, 0, h],
  5: () => [0, 1, 1, 0, 0, 0],
  // Takes x, y to h - y, x: with a height of 30, the stored corner 0, 0 lands at 30, 0, the upper
  // right.
  6: (_, h) => [0, 1, -1, 0, h, 0],
  7: (w, h) => [0, -1, -1, 0, h, w],
  8: (w) => [0, -1, 1, 0, 0, w],
};

function contextOf(surface: OffscreenCanvas): OffscreenCanvasRenderingContext2D {
  const context = surface.getContext("2d");
  if (!context) throw new Error("No 2D context");
  return context;
}
