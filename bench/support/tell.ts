import type { Compared } from "./compared.ts";

/** Prints a figure. One over its limit makes the measurement fail. */
export function tell(what: string, value: string, isFine = true): void {
  console.log(`  ${what.padEnd(46)}${value}${isFine ? "" : "  OVER ITS LIMIT"}`);
  if (!isFine) process.exitCode = 1;
}

/** Prints how many times its yardstick something takes. */
export function tellRatio(
  what: string,
  { time, yardstick }: Compared,
  limit: number,
  unit = "ms",
): void {
  const ratio = time / yardstick;
  const digits = time < 1 ? 3 : 1;
  tell(
    what,
    `${time.toFixed(digits)} ${unit}, ${ratio.toFixed(2)} times ${yardstick.toFixed(digits)} ${unit} (at most ${limit})`,
    ratio <= limit,
  );
}

/** What four times the work may cost, so that nothing runs away when a project grows. */
const MOST_GROWTH = 5;

/** Prints what the work costs when there is four times as much as in its yardstick, of time or memory. */
export function tellGrowth(what: string, fourfold: Compared, unit?: string): void {
  tellRatio(what, fourfold, MOST_GROWTH, unit);
}
