/*
 * Plays a drag with pointer events on the window, and checks that a load through `givingWay` waits
 * for its end, up to a limit that loads made together share.
 */
import { afterEach, expect, test, vi } from "vitest";
import { emptyRequests } from "#render/resources/ResourceRequests.ts";
import { loaded } from "#test/drawing/resources.ts";
import { givingWay } from "./givingWay.ts";

const point = (type: string, buttons: number) =>
  window.dispatchEvent(new PointerEvent(type, { buttons }));

afterEach(() => {
  point("pointerup", 0);
  vi.useRealTimers();
});

const moments = () => new Promise((resolve) => setTimeout(resolve, 150));

test("an agent's drawing waits for the end of a drag, however long its work has gone on", async () => {
  // Only `performance` is faked: the limit is counted by it, while the timers and frames that poll
  // for the drag's end run for real.
  vi.useFakeTimers({ toFake: ["performance"] });
  const { load } = givingWay(loaded());
  await load(emptyRequests());
  vi.advanceTimersByTime(60_000);
  point("pointerdown", 1);
  const ended = vi.fn<() => void>();
  const drag = load(emptyRequests()).then(ended);
  await moments();
  expect(ended).not.toHaveBeenCalled();
  point("pointerup", 0);
  await drag;
});

test("but not for ever", async () => {
  vi.useFakeTimers({ toFake: ["performance"] });
  const { load } = givingWay(loaded());
  point("pointerdown", 1);
  const both = Promise.all([load(emptyRequests()), load(emptyRequests())]);
  await moments();
  // The first load uses up the shared 10 s, and 10 − 11 leaves −1 s, so the second doesn't wait at
  // all.
  vi.advanceTimersByTime(11_000);
  await both;
});
