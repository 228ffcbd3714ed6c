/** How long work takes, in milliseconds. */

export async function timed(work: () => unknown): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

export function median(times: readonly number[]): number {
  // Sorts a copy. Of 15 times it takes index 7; of four, index 2, the upper middle one.
  return times.toSorted((a, b) => a - b)[times.length >> 1]!;
}

export function ms(time: number): string {
  return `${time.toFixed(1)} ms`;
}
