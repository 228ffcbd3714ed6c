/** A clock that is less wrong than this does no harm. */
const TOLERANCE_MS = 30_000;

export type StoreClock = ReturnType<typeof createStoreClock>;

/** A store's own time, by which it judges who signs in: this machine's clock may be wrong. */
export function createStoreClock(clock = () => Date.now()) {
  /** How far this machine's clock is ahead, as far as it matters. */
  let errorMs = 0;

  return {
    now: () => clock() - errorMs,
    /** Learns the time from the headers of a refusal. False where it was known. */
    learn(headers: Headers): boolean {
      const error = clock() - Date.parse(headers.get("Date") ?? "");
      if (Number.isNaN(error) || Math.abs(error - errorMs) < TOLERANCE_MS) return false;
      errorMs = error;
      return true;
    },
  };
}
