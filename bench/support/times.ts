/** How long work takes, in milliseconds. */

export async function timed(work: () => unknown): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

export function median(times: readonly number[]): number {
  return times.toSorted((a, b) => a - b)[times.length >> 1]!;
}

/** The mean of many rounds, after as many that warm up. */
export function meanTime(rounds: number, work: (round: number) => unknown): number {
  for (let round = 0; round < rounds; round++) work(round);
  const start = performance.now();
  for (let round = 0; round < rounds; round++) work(round);
  return (performance.now() - start) / rounds;
}

export function ms(time: number): string {
  return `${time.toFixed(1)} ms`;
}
