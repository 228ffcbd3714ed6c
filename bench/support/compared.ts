/** Work beside its yardstick, in milliseconds. */
export interface Compared {
  readonly time: number;
  readonly yardstick: number;
}

type Work = (round: number) => unknown;

const TURNS = 50;

/**
 * Both take turns, so that they meet the same load. Of each, the turn of so many rounds counts that
 * was disturbed the least.
 */
export async function compared(rounds: number, work: Work, yardstick: Work): Promise<Compared> {
  const [times, yardsticks]: [number[], number[]] = [[], []];
  for (let turn = 0; turn < TURNS; turn++) {
    times.push(await roundTime(rounds, work));
    yardsticks.push(await roundTime(rounds, yardstick));
  }
  return { time: Math.min(...times), yardstick: Math.min(...yardsticks) };
}

async function roundTime(rounds: number, work: Work): Promise<number> {
  const start = performance.now();
  for (let round = 0; round < rounds; round++) {
    const result = work(round);
    if (result instanceof Promise) await result;
  }
  return (performance.now() - start) / rounds;
}
