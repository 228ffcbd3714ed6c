import { distance, handles, type Outline, pointOn, type XY } from "./Outline.ts";

/** Points so close together that a line through them can be widened. */
const STEPS = 10;

interface Brush {
  /** Half of the stroke's width, by the share of the way. */
  readonly width: (share: number) => number;
  /** An arrow's head at the end: its length, and its half width. */
  readonly head?: readonly [length: number, width: number];
}

/** The outline of a stroke along a smooth line through the points. */
export function brush(points: readonly XY[], { width, head }: Brush): Outline {
  const spine = refined(points);
  const lengths = spine.map((point, index) =>
    index === 0 ? 0 : distance(spine[index - 1]!, point),
  );
  const whole = lengths.reduce((sum, length) => sum + length, 0);
  const normals = spine.map((_, index) => normalAt(spine, index));
  let way = 0;
  const halves = lengths.map((length) => width((way += length) / whole));
  const side = (sign: 1 | -1): XY[] =>
    spine.map(([x, y], index) => {
      const [nx, ny] = normals[index]!;
      const half = halves[index]! * sign;
      return [x + nx * half, y + ny * half];
    });
  const [left, right] = [side(1), side(-1).reverse()];
  const end = spine.at(-1)!;
  const [nx, ny] = normals.at(-1)!;
  const tip = head
    ? ([
        [end[0] + nx * head[1], end[1] + ny * head[1]],
        [end[0] - ny * head[0], end[1] + nx * head[0]],
        [end[0] - nx * head[1], end[1] - ny * head[1]],
      ] as const)
    : cap(left.at(-1)!, right[0]!, end, [-ny, nx]);
  const tail = cap(right.at(-1)!, left[0]!, spine[0]!, [normals[0]![1], -normals[0]![0]]);
  return {
    start: left[0]!,
    segments: [
      ...through(left),
      ...tip.map((point) => [point] as const),
      [right[0]!],
      ...through(right),
      ...tail.map((point) => [point] as const),
    ],
  };
}

/** A round end, of points along a half circle. */
function cap(from: XY, to: XY, center: XY, [ax, ay]: XY): XY[] {
  const radius = distance(from, to) / 2;
  if (radius < 0.3) return [];
  const [sx, sy] = [from[0] - center[0], from[1] - center[1]];
  return [30, 60, 90, 120, 150].map((degrees) => {
    const angle = (degrees * Math.PI) / 180;
    const ahead = radius * Math.sin(angle);
    return [
      center[0] + sx * Math.cos(angle) + ax * ahead,
      center[1] + sy * Math.cos(angle) + ay * ahead,
    ];
  });
}

/** The direction across the line, to the left of its way. */
function normalAt(points: readonly XY[], index: number): XY {
  const [bx, by] = points[Math.max(0, index - 1)]!;
  const [ax, ay] = points[Math.min(points.length - 1, index + 1)]!;
  const length = Math.hypot(ax - bx, ay - by);
  return [(ay - by) / length, (bx - ax) / length];
}

function refined(points: readonly XY[]): XY[] {
  const others = through(points).flatMap((curve, index) =>
    Array.from({ length: STEPS }, (_, step) =>
      pointOn([points[index]!, ...curve], (step + 1) / STEPS),
    ),
  );
  return [points[0]!, ...others];
}

/** The curves through the points, from the first to the last. */
function through(points: readonly XY[]) {
  const point = (index: number): XY => points[Math.min(Math.max(index, 0), points.length - 1)]!;
  return points.slice(1).map((to, index) => {
    const [first, second] = handles(point(index - 1), point(index), to, point(index + 2));
    return [first, second!, to] as const;
  });
}
