import type { Size } from "#domain/core/geometry.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { scratchSurface } from "../drawingSurface.ts";
import { continueEdges } from "./continueEdges.ts";

/** A blur spreads paint over three of its standard deviations. */
const REACH = 3;

/** Pixels. What is blurred twice as much looks the same drawn half as large and enlarged. */
const ENOUGH_BLUR = 16;

/** The pixels beyond each edge that enlarging mixes in. */
const SEAM = 1;

interface BlurredSlice {
  /** Where the whole picture begins, in model units. */
  readonly left: number;
  readonly width: number;
  /** The pixels of the surface that the slice covers. */
  readonly covered: Size;
  /** The standard deviation, in pixels. */
  readonly blur: number;
}

/**
 * Draws a slice of a picture, as high as it, blurred with what lies around the slice.
 *
 * @param size of the whole picture, in model units
 */
export function drawBlurred(
  context: DrawingContext,
  size: Size,
  { left, width, covered, blur }: BlurredSlice,
  paint: (target: DrawingContext) => void,
): void {
  const halvings = Math.max(0, Math.floor(Math.log2(blur / ENOUGH_BLUR)));
  // Whole pixels: the slices beside it are painted in the same ones.
  const columns = Math.ceil(covered.width / 2 ** halvings);
  const lines = Math.ceil(covered.height / 2 ** halvings);
  const radius = blur / 2 ** halvings;
  const margin = Math.ceil(REACH * radius);
  const around = scratchSurface(columns + 2 * margin, lines + 2 * margin, context);
  const across = columns / width;
  const start = margin - left * across;
  around.setTransform(across, 0, 0, lines / size.height, start, margin);
  paint(around);
  continueEdges(around, start, margin, start + size.width * across, margin + lines);

  context.resetTransform();
  if (halvings === 0) {
    context.filter = `blur(${radius}px)`;
    context.drawImage(around.canvas, -margin, -margin);
    return;
  }
  const small = scratchSurface(columns + 2 * SEAM, lines + 2 * SEAM, context);
  small.filter = `blur(${radius}px)`;
  small.drawImage(around.canvas, SEAM - margin, SEAM - margin);
  context.scale(covered.width / columns, covered.height / lines);
  context.drawImage(small.canvas, -SEAM, -SEAM);
}
