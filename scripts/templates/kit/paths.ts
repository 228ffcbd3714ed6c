/** Path data for drawings, with coordinates short enough for documents. */
export type XY = readonly [x: number, y: number];

export function at(value: number): string {
  return String(Math.round(value * 10) / 10);
}

/** A smooth line through the points. */
export function curve(points: readonly XY[], closed = false): string {
  const count = points.length;
  const point = (index: number): XY =>
    closed ? points[(index + count) % count]! : points[Math.min(Math.max(index, 0), count - 1)]!;
  let path = `M${at(points[0]![0])} ${at(points[0]![1])}`;
  for (let index = 0; index < (closed ? count : count - 1); index++) {
    const [before, from, to, after] = [-1, 0, 1, 2].map((step) => point(index + step));
    const first = [from![0] + (to![0] - before![0]) / 6, from![1] + (to![1] - before![1]) / 6];
    const second = [to![0] - (after![0] - from![0]) / 6, to![1] - (after![1] - from![1]) / 6];
    path += `C${[...first, ...second, ...to!].map(at).join(" ")}`;
  }
  return closed ? `${path}Z` : path;
}

export function polyline(points: readonly XY[], closed = false): string {
  const path = `M${points.map(([x, y]) => `${at(x)} ${at(y)}`).join("L")}`;
  return closed ? `${path}Z` : path;
}

/** Values side by side as points in a box, the largest at its top. */
export function plot(
  values: readonly number[],
  { width, height, low = 0, high }: { width: number; height: number; low?: number; high: number },
): XY[] {
  return values.map((value, index) => [
    (index * width) / (values.length - 1),
    height - ((value - low) / (high - low)) * height,
  ]);
}
