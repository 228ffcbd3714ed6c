/*
 * Joins two line ends directly, on fake time, to follow messages from sending to confirmation.
 */
import { expect, test, vi } from "vitest";
import { LineEnd } from "./LineEnd.ts";
import { packMessage, unpackMessage } from "./messageBytes.ts";

test("what was heard is confirmed to the last message, and not sent again", () => {
  vi.useFakeTimers();
  const [here, there] = [new LineEnd(), new LineEnd()];
  const heard: unknown[] = [];
  const connect = () => {
    here.connect(({ text }) => void heard.push(there.hear(unpackMessage(text))));
    there.connect(({ text }) => void here.hear(unpackMessage(text)));
  };
  connect();
  for (const word of ["one", "two"]) here.send(packMessage(word));
  expect(here.hasUnheard).toBe(true);
  // Runs the other end's one-second timer, whose "[0,2]" clears messages 1 and 2 here.
  vi.runAllTimers();
  expect(here.hasUnheard).toBe(false);
  // Connecting again resends whatever is unconfirmed, by now nothing.
  connect();
  expect(heard).toEqual(["one", "two"]);
  vi.useRealTimers();
});
