import { expect, onTestFinished, test } from "vitest";
import { idleHands } from "./idleHands.ts";

const BUSY = {
  "what an input method composes": [
    new CompositionEvent("compositionstart", { bubbles: true }),
    new CompositionEvent("compositionend", { bubbles: true }),
  ],
  // A slider that is dragged back to where it was changes nothing, and yet its drag ends.
  "a press that is held": [
    new PointerEvent("pointerdown", { bubbles: true, buttons: 1 }),
    new PointerEvent("pointerup", { bubbles: true, buttons: 0 }),
  ],
} as const;
test.each(Object.entries(BUSY))("%s is awaited until it ends", async (_, [begin, end]) => {
  const field = document.body.appendChild(document.createElement("input"));
  onTestFinished(() => field.remove());
  const ends: string[] = [];
  field.dispatchEvent(begin);
  const idle = idleHands().then(() => ends.push("idle"));
  await new Promise((resolve) => setTimeout(resolve, 200));
  ends.push("busy");
  field.dispatchEvent(end);
  await idle;
  expect(ends).toEqual(["busy", "idle"]);
});
