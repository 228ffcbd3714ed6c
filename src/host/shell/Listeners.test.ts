/*
 * Checks that each registration counts separately, even when the same function is registered
 * twice.
 */
import { expect, test } from "vitest";
import { Listeners } from "./Listeners.ts";

// The first emit adds two entries, the second one; the repeated stop must not remove the other
// registration.
test("who listens twice and stops once hears each event once", () => {
  const listeners = new Listeners<"closed" | "load">();
  const heard: string[] = [];
  const listener = () => void heard.push("closed");
  const stop = listeners.on("closed", listener);
  listeners.on("closed", listener);
  listeners.emit("closed");
  stop();
  stop();
  listeners.emit("closed");
  listeners.emit("load");
  expect(heard).toEqual(["closed", "closed", "closed"]);
});
