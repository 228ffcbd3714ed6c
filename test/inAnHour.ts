import { onTestFinished, vi } from "vitest";

/** The rest of the test happens an hour later, as far as the code can tell. */
export function inAnHour(): void {
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 3_600_000 });
  onTestFinished(() => {
    vi.useRealTimers();
  });
}
