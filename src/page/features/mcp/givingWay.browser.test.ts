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

test("an agent's drawing waits for the end of a drag", async () => {
  point("pointerdown", 1);
  const ended = vi.fn<() => void>();
  const load = givingWay(loaded()).load(emptyRequests()).then(ended);
  await new Promise((resolve) => setTimeout(resolve, 150));
  expect(ended).not.toHaveBeenCalled();
  point("pointerup", 0);
  await load;
});

test("but not for ever", async () => {
  vi.useFakeTimers({ toFake: ["performance"] });
  point("pointerdown", 1);
  const load = givingWay(loaded()).load(emptyRequests());
  vi.advanceTimersByTime(11_000);
  await load;
});
