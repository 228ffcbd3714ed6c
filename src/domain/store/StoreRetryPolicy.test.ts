/*
 * Checks when a store call is tried again, how long the loop waits and what a failure says about
 * the request's fate. A body asks for another attempt by rejecting with `Retryable`, which wraps
 * the real error and may carry the store's requested pause. The remaining tests ask the policy's
 * separate rules about transports, statuses and methods.
 */
import { expect, test, vi } from "vitest";
import { GOOGLE_PLAY, StoreCallError } from "./StoreCallError.ts";
import type { StoreTransport } from "./StoreCallError.ts";
import { storeDelay } from "./storeDelay.ts";
import { Retryable, StoreRetryPolicy } from "./StoreRetryPolicy.ts";

const { DEFAULT, attempting, delayMs } = StoreRetryPolicy;
const refusal = new Error("busy");

test("a call that stays busy is tried three times, with growing pauses", async () => {
  // Resolves at once, so the pauses are recorded without being waited for.
  const sleep = vi.fn<(ms: number) => Promise<void>>(() => Promise.resolve());
  const body = vi.fn<() => Promise<void>>(() => Promise.reject(new Retryable(refusal)));
  // The caller gets the wrapped error itself, not the `Retryable` around it.
  await expect(attempting(DEFAULT, body, { sleep })).rejects.toBe(refusal);
  expect(body).toHaveBeenCalledTimes(3);
  // Three attempts have two pauses between them; none follows the last.
  expect(sleep.mock.calls).toEqual([[500], [1000]]);
});

test.each([
  ["no attempts at all still run once", 0, new Retryable(refusal)],
  ["any other error ends the loop", 3, refusal],
])("%s", async (_, maxAttempts, error) => {
  const body = vi.fn<() => Promise<void>>(() => Promise.reject(error));
  await expect(attempting({ ...DEFAULT, maxAttempts }, body)).rejects.toBe(refusal);
  expect(body).toHaveBeenCalledOnce();
});

// The index 2 is the third attempt, whose own pause is 500 doubled twice, 2000 ms. Whole positive
// seconds replace it, up to 60,000 ms: " 120 " would be 120,000 and is capped. Zero, fractions,
// negatives and dates fall back to 2000.
test.each([
  ["1", 1000],
  [" 120 ", 60_000],
  ["0", 2000],
  ["1.5", 2000],
  ["-3", 2000],
  ["", 2000],
  ["Wed, 21 Oct 2026 07:28:00 GMT", 2000],
  [undefined, 2000],
])("the pause after a third attempt that was told %j is %d ms", (retryAfter, ms) => {
  expect(delayMs(DEFAULT, 2, retryAfter)).toBe(ms);
});

test("cancelling during a pause ends the loop at once", async () => {
  const cancel = new AbortController();
  const body = vi.fn<() => Promise<void>>(() => {
    // Fires while the loop waits out the requested 30 seconds. The body rejects with a different
    // error, so getting `refusal` proves that the abort reason ended the loop.
    setTimeout(() => cancel.abort(refusal), 5);
    return Promise.reject(new Retryable(new Error("busy"), "30"));
  });
  await expect(attempting(DEFAULT, body, { signal: cancel.signal })).rejects.toBe(refusal);
  expect(body).toHaveBeenCalledOnce();
  // A signal that is already aborted must reject as well, though no abort event follows.
  await expect(storeDelay(1, cancel.signal)).rejects.toBe(refusal);
});

// "ambiguous" is the case where repeatability matters: the request may have arrived, so only one
// that may be sent twice is tried again.
test.each<[StoreTransport, again: boolean, againIfRepeatable: boolean, reached: boolean]>([
  ["offline", true, true, false],
  ["undelivered", true, true, false],
  ["ambiguous", false, true, true],
  ["other", false, false, true],
])("what may follow a request that ended %s", (transport, again, againIfRepeatable, reached) => {
  expect(StoreRetryPolicy.allowsRetryOfTransport(transport, false)).toBe(again);
  expect(StoreRetryPolicy.allowsRetryOfTransport(transport, true)).toBe(againIfRepeatable);
  const error = new StoreCallError({ kind: "transport", transport, message: "" }, GOOGLE_PLAY);
  expect(StoreRetryPolicy.reachedServer(error)).toBe(reached);
});

test.each([
  [400, false],
  [408, true],
  [409, false],
  [500, true],
])("after an answer of %d the store may have acted: %j", (status, expected) => {
  const error = new StoreCallError({ kind: "http", status, message: "" }, GOOGLE_PLAY);
  expect(StoreRetryPolicy.mayHaveActed(error)).toBe(expected);
});

test("only a request that may be sent twice is repeated when the store is busy", () => {
  const repeats = (method: string, status: number) =>
    StoreRetryPolicy.allowsRetryOfStatus(status, StoreRetryPolicy.isIdempotent(method));
  // The lower-case "get" shows that the method's case doesn't matter. A 404 isn't repeated even
  // for a repeatable method.
  expect([repeats("get", 503), repeats("POST", 503), repeats("GET", 404)]).toEqual([
    true,
    false,
    false,
  ]);
});
