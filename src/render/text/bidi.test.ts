/*
 * Checks the order in which the stretches of a line stand from left to right, with and without a
 * language. The expected strings keep the order of reading within a stretch; only the stretches
 * themselves change places.
 */
import { expect, test } from "vitest";
import { visualStretches } from "./bidi.ts";

/** The text from left to right, "<" before what runs right to left. */
function drawn(text: string, lineStart = 0, lineEnd = text.length, language?: string): string[] {
  // Levels are remembered by paragraph object, so a new object for each call keeps one case's
  // language out of the next.
  return visualStretches({ text }, lineStart, lineEnd, language).map(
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

// An Arabic letter makes the whole paragraph run from the right, even after a Latin name. Arabic
// digits alone don't.
test.each([
  ["Sketch: سلام!", ["<: سلام!", "Sketch"]],
  ["iPhone 15 جديد", ["< جديد", "iPhone 15"]],
  // Without a letter of the language, they read as everywhere.
  ["Sketch Pro!", ["Sketch Pro!"]],
  ["-50%", ["-50%"]],
  ["4.9 ★ ١٢٪", ["4.9 ★ ", "١٢", "٪"]],
])("orders %j in Arabic", (text, expected) => {
  expect(drawn(text, 0, text.length, "ar")).toEqual(expected);
});

test("a line keeps the order that its paragraph gives it", () => {
  const text = "جرب Sketch, Figma";
  // The comma stands between Latin words in the paragraph and so stays right of "Sketch". Judged
  // by the cut line alone, it would go to the left of it.
  const lineEnd = text.indexOf(" Figma");
  expect(drawn(text, 0, lineEnd)).toEqual(["Sketch,", "<جرب "]);
});
