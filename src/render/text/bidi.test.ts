import { expect, test } from "vitest";
import { visualStretches } from "./bidi.ts";

/** The text from left to right, "<" before what runs right to left. */
function drawn(text: string, lineStart = 0, lineEnd = text.length): string[] {
  return visualStretches({ text }, lineStart, lineEnd).map(
    ({ start, end, direction }) => (direction === "rtl" ? "<" : "") + text.slice(start, end),
  );
}

test.each([
  ["Latin only, 12 of it.", ["Latin only, 12 of it."]],
  ["שלום!", ["<שלום!"]],
  ["שלום (hello) 12.", ["<.", "12", "<) ", "hello", "<שלום ("]],
  ["Say שלום עולם, now", ["Say ", "<שלום עולם", ", now"]],
  ["🎉 سلام!", ["<🎉 سلام!"]],
  ["12 سلام", ["< سلام", "12"]],
])("orders %j", (text, expected) => {
  expect(drawn(text)).toEqual(expected);
});

test("a line keeps the order that its paragraph gives it", () => {
  const text = "جرب Sketch, Figma";
  const lineEnd = text.indexOf(" Figma");
  expect(drawn(text, 0, lineEnd)).toEqual(["Sketch,", "<جرب "]);
});
