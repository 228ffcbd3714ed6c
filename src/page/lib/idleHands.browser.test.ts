import { expect, onTestFinished, test } from "vitest";
import { idleHands } from "./idleHands.ts";

test("what an input method composes is awaited until it ends", async () => {
  const field = document.body.appendChild(document.createElement("input"));
  onTestFinished(() => field.remove());
  const tell = (type: string) => field.dispatchEvent(new CompositionEvent(type, { bubbles: true }));
  const ends: string[] = [];
  tell("compositionstart");
  const paused = idleHands().then(() => ends.push("pause"));
  await new Promise(requestAnimationFrame);
  ends.push("composition");
  tell("compositionend");
  await paused;
  expect(ends).toEqual(["composition", "pause"]);
});
