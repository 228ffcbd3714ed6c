/**
 * Rounded rectangles whose corners run into the straight edges without a jump in curvature: an arc
 * with an easing curve on either side, as on device bodies and screens.
 */
import type { Rect } from "#domain/core/geometry.ts";
import { clamp } from "#domain/core/numbers.ts";
import { RectangleCornerRadii } from "#domain/deviceFrames/RectangleCornerRadii.ts";

/** One radius for all corners, or one for each. */
export type CornerRadii = number | RectangleCornerRadii;

/**
 * A point as seen from a corner: `u` along the edge that arrives there, `v` along the edge that
 * leaves it. The inside of the rectangle lies at negative `u` and positive `v`.
 */
interface CornerPoint {
  readonly u: number;
  readonly v: number;
}

/** Two control points and the end of a cubic Bézier curve. */
type CurveSegment = readonly [CornerPoint, CornerPoint, CornerPoint];

export interface CornerCurve {
  /** How far from the corner the curve leaves both edges. */
  readonly p: number;
  readonly segments: readonly [CurveSegment, CurveSegment, CurveSegment];
}

/** With room enough a corner begins 1.528665 times its radius before the corner point. */
const MAX_SMOOTHING = 0.528665;

/** The curve of one corner whose rounding may take up to `budget` of each edge. */
export function cornerCurve(requestedRadius: number, budget: number): CornerCurve | undefined {
  const r = clamp(requestedRadius, 0, budget);
  if (r === 0) return undefined;
  const smoothing = clamp(budget / r - 1, 0, MAX_SMOOTHING);
  const p = Math.min((1 + smoothing) * r, budget);

  const arcAngle = (Math.PI / 2) * (1 - smoothing);
  const arcExtent = Math.SQRT2 * r * Math.sin(arcAngle / 2);
  const tangentLength = r * Math.tan((Math.PI / 2 - arcAngle) / 4);
  const easingAngle = (Math.PI / 4) * smoothing;
  const c = tangentLength * Math.cos(easingAngle);
  const d = c * Math.tan(easingAngle);
  const b = (p - arcExtent - c - d) / 3;
  const a = 2 * b;

  const arcStart = { u: -p + a + b + c, v: d };
  const arcEnd = { u: -d, v: p - a - b - c };
  return {
    p,
    segments: [
      [{ u: -p + a, v: 0 }, { u: -p + a + b, v: 0 }, arcStart],
      arcSegment(arcStart, arcEnd, r),
      [
        { u: 0, v: p - a - b },
        { u: 0, v: p - a },
        { u: 0, v: p },
      ],
    ],
  };
}

/** The arc of radius `r` about (-r, r) as one cubic. */
function arcSegment(start: CornerPoint, end: CornerPoint, r: number): CurveSegment {
  const startAngle = Math.atan2(start.v - r, start.u + r);
  const endAngle = Math.atan2(end.v - r, end.u + r);
  const k = (4 / 3) * Math.tan((endAngle - startAngle) / 4) * r;
  return [
    { u: start.u - k * Math.sin(startAngle), v: start.v + k * Math.cos(startAngle) },
    { u: end.u + k * Math.sin(endAngle), v: end.v - k * Math.cos(endAngle) },
    end,
  ];
}

/**
 * Appends the closed outline of `rect`, clockwise from its top edge, to a path being built on a
 * surface or to a separate path object.
 */
export function continuousRoundedRect(path: CanvasPath, rect: Rect, radii: CornerRadii): void {
  const { x, y } = rect;
  const w = Math.max(rect.width, 0);
  const h = Math.max(rect.height, 0);
  const budget = Math.min(w, h) / 2;
  const { topLeading, topTrailing, bottomTrailing, bottomLeading } =
    typeof radii === "number" ? RectangleCornerRadii.uniform(radii) : radii;

  const topLeadingCurve = cornerCurve(topLeading, budget);
  path.moveTo(x + (topLeadingCurve?.p ?? 0), y);
  // The last two values are the direction of the arriving edge.
  appendCorner(path, cornerCurve(topTrailing, budget), x + w, y, 1, 0);
  appendCorner(path, cornerCurve(bottomTrailing, budget), x + w, y + h, 0, 1);
  appendCorner(path, cornerCurve(bottomLeading, budget), x, y + h, -1, 0);
  appendCorner(path, topLeadingCurve, x, y, 0, -1);
  path.closePath();
}

function appendCorner(
  path: CanvasPath,
  curve: CornerCurve | undefined,
  cornerX: number,
  cornerY: number,
  arrivingX: number,
  arrivingY: number,
): void {
  if (!curve) {
    path.lineTo(cornerX, cornerY);
    return;
  }
  // The leaving edge is the arriving one after a clockwise quarter turn.
  const toX = ({ u, v }: CornerPoint) => cornerX + u * arrivingX - v * arrivingY;
  const toY = ({ u, v }: CornerPoint) => cornerY + u * arrivingY + v * arrivingX;
  let start: CornerPoint = { u: -curve.p, v: 0 };
  path.lineTo(toX(start), toY(start));
  for (const segment of curve.segments) {
    for (const [first, second, end] of pieces(start, segment, HALVINGS)) {
      path.bezierCurveTo(toX(first), toY(first), toX(second), toY(second), toX(end), toY(end));
    }
    start = segment[2];
  }
}

const HALVINGS = 2;

/**
 * The same curve in pieces. Without a graphics card, browsers fill long flat curves with dents,
 * which show in the thin rims of devices.
 */
function pieces(start: CornerPoint, segment: CurveSegment, halvings: number): CurveSegment[] {
  if (halvings === 0) return [segment];
  const [first, second, end] = segment;
  const middle = midpoint(first, second);
  const [afterStart, beforeEnd] = [midpoint(start, first), midpoint(second, end)];
  const [before, after] = [midpoint(afterStart, middle), midpoint(middle, beforeEnd)];
  const half = midpoint(before, after);
  return [
    ...pieces(start, [afterStart, before, half], halvings - 1),
    ...pieces(half, [after, beforeEnd, end], halvings - 1),
  ];
}

function midpoint(one: CornerPoint, other: CornerPoint): CornerPoint {
  return { u: (one.u + other.u) / 2, v: (one.v + other.v) / 2 };
}

/** The radii of the outline inset by `amount` on every side, in the form in which they came. */
export function insetRadii(radii: CornerRadii, amount: number): CornerRadii {
  const inset = (radius: number) => Math.max(radius - amount, 0);
  if (typeof radii === "number") return inset(radii);
  return {
    topLeading: inset(radii.topLeading),
    topTrailing: inset(radii.topTrailing),
    bottomTrailing: inset(radii.bottomTrailing),
    bottomLeading: inset(radii.bottomLeading),
  };
}
