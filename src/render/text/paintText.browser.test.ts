import { beforeAll, describe, expect, test } from "vitest";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { RichTextRun } from "#domain/text/RichTextRun.ts";
import type { DrawingContext } from "#render/DrawingContext.ts";
import { makeShape } from "#test/documents.ts";
import { inkBounds, pixelAt, surface } from "#test/drawing/pixels.ts";
import { buildFont } from "#test/fonts/buildFont.ts";
import { paintText } from "./paintText.ts";
import type { TextPaint } from "./paintText.ts";

// Letters are solid boxes, half the font size wide and 0.7 of it high, in a line box of 0.8 above
// and 0.2 below the baseline.
const FONT = "Test Boxes";
const FILL: TextPaint = { kind: "fill", style: "#000", runColors: true };

beforeAll(async () => {
  document.fonts.add(await new FontFace(FONT, buildFont({}), { weight: "100 900" }).load());
});

function textShape(fields: Partial<CanvasShapeModel>): CanvasShapeModel {
  return makeShape({
    type: "text",
    width: 200,
    height: 100,
    fontName: FONT,
    fontSize: 20,
    ...fields,
  });
}

function richShape(runs: RichTextRun[], fields: Partial<CanvasShapeModel> = {}): CanvasShapeModel {
  const sized = runs.map((run) => ({ fontName: FONT, fontSize: 20, ...run }));
  return textShape({ text: RichText.text(runs), richText: RichText.encode(sized), ...fields });
}

function painted(shape: CanvasShapeModel, paints: readonly TextPaint[] = [FILL]) {
  const context = surface(shape.width, shape.height);
  paintText(context, shape, shape, "en", paints);
  return context;
}

describe("paintText", () => {
  test.each<[Partial<CanvasShapeModel>, object]>([
    [{}, { left: 80, right: 120, top: 42, bottom: 56 }],
    [
      { textAlign: "left", textVerticalAlign: "top" },
      { left: 0, right: 40, top: 2, bottom: 16 },
    ],
    [
      { textAlign: "right", textVerticalAlign: "bottom" },
      { left: 160, right: 200, top: 82, bottom: 96 },
    ],
    [{ height: 10 }, { top: 2, bottom: 10 }],
    [
      { letterSpacing: 10, textAlign: "left" },
      { left: 0, right: 70 },
    ],
    [
      { width: 25, textVerticalAlign: "top", lineHeightMultiple: 2 },
      { top: 2, bottom: 56 },
    ],
    [
      { width: 25, textVerticalAlign: "top", lineSpacing: 5 },
      { top: 2, bottom: 41 },
    ],
    [
      { fontSize: 40, width: 45, height: 60, shrinkToFit: true },
      { left: 0, right: 45 },
    ],
  ])("places four letters with %j", (fields, expected) => {
    expect(inkBounds(painted(textShape({ text: "text", ...fields })))).toMatchObject(expected);
  });

  test("draws an outline outside the letters and their fill over it", () => {
    const outline: TextPaint = { kind: "stroke", style: "#f00", width: 3 };
    const context = painted(textShape({ text: "text" }), [outline, FILL]);
    expect(inkBounds(context)).toEqual({ left: 77, right: 123, top: 39, bottom: 59 });
    expect(pixelAt(context, 78, 50)).toEqual([255, 0, 0, 255]);
    expect(pixelAt(context, 81, 50)).toEqual([0, 0, 0, 255]);
  });

  test("keeps the colour, size and decorations of every run on one baseline", () => {
    const shape = richShape(
      [
        { text: "a", color: CodableColor.make(1, 0, 0) },
        { text: "b", fontSize: 40, underline: true },
        { text: "c", strikethrough: true },
      ],
      { textAlign: "left", textVerticalAlign: "top" },
    );
    const context = painted(shape);
    expect(inkBounds(context)).toMatchObject({ left: 0, right: 40, top: 4 });
    expect(pixelAt(context, 5, 25)).toEqual([255, 0, 0, 255]);
    expect(pixelAt(context, 5, 15)).toEqual([0, 0, 0, 0]);
    // The underline of a size of 40 begins 4.4 below the baseline at 32.
    expect(pixelAt(context, 20, 37)).toEqual([0, 0, 0, 255]);
    expect(pixelAt(context, 35, 37)).toEqual([0, 0, 0, 0]);
  });

  test("one paint covers a whole line before the next", () => {
    const outline: TextPaint = { kind: "stroke", style: "#f00", width: 3 };
    const shape = richShape([{ text: "a" }, { text: "b", underline: true }], { textAlign: "left" });
    expect(pixelAt(painted(shape, [outline, FILL]), 9, 50)).toEqual([0, 0, 0, 255]);
  });

  test("a gradient may replace the colours of the runs", () => {
    const shape = richShape([{ text: "a", color: CodableColor.make(1, 0, 0) }]);
    const context = painted(shape, [{ kind: "fill", style: "#00f", runColors: false }]);
    expect(pixelAt(context, 100, 50)).toEqual([0, 0, 255, 255]);
  });

  test("a word in several styles moves to the next line as a whole", () => {
    const shape = richShape([{ text: "aa bb" }, { text: "bb", bold: true }], {
      width: 65,
      textAlign: "left",
      textVerticalAlign: "top",
    });
    const context = painted(shape);
    expect(inkBounds(context)).toMatchObject({ right: 40, bottom: 36 });
    expect(pixelAt(context, 25, 10)).toEqual([0, 0, 0, 0]);
  });

  test("a paragraph runs as its first strong letter or its language does, plain and rich", () => {
    // Of these letters only "|" is in the test font, as a solid box.
    const boxAt = (context: DrawingContext, left: number) =>
      [left + 2, left + 8].every((x) => [43, 55].every((y) => pixelAt(context, x, y)[3] === 255));
    const fields = { width: 100, textAlign: "left" } as const;

    for (const shape of [
      textShape({ text: "\u05D0\u05D1|", ...fields }),
      richShape([{ text: "\u05D0\u05D1" }, { text: "|", bold: true }], fields),
      textShape({ text: "\u0436\u05D0\u05D1|", language: "he", ...fields }),
      richShape([{ text: "\u0436" }, { text: "\u05D0|" }], { language: "he", ...fields }),
    ]) {
      const context = painted(shape);
      expect(boxAt(context, 0)).toBe(true);
      expect(boxAt(context, inkBounds(context).right - 10)).toBe(false);
    }
    const latinFirst = painted(textShape({ text: "a\u05D0\u05D1|", ...fields }));
    expect(boxAt(latinFirst, inkBounds(latinFirst).right - 10)).toBe(true);
  });
});
