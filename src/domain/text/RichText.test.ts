/*
 * Checks how the styled runs of a text shape are stored, drawn and edited. A shape carries both a
 * plain text and an encoded form of its runs, and the tests pin which of them wins when they
 * disagree or the encoded form can't be read. Style changes of the whole shape must reach the runs
 * as well. Edits of a range work on lists of runs directly, with no shape involved.
 */
import { describe, expect, it } from "vitest";
import { makeShape } from "#test/documents.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { RichText } from "./RichText.ts";
import type { RichTextRun } from "./RichTextRun.ts";

const red = CodableColor.make(1, 0, 0);
const inter = { fontName: "Inter", fontSize: 40 };
const hello: readonly RichTextRun[] = [
  { ...inter, text: "Hel", bold: true, color: red },
  { ...inter, text: "lo" },
];

/**
 * The plain text matches the joined runs, "Hel" and "lo". A test that overrides one of the two
 * makes them disagree on purpose.
 */
function textShape(fields: Partial<CanvasShapeModel>): CanvasShapeModel {
  return makeShape({ type: "text", richText: RichText.encode(hello), text: "Hello", ...fields });
}

describe("the runs of a text shape", () => {
  it("come back from their stored form", () => {
    expect(RichText.decode(RichText.encode(hello))).toEqual(hello);
  });

  it.each([
    { stored: "no base64!", why: "no Base64" },
    { stored: btoa("Hello"), why: "no RTF" },
  ])("are none, and stay as they are, where they are $why", ({ stored }) => {
    // Unreadable runs fall back to a single editable run in the shape's own style. `toBe` demands
    // the very same shape, so a style change doesn't overwrite the stored text that couldn't be
    // read.
    const shape = textShape({ richText: stored, italic: true });
    const own = { text: "Hello", fontSize: 72, italic: true };
    expect(RichText.displayRuns(shape)).toBeUndefined();
    expect(RichText.editableRuns(shape)).toMatchObject([own]);
    expect(RichText.syncShapeStyle(shape, "color")).toBe(shape);
  });

  it("draw in capitals but are edited in their real letter case", () => {
    const shape = textShape({ uppercase: true });
    expect(RichText.displayRuns(shape)?.map((run) => run.text)).toEqual(["HEL", "LO"]);
    expect(RichText.editableRuns(shape)).toEqual(hello);
  });

  // "Bonjour" no longer matches "Hello", so the result is one run, bold and red like "Hel". An
  // empty text yields an empty list, unlike unreadable runs, which yield `undefined`.
  it("give way to a plain text of other words, which takes the first run's style", () => {
    const shape = textShape({ text: "Bonjour" });
    expect(RichText.displayRuns(shape)).toEqual([{ ...hello[0], text: "Bonjour" }]);
    expect(RichText.displayRuns(textShape({ text: "" }))).toEqual([]);
  });

  it("are decoded once for a shape, as every paint asks for them", () => {
    const shape = textShape({});
    // `toBe` compares identity, so decoding twice into equal lists would fail here.
    expect(RichText.displayRuns(shape)).toBe(RichText.displayRuns(shape));
  });
});

describe("a style change of the whole shape", () => {
  // Size, weight and italics differ between the two shapes, so both runs take them. The colour
  // didn't change, so "Hel" stays red and "lo" stays without one.
  it("reaches every run, and only what changed does", () => {
    const before = textShape({ fontSize: 40, fontWeight: 400 });
    const after = { ...before, fontSize: 50, fontWeight: 700, italic: true };
    const style = { fontName: "Inter", fontSize: 50, bold: true, italic: true };
    expect(RichText.editableRuns(RichText.syncChangedStyle(before, after))).toEqual([
      { ...style, text: "Hel", color: red },
      { ...style, text: "lo" },
    ]);
  });

  it("turns a weight off that the font's name would draw all the same", () => {
    // The weight sits in the font's name alone, with no `bold` on the run, so clearing a flag
    // wouldn't be enough: the name has to become "Inter".
    const runs = [{ text: "Hello", fontName: "Inter-BoldItalic", fontSize: 40 }];
    const shape = textShape({ richText: RichText.encode(runs), fontWeight: 400 });
    const [run] = RichText.editableRuns(RichText.syncShapeStyle(shape, "fontWeight"));
    expect(run).toMatchObject({ fontName: "Inter" });
  });

  it("drops runs without characters", () => {
    const shape = textShape({ richText: RichText.encode([]) });
    expect(RichText.syncShapeStyle(shape, "color").richText).toBeUndefined();
  });
});

// The bold flag outweighs the name in both directions: "Inter-Black" drops from 900 to 700, and
// "Inter" rises from 400 to 700.
it.each([
  ["Inter-ExtraBold", 800],
  ["Inter-SemiBold", 600],
  ["Inter-UltraBold", 700],
  ["Inter-SemiLight", 300],
  ["Inter-Black", 900],
  ["Inter", 400],
])("reads the weight of %s as %i", (fontName, weight) => {
  expect(RichText.weight({ fontName })).toBe(weight);
  expect(RichText.weight({ fontName, bold: true })).toBe(700);
});

describe("editing a range", () => {
  const plain = [{ text: "abcd" }];

  it("types in a style of its own, and joins neighbours of one style", () => {
    const typed = RichText.replacing(plain, { start: 2, end: 2 }, "X", { bold: true });
    expect(typed).toEqual([{ text: "ab" }, { text: "X", bold: true }, { text: "cd" }]);
    // Removing 1 to 3 from "abXcd" takes out "bX". What is left on both sides has one style, so
    // "a" and "cd" become a single run.
    expect(RichText.replacing(typed, { start: 1, end: 3 }, "", {})).toEqual([{ text: "acd" }]);
  });

  // The range covers "el" of the bold run and "l" of the other, so both are split at its edges.
  // The function sees the run it restyles: "el" gets 60, "l" gets 20, and the characters outside
  // keep 40.
  it("restyles each run of the range from its own style", () => {
    const range = { start: 1, end: 4 };
    const resized = RichText.styling(hello, range, (run) => ({ fontSize: run.bold ? 60 : 20 }));
    expect(resized.map((run) => [run.text, run.fontSize])).toEqual([
      ["H", 40],
      ["el", 60],
      ["l", 20],
      ["o", 40],
    ]);
  });

  // Offset 2 lies right after the line break: the character before it is bold, but the new
  // paragraph begins with "b", whose plain style wins.
  it.each([
    { caret: 0, bold: true, why: "the first character's" },
    { caret: 1, bold: true, why: "that of the character before it" },
    { caret: 2, bold: false, why: "in a new paragraph that of the character after it" },
    { caret: 3, bold: false, why: "the last character's" },
  ])("continues at $caret in a style: $why", ({ caret, bold }) => {
    const runs = [{ text: "a\n", bold: true }, { text: "b" }];
    const style = RichText.styleAt(runs, { start: caret, end: caret });
    expect(style?.bold ?? false).toBe(bold);
  });

  it("has no style to continue in an empty text", () => {
    expect(RichText.styleAt([], { start: 0, end: 0 })).toBeUndefined();
  });
});
