/*
 * Checks how the text controls parse typed values, show a shape's style and write a changed one
 * back. The cases spread a single text shape into variants, so they share it without altering it.
 * Where a test uses `toBe` on a colour, preset or gradient, the very same object has to come back,
 * not an equal copy.
 */
import { expect, it } from "vitest";
import { makeShape } from "#test/documents.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { GradientConfig } from "../document/fills/GradientConfig.ts";
import { TextProperties } from "./TextProperties.ts";

const text = makeShape({ type: "text", text: "Hello" });

// Whole numbers are clamped to 8 to 400, so 4 becomes 8; a fraction or a leading blank gives no
// value.
it.each([
  ["24", 24],
  ["4", 8],
  ["1000", 400],
  ["12.5", undefined],
  [" 12", undefined],
])("reads the typed size %j as %s", (typed, size) => {
  expect(TextProperties.parseFontSize(typed)).toBe(size);
});

// A stored multiple wins over extra spacing and is clamped to 2, so 3 shows as 200. Spacing alone
// counts from the natural height: (40 + 10) / 40 is 125 percent. A natural height of 0 can't be
// divided by and shows as 100.
it.each([
  { fields: { lineHeightMultiple: 1.234 }, natural: 40, percent: 123 },
  { fields: { lineHeightMultiple: 3 }, natural: 40, percent: 200 },
  { fields: { lineSpacing: 10 }, natural: 40, percent: 125 },
  { fields: { lineSpacing: 10, lineHeightMultiple: 1 }, natural: 40, percent: 100 },
  { fields: { lineSpacing: 10 }, natural: 0, percent: 100 },
])("shows the line height of $fields as $percent", ({ fields, natural, percent }) => {
  expect(TextProperties.lineHeightPercent({ ...text, ...fields }, natural)).toBe(percent);
});

it("offers a weight of the shape's own beside the four", () => {
  expect(TextProperties.weightOptions(700)).toHaveLength(4);
  expect(TextProperties.weightOptions(600).at(-1)).toEqual({ value: 600, label: "600" });
  expect(TextProperties.summary(text)).toBe("System 72 Regular");
});

it("clears what the copied text doesn't set, and the runs that would hide the style", () => {
  const target = { ...text, letterSpacing: 5, richText: "runs", translationKey: "key" };
  const pasted = TextProperties.withStyle(target, TextProperties.style({ ...text, fontSize: 40 }));
  // `toEqual` ignores keys that are undefined, so the cleared `letterSpacing` and `richText` match
  // a shape without them. The translation key is no part of a copied style and stays.
  expect(pasted).toEqual({ ...text, fontSize: 40, translationKey: "key" });
});

it("shows the first stop of a gradient until a solid colour is chosen", () => {
  // The stop at 0.2 stands second in the list, so the test fails if list order decides instead of
  // location.
  const [late, early] = [CodableColor.make(1, 0, 0), CodableColor.make(0, 1, 0)];
  const stops = [
    { id: "a", colorData: late, location: 0.7 },
    { id: "b", colorData: early, location: 0.2 },
  ];
  const fillGradientConfig = { ...GradientConfig.make(), stops };
  const shape = { ...text, fillStyle: "gradient" as const, fillGradientConfig };
  expect(TextProperties.displayedColor(shape)).toBe(early);
  const solid = TextProperties.withSolidColor(shape, late);
  expect(TextProperties.displayedColor(solid)).toBe(late);
  expect(solid.fillGradientConfig).toBe(fillGradientConfig);
});

it("recognises the preset of a text plate", () => {
  const matching = TextProperties.matchingTextBackgroundPreset;
  for (const preset of TextProperties.TEXT_BACKGROUND_PRESETS) {
    const shape = TextProperties.withTextBackgroundPreset(text, preset);
    expect(matching(shape)).toBe(preset);
    // One differing field is enough for the plate to match no preset.
    expect(matching({ ...shape, textBackgroundPadding: 21 })).toBeUndefined();
  }
  const plain = TextProperties.withTextBackground(text, true);
  expect(matching(plain)).toBeUndefined();
  expect(TextProperties.withTextBackground(plain, false)).toEqual(text);
});
