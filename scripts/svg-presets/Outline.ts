/** Closed outlines, built of lines and curves. Where one overlaps itself, it is filled all the same. */
import type { XY } from "../templates/kit/paths.ts";

export type { XY };

/** A line to a point, or a curve with its two control points before it. */
export type Segment = readonly [to: XY] | readonly [first: XY, second: XY, to: XY];

export interface Outline {
  readonly start: XY;
  readonly segments: readonly Segment[];
}

const QUARTER = Math.PI / 2;

/** Degrees run clockwise; 0 points right. */
export function polar([x, y]: XY, radius: number, degrees: number): XY {
  const angle = (degrees * Math.PI) / 180;
  return [x + radius * Math.cos(angle), y + radius * Math.sin(angle)];
}

export function between(from: XY, to: XY, share: number): XY {
  return [from[0] + (to[0] - from[0]) * share, from[1] + (to[1] - from[1]) * share];
}

export function distance([ax, ay]: XY, [bx, by]: XY): number {
  return Math.hypot(bx - ax, by - ay);
}

/** The part of a circle between two points on it, clockwise. */
export function arc(center: XY, from: XY, to: XY): Segment[] {
  const angleOf = ([x, y]: XY) => Math.atan2(y - center[1], x - center[0]);
  const start = angleOf(from);
  const sweep = (angleOf(to) - start + 4 * Math.PI) % (2 * Math.PI);
  const radius = distance(center, from);
  const count = Math.max(1, Math.ceil(sweep / QUARTER - 1e-6));
  const step = sweep / count;
  const reach = (4 / 3) * Math.tan(step / 4) * radius;
  const at = (angle: number, along: number): XY => [
    center[0] + radius * Math.cos(angle) - along * Math.sin(angle),
    center[1] + radius * Math.sin(angle) + along * Math.cos(angle),
  ];
  return Array.from({ length: count }, (_, index): Segment => {
    const angle = start + index * step;
    return [at(angle, reach), at(angle + step, -reach), at(angle + step, 0)];
  });
}

/** A corner of a polygon, with the radius that rounds it where it has one of its own. */
export type Corner = XY | readonly [x: number, y: number, radius: number];

export function polygon(corners: readonly Corner[], radius = 0): Outline {
  const segments = corners.flatMap((corner, index): Segment[] => {
    const before = corners.at(index - 1)!;
    const after = corners[(index + 1) % corners.length]!;
    return rounded(xy(before), xy(corner), xy(after), corner[2] ?? radius);
  });
  return { start: segments.at(-1)!.at(-1)!, segments };
}

function xy([x, y]: Corner): XY {
  return [x, y];
}

function rounded(before: XY, corner: XY, after: XY, radius: number): Segment[] {
  const [back, ahead] = [distance(corner, before), distance(corner, after)];
  const towards = (to: XY, length: number, share: number) => between(corner, to, share / length);
  const dot =
    ((before[0] - corner[0]) * (after[0] - corner[0]) +
      (before[1] - corner[1]) * (after[1] - corner[1])) /
    (back * ahead);
  const inside = Math.acos(Math.min(1, Math.max(-1, dot)));
  const cut = Math.min(radius / Math.tan(inside / 2), back * 0.49, ahead * 0.49);
  if (cut < 0.01) return [[corner]];
  const actual = cut * Math.tan(inside / 2);
  const rest = cut - (4 / 3) * Math.tan((Math.PI - inside) / 4) * actual;
  return [
    [towards(before, back, cut)],
    [towards(before, back, rest), towards(after, ahead, rest), towards(after, ahead, cut)],
  ];
}

/** A smooth line through the points and back to the first. */
export function smooth(points: readonly XY[]): Outline {
  const point = (index: number): XY => points[(index + points.length) % points.length]!;
  const segments = points.map((from, index): Segment => {
    const to = point(index + 1);
    return handles(point(index - 1), from, to, point(index + 2));
  });
  return { start: points[0]!, segments };
}

/** The curve from one point to the next that also heeds their neighbours. */
export function handles(before: XY, from: XY, to: XY, after: XY): Segment {
  return [
    [from[0] + (to[0] - before[0]) / 6, from[1] + (to[1] - before[1]) / 6],
    [to[0] - (after[0] - from[0]) / 6, to[1] - (after[1] - from[1]) / 6],
    to,
  ];
}

export interface Circle {
  readonly center: XY;
  readonly radius: number;
}

/** The outside of circles in a ring, clockwise, each of which overlaps the next. */
export function lobes(circles: readonly Circle[]): Outline {
  const meetings = circles.map((circle, index) =>
    outerMeeting(circle, circles[(index + 1) % circles.length]!),
  );
  const segments = circles.flatMap(({ center }, index) =>
    arc(center, meetings.at(index - 1)!, meetings[index]!),
  );
  return { start: meetings.at(-1)!, segments };
}

/** Where two circles cross on the left of the way from one to the other. */
function outerMeeting(one: Circle, other: Circle): XY {
  const [dx, dy] = [other.center[0] - one.center[0], other.center[1] - one.center[1]];
  const apart = Math.hypot(dx, dy);
  const along = (apart ** 2 + one.radius ** 2 - other.radius ** 2) / (2 * apart);
  const aside = Math.sqrt(Math.max(0, one.radius ** 2 - along ** 2));
  return [
    one.center[0] + (along * dx + aside * dy) / apart,
    one.center[1] + (along * dy - aside * dx) / apart,
  ];
}

/** A point of a curve that goes from the first to the last. */
export function pointOn([a, b, c, d]: readonly [XY, XY, XY, XY], t: number): XY {
  const u = 1 - t;
  const at = (axis: 0 | 1) =>
    u ** 3 * a[axis] + 3 * u ** 2 * t * b[axis] + 3 * u * t ** 2 * c[axis] + t ** 3 * d[axis];
  return [at(0), at(1)];
}

export function map({ start, segments }: Outline, change: (point: XY) => XY): Outline {
  return {
    start: change(start),
    segments: segments.map((segment) => segment.map(change) as unknown as Segment),
  };
}

/** The same outline gone the other way round. */
export function reversed({ start, segments }: Outline): Outline {
  const points = [start, ...segments.map((segment) => segment.at(-1)!)];
  return {
    start: points.at(-1)!,
    segments: segments
      .map((segment, index): Segment => {
        const to = points[index]!;
        return segment.length === 3 ? [segment[1], segment[0], to] : [to];
      })
      .reverse(),
  };
}

export function turned(outline: Outline, degrees: number): Outline {
  const angle = (degrees * Math.PI) / 180;
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  return map(outline, ([x, y]) => [x * cos - y * sin, x * sin + y * cos]);
}

export function mirrored(outline: Outline): Outline {
  return map(outline, ([x, y]) => [-x, y]);
}
