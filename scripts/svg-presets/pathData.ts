/*
 * Turns an outline into the text of an SVG path, scaled to a square of 256 with a margin of 6. The
 * outline is measured first, then fitted, and only then written, because the test for control
 * points outside the square needs the final coordinates. The end of each segment is carried along
 * as the start of the next, since segments do not hold their own.
 */
import { between, map, type Outline, pointOn, type XY } from "./Outline.ts";

const SIDE = 256;
const MARGIN = 6;
/** The points on each curve that tell how far it reaches. */
const SAMPLES = 16;

/** The outline's path, as large as fits into the middle of the presets' square. */
export function pathData(outline: Outline): string {
  const { left, top, right, bottom } = bounds(outline);
  // One scale for both axes keeps the proportions: 200 by 100 becomes 244 by 122. An outline
  // without any extent would divide by zero.
  const scale = (SIDE - 2 * MARGIN) / Math.max(right - left, bottom - top);
  const fitted = map(outline, ([x, y]) => [
    SIDE / 2 + (x - (left + right) / 2) * scale,
    SIDE / 2 + (y - (top + bottom) / 2) * scale,
  ]);
  const parts: (string | number)[] = ["M", ...numbers([fitted.start])];
  let from = fitted.start;
  for (const segment of fitted.segments) {
    if (segment.length === 1) parts.push("L", ...numbers(segment));
    else for (const curve of inside([from, ...segment])) parts.push("C", ...numbers(curve));
    from = segment.at(-1)!;
  }
  return [...parts, "Z"].join(" ");
}

function numbers(points: readonly XY[]): number[] {
  return points.flat().map((value) => +value.toFixed(1));
}

type Curve = readonly [from: XY, first: XY, second: XY, to: XY];

/** The curve, in halves where its control points would lie outside the square. */
function inside([a, b, c, d]: Curve): (readonly [XY, XY, XY])[] {
  // Halving pulls the control points towards the curve, which itself lies inside the square, so
  // the recursion ends.
  if ([...b, ...c].every((value) => value >= 0 && value <= SIDE)) return [[b, c, d]];
  const [ab, bc, cd] = [between(a, b, 0.5), between(b, c, 0.5), between(c, d, 0.5)];
  const [abc, bcd] = [between(ab, bc, 0.5), between(bc, cd, 0.5)];
  const middle = between(abc, bcd, 0.5);
  return [...inside([a, ab, abc, middle]), ...inside([middle, bcd, cd, d])];
}

function bounds({ start, segments }: Outline) {
  const points = [start];
  for (const segment of segments) {
    const from = points.at(-1)!;
    if (segment.length === 3) {
      for (let index = 1; index < SAMPLES; index++) {
        points.push(pointOn([from, ...segment], index / SAMPLES));
      }
    }
    points.push(segment.at(-1)!);
  }
  const [xs, ys] = [points.map(([x]) => x), points.map(([, y]) => y)];
  return {
    left: Math.min(...xs),
    right: Math.max(...xs),
    top: Math.min(...ys),
    bottom: Math.max(...ys),
  };
}
