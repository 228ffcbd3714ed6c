/*
 * Checks rules across the whole command table that its types can't express.
 */
import { expect, test } from "vitest";
import { COMMANDS, KEY_SIGNS } from "./commands.ts";

const commands = Object.values(COMMANDS);

test("no keys stand for two commands, but for those that end or open what has the keyboard", () => {
  const keys = commands.flatMap((command) => command.keys ?? []);
  // Keeps each repeat after the first: "Enter" ends a crop and opens a shape.
  const shared = keys.filter((combination, index) => keys.indexOf(combination) !== index);
  expect(shared.toSorted()).toEqual(["Enter", "Escape"]);
});

test("every sign that is a shortcut has a place on keyboards that don't type it", () => {
  const signs = commands.flatMap(({ keys: [shown] = [], code }) =>
    code ? [] : (shown?.match(/[^\w+]$/) ?? []),
  );
  expect(Object.values(KEY_SIGNS)).toEqual(expect.arrayContaining(signs));
  // Guards the check above, which an empty list would pass.
  expect(signs).toContain(",");
});
