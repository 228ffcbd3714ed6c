import { meanTime } from "./times.ts";

/** Work beside its yardstick, in milliseconds. */
export interface Compared {
  readonly time: number;
  readonly yardstick: number;
}

const TURNS = 9;

/** Both take turns on the same machine; of each, the turn that was disturbed the least counts. */
export function compared(
  rounds: number,
  work: (round: number) => unknown,
  yardstick: (round: number) => unknown,
): Compared {
  const turns = Array.from({ length: TURNS }, () => [
    meanTime(rounds, work),
    meanTime(rounds, yardstick),
  ]);
  const [times, yardsticks] = [0, 1].map((which) => turns.map((turn) => turn[which]!));
  return { time: Math.min(...times!), yardstick: Math.min(...yardsticks!) };
}
