import type { Compared } from "./compared.ts";

/** Prints a figure. One over its limit makes the measurement fail. */
export function tell(what: string, value: string, isFine = true): void {
  console.log(`  ${what.padEnd(46)}${value}${isFine ? "" : "  OVER ITS LIMIT"}`);
  if (!isFine) process.exitCode = 1;
}

/** Prints how many times its yardstick something takes. */
export function tellRatio(what: string, { time, yardstick }: Compared, limit: number): void {
  const ratio = time / yardstick;
  const digits = time < 1 ? 3 : 1;
  tell(
    what,
    `${time.toFixed(digits)} ms, ${ratio.toFixed(2)} times ${yardstick.toFixed(digits)} ms (at most ${limit})`,
    ratio <= limit,
  );
}
