import { beforeAll, describe, expect, test } from "vitest";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import { makeShape } from "#test/documents.ts";
import { buildFont } from "#test/fonts/buildFont.ts";
import { createProjectFonts } from "../fonts/ProjectFonts.ts";
import {
  measureText,
  systemLineHeight,
  textContentHeight,
  textEditorStyle,
  textOverflows,
} from "./measureText.ts";
import { type FontUse, textFonts } from "./textFonts.ts";

// Letters are half the font size wide in a line box as high as the font size.
const FONT = "Test Boxes";

beforeAll(async () => {
  document.fonts.add(await new FontFace(FONT, buildFont({}), { weight: "100 900" }).load());
});

function textShape(fields: Partial<CanvasShapeModel>): CanvasShapeModel {
  return makeShape({
    type: "text",
    fontName: FONT,
    fontSize: 20,
    text: "aaaa bbbb cccc",
    ...fields,
  });
}

test.each<[Partial<CanvasShapeModel>, number]>([
  [{}, 40],
  [{ width: 40 }, 60],
  [{ width: 40, lineHeightMultiple: 1.5, lineSpacing: 99 }, 80],
  [{ text: "" }, 20],
  [{ text: "a\r\n\r\nb\n" }, 80],
  [{ text: "ab", uppercase: true, letterSpacing: 60 }, 40],
  [{ richText: RichText.encode([{ text: "aaaa bbbb cccc", fontName: FONT, fontSize: 30 }]) }, 90],
])("the text with %j is %d high", (fields, height) => {
  expect(textContentHeight(textShape(fields))).toBeCloseTo(height, 3);
});

describe("fitting", () => {
  test("is for boxes that have a size", () => {
    const shape = textShape({ width: 40, height: 59 });
    expect(textOverflows(shape)).toBe(true);
    expect(textOverflows({ ...shape, width: 0 })).toBe(false);
  });

  test("a text that shrinks overflows only when half its size is too large", () => {
    const shape = textShape({ width: 40, height: 31 });
    expect(textOverflows(shape)).toBe(true);
    expect(textOverflows({ ...shape, shrinkToFit: true })).toBe(false);
    expect(textOverflows({ ...shape, height: 9, shrinkToFit: true })).toBe(true);
  });
});

test("the in-place editor sets lines as high as the drawn text", () => {
  const shape = textShape({ width: 40, lineHeightMultiple: 1.5 });
  const style = textEditorStyle(shape);
  expect(style).toMatchObject({ fontScale: 1, letterSpacing: 0, textAlign: "center" });
  expect(style.font).toBe(`700 20px "Missing Letters", "${FONT}", system-ui`);
  expect(3 * style.lineHeight + 2 * style.leading).toBeCloseTo(textContentHeight(shape), 3);
});

test("shrinking keeps the largest scale that fits", () => {
  const shape = textShape({ width: 40, height: 40, shrinkToFit: true });
  const { fontScale } = textEditorStyle(shape);
  expect(fontScale).toBeGreaterThan(0.5);
  expect(measureText(shape, fontScale).height).toBeLessThanOrEqual(40);
  expect(measureText(shape, fontScale + 1 / 512).height).toBeGreaterThan(40);
});

test.each<[string, number, number, boolean]>([
  // The text, how many letters fit into a line at full size, the scale and whether something is wrong.
  ["Understand every recommendation.", 10, 10 / 15, false],
  ["Understand every recommendation.", 7, 7 / 10, true],
  // What no scale keeps whole shrinks nothing, and yet the other words stay whole.
  ["Donaudampfschifffahrt", 8, 1, true],
  ["Donaudampfschifffahrt morgen", 5, 5 / 6, true],
  // A line may end at a dash, but not inside of a number or before its sign.
  ["Wochenend-Plan", 10, 1, false],
  ["Wochenend-Plan", 13, 1, false],
  ["4.9", 2, 2 / 3, false],
  ["100%", 3, 3 / 4, false],
  ["100 %", 4, 4 / 5, false],
  ["Ready ?", 6, 6 / 7, false],
  ["植物を毎日世話しましょう", 4, 1, false],
])("%s in lines of %d letters shrinks to %d", (text, letters, scale, overflows) => {
  const shape = textShape({ text, width: 10 * letters, height: 400, shrinkToFit: true });
  expect(textEditorStyle(shape).fontScale).toBeCloseTo(scale, 2);
  expect(textOverflows(shape)).toBe(overflows);
});

test.each(["50 $", "50\u00A0$", "ab\u202F?", "ab\u00A0abc"])(
  "%j is a parted word where its line is too short",
  (text) => {
    const { partedWords } = measureText(textShape({ text, width: 30 }));
    expect(partedWords).toBe(1);
  },
);

test("the system line height grows with the size", () => {
  expect(systemLineHeight(40, 400)).toBeGreaterThan(40);
  expect(systemLineHeight(80, 400)).toBeCloseTo(2 * systemLineHeight(40, 400), -1);
});

test("the fonts of a text come with the characters that each sets", () => {
  expect(textFonts(textShape({ text: "ab", uppercase: true, fontWeight: undefined }))).toEqual([
    { font: `700 20px "Missing Letters", "${FONT}", system-ui`, text: "AB", fontName: FONT },
  ]);
  const runs = [
    { text: "a", fontName: FONT, fontSize: 30, bold: true },
    { text: "b", fontName: FONT, fontSize: 20, italic: true },
  ];
  const rich = textShape({ text: "ab", richText: RichText.encode(runs) });
  expect(textFonts(rich).map(({ font, text }) => [font, text])).toEqual([
    [`700 30px "Missing Letters", "${FONT}", system-ui`, "a"],
    [`italic 400 20px "Missing Letters", "${FONT}", system-ui`, "b"],
  ]);
});

test("a text without Latin letters stands in the line box of its font", async () => {
  const address = URL.createObjectURL(new Blob([buildFont({})]));
  // Shipped fonts are like this: in several files, each of which loads for its own letters.
  document.fonts.add(
    new FontFace("Test Parts", `url(${address})`, { unicodeRange: "U+20-7E", weight: "100 900" }),
  );
  const shape = textShape({ fontName: "Test Parts", text: "日本語" });
  const [{ font, text }] = textFonts(shape) as [FontUse];
  await createProjectFonts(String, async () => []).loadFont(font, text);
  expect(textContentHeight(shape)).toBeCloseTo(20, 3);
});
