/*
 * Samples a rounded rectangle into points that carry the way the outline faces, which `paintRim`
 * needs to light each spot. Every corner is computed once in local coordinates, then turned into
 * place by the direction of its arriving edge. Straight edges are filled in afterwards, from the
 * last point of one corner to the first of the next.
 */
import type { Rect } from "#domain/core/geometry.ts";
import type { RectangleCornerRadii } from "#domain/deviceFrames/RectangleCornerRadii.ts";
import { cornerCurve } from "#render/continuousRoundedRect.ts";
import type { CornerCurve, CornerRadii } from "#render/continuousRoundedRect.ts";

export interface OutlinePoint {
  readonly x: number;
  readonly y: number;
  /** The direction that faces out of the outline there, of length 1. */
  readonly normalX: number;
  readonly normalY: number;
}

const POINTS_PER_CURVE = 10;
const POINTS_PER_EDGE = 12;

/** Points along the outline of `continuousRoundedRect`, clockwise from the top right corner. */
export function outlinePoints(rect: Rect, radii: CornerRadii): OutlinePoint[] {
  const { x, y, width, height } = rect;
  const radiusAt = (corner: keyof RectangleCornerRadii) =>
    typeof radii === "number" ? radii : radii[corner];
  // Half the shorter side, so that two corners sharing it have equal room: 200 for a rectangle of
  // 400 by 800.
  const budget = Math.min(width, height) / 2;
  // Each corner with the direction of the edge that arrives there.
  const corners = [
    { x: x + width, y, alongX: 1, alongY: 0, radius: radiusAt("topTrailing") },
    { x: x + width, y: y + height, alongX: 0, alongY: 1, radius: radiusAt("bottomTrailing") },
    { x, y: y + height, alongX: -1, alongY: 0, radius: radiusAt("bottomLeading") },
    { x, y, alongX: 0, alongY: -1, radius: radiusAt("topLeading") },
  ].map(({ radius, ...corner }) =>
    cornerPoints(cornerCurve(radius, budget)).map(({ u, v, normalU, normalV }) => ({
      x: corner.x + u * corner.alongX - v * corner.alongY,
      y: corner.y + u * corner.alongY + v * corner.alongX,
      normalX: normalU * corner.alongX - normalV * corner.alongY,
      normalY: normalU * corner.alongY + normalV * corner.alongX,
    })),
  );
  // The remainder leads from the fourth corner back to the first, so the last edge closes the
  // outline without repeating its first point.
  return corners.flatMap((points, index) => {
    const next = corners[(index + 1) % corners.length]!;
    return [...points, ...pointsBetween(points.at(-1)!, next[0]!)];
  });
}

/**
 * Leaves out both ends, which the corners already hold, so 12 parts give 11 points. The normal of
 * `from` holds for the whole edge, because a corner ends facing straight out of its leaving edge.
 * The points still matter there, since light changes with height along a side.
 */
function pointsBetween(from: OutlinePoint, to: OutlinePoint): OutlinePoint[] {
  return Array.from({ length: POINTS_PER_EDGE - 1 }, (_, index) => {
    const t = (index + 1) / POINTS_PER_EDGE;
    return { ...from, x: from.x + (to.x - from.x) * t, y: from.y + (to.y - from.y) * t };
  });
}

/** Coordinates of the corner's own: `u` along the arriving edge, `v` along the leaving one. */
function cornerPoints(curve: CornerCurve | undefined) {
  // Without a curve the corner is sharp, and this point and the last one share its place with
  // different normals.
  const points = [{ u: curve ? -curve.p : 0, v: 0, normalU: 0, normalV: -1 }];
  let start = { u: points[0]!.u, v: 0 };
  for (const [first, second, end] of curve?.segments ?? []) {
    for (let step = 1; step <= POINTS_PER_CURVE; step++) {
      const t = step / POINTS_PER_CURVE;
      const u = bezier(start.u, first.u, second.u, end.u, t);
      const v = bezier(start.v, first.v, second.v, end.v, t);
      const before = points.at(-1)!;
      // The step turned by a quarter gives the outward normal: a step of 3 along `u` and 4 along
      // `v` has length 5 and normal (0.8, -0.6). A step of no length would divide by zero.
      const length = Math.hypot(u - before.u, v - before.v);
      // The easing curves of a circle's corners shrink to points.
      if (length < 1e-6) continue;
      points.push({ u, v, normalU: (v - before.v) / length, normalV: (before.u - u) / length });
    }
    // Moves on even if every step of the segment was skipped.
    start = end;
  }
  return [...points, { ...start, normalU: 1, normalV: 0 }];
}

function bezier(from: number, first: number, second: number, to: number, t: number): number {
  const s = 1 - t;
  return s * s * s * from + 3 * s * s * t * first + 3 * s * t * t * second + t * t * t * to;
}
