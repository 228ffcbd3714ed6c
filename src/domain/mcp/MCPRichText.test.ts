/*
 * Sends spans through validation and encoding onto a text shape, then reads them back as an agent
 * would see them. Other tests store rich text directly, to check how runs are merged, named and
 * left out.
 */
import { expect, test } from "vitest";
import { makeShape } from "#test/documents.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { RichText } from "../text/RichText.ts";
import type { RichTextRun } from "../text/RichTextRun.ts";
import { MCPArguments } from "./MCPArguments.ts";
import { MCPRichText } from "./MCPRichText.ts";

const fonts = new Set(["Futura", "Helvetica Neue"]);
const shape = makeShape({ type: "text", text: "Old", fontName: "Futura", fontSize: 40 });
const plain = { color: "#FFFFFF", font_name: "Futura", font_size: 40, font_weight: 400 };

/**
 * Follows the order that encoding needs: validate first, then lay the new text and rich text over
 * the shape and read the runs from the result.
 */
function send(spans: readonly Readonly<Record<string, unknown>>[], onto = shape) {
  const args = spans.map((span) => new MCPArguments(span));
  MCPRichText.validate(args, fonts);
  return MCPRichText.runs({ ...onto, ...MCPRichText.encode(args, onto) });
}

// Weight 800 comes back as 700 because only boldness is stored. "system" is kept apart from a font
// left out, which would give the shape's Futura.
test("spans take from the shape what they leave out, and read back as they were sent", () => {
  const spans = send([
    { text: "Every " },
    { text: "trip", color: "#ff000080", font_weight: 800, font_name: "system", underline: true },
    { text: " in one", italic: true, font_size: 50.5 },
  ]);
  expect(spans).toEqual([
    { ...plain, text: "Every ", italic: false },
    {
      text: "trip",
      color: "#FF000080",
      font_name: "system",
      font_size: 40,
      font_weight: 700,
      italic: false,
      underline: true,
    },
    { ...plain, text: " in one", italic: true, font_size: 50.5 },
  ]);
  // Sending back what was read must change nothing.
  expect(send(spans!.map((span) => ({ ...span })))).toEqual(spans);
});

// The name contains blanks, so it is passed on whole and not reduced to a family.
test("a face that a text names in full is told as it is named", () => {
  const fontName = "Barlow Condensed ExtraBold Italic";
  const richText = RichText.encode([{ text: "Old", fontName }]);
  expect(MCPRichText.runs({ ...shape, richText })).toMatchObject([{ font_name: fontName }]);
});

// The two sent spans share the shape's style, so they merge into one that says nothing new.
test("a text without a style of its own has no spans", () => {
  expect(MCPRichText.runs(shape)).toBeUndefined();
  expect(send([{ text: "One" }, { text: " style" }])).toBeUndefined();
});

// Both spellings of the first row's font reach agents as one name, so "O" and "ld" join. In the
// second row the stored run says "Older" while the shape's text is "Old", and the shape's text
// wins.
test.each<[string, readonly RichTextRun[], readonly string[]]>([
  [
    "what agents can't tell apart is one span",
    [
      { text: "O", fontName: "HelveticaNeue" },
      { text: "ld", fontName: "Helvetica Neue" },
    ],
    ["Old"],
  ],
  ["a text that was replaced alone has the first style", [{ text: "Older", bold: true }], ["Old"]],
])("%s", (_, stored, texts) => {
  // The shape is set to upper case, yet "Old" is expected: agents read the text as it was typed.
  const runs = MCPRichText.runs({ ...shape, uppercase: true, richText: RichText.encode(stored) });
  expect(runs?.map(({ text }) => text)).toEqual(texts);
});

// The last row's text is present but empty, so it passes the check of each span and fails the one
// over all of them.
test.each([
  [[], "Invalid argument 'text_runs': expected at least one run"],
  [[{ color: "#000000" }], "Missing required argument: text_runs[].text"],
  [[{ text: "a", color: "red" }], "Invalid argument 'color': expected #RRGGBB or #RRGGBBAA"],
  [[{ text: "a", font_name: "Papyrus" }], "'text_runs[].font_name': font Papyrus is not available"],
  [[{ text: "" }], "Invalid argument 'text_runs': the runs contain no text"],
])("%o is refused", (spans, message) => {
  expect(() => send(spans)).toThrow(message);
});

// The second span is italic so that the two don't merge and there is one at index 1.
test("a span's colour is the shape's unless it has one", () => {
  const red = makeShape({ ...shape, colorData: CodableColor.make(1, 0, 0) });
  expect(send([{ text: "a" }, { text: "b", italic: true }], red)?.[1]?.color).toBe("#FF0000");
});
