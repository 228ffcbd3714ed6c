/*
 * Pins down how colours are read from text, written as keys and passed to drawing surfaces and the
 * colour picker. Stored text is read leniently once it starts with "#", while typed text must have
 * exactly six or eight digits.
 */
import { expect, test } from "vitest";
import { CodableColor } from "./CodableColor.ts";
import { Hsv } from "./Hsv.ts";

// Any length but six is laid out as eight digits: "#fff" is 0x00000FFF, so blue is 0F and the
// opacity FF, which the key omits. "#12345z" has length six, so its leading 12345 reads as 01, 23,
// 45. Of the longest text 16 digits count, and rounding to a double turns the final CDEF into
// CE00.
test.each([
  ["#FF000080", "#FF000080"],
  ["#ff000080", "#FF000080"],
  ["#007AFF", "#007AFF"],
  ["#fff", "#00000F"],
  ["#", "#00000000"],
  ["#12345z", "#012345"],
  ["#zz0000", "#000000"],
  ["#1234567", "#01234567"],
  ["#AB12345678", "#12345678"],
  ["#1234567890ABCDEF99", "#90ABCE00"],
  ["#12 34 56", "#00000012"],
])("stored %s reads as %s", (stored, key) => {
  expect(CodableColor.hexKey(CodableColor.decode(stored))).toBe(key);
});

test.each([undefined, null, 5, "FF0000", ""])("stored %j is no colour", (stored) => {
  expect(() => CodableColor.decode(stored)).toThrow(new Error("Invalid hex color"));
});

test.each(["#fff", "1234567", "g12345", "##123456", ""])("typed %j is no colour", (text) => {
  expect(CodableColor.fromHex(text)).toBeUndefined();
});

test("keys hold bytes, halves rounded up, and an opacity only when it shows", () => {
  const { hexKey, make } = CodableColor;
  expect(hexKey(make(0.5, 0.5, 0.5))).toBe("#808080");
  // 0.49 × 255 is 124.95, which rounds to 125, or 7D. The opacity 0.999 gives 254.7, which rounds
  // to FF and is left out.
  expect(hexKey(make(0.49, 125 / 255, 0, 0.999))).toBe("#7D7D00");
  expect(hexKey(make(1, 1, 1, 0))).toBe("#FFFFFF00");
  expect(CodableColor.decode("#FF000080")).toEqual(make(1, 0, 0, 128 / 255));
});

test("surface colours multiply the opacities", () => {
  expect(CodableColor.css(CodableColor.black, 0.3)).toBe("rgba(0, 0, 0, 0.3)");
  // Components are clamped first, 2 to 1 and -1 to 0; the opacity is 0.5 × 0.5.
  expect(CodableColor.css(CodableColor.make(2, 0.5, -1, 0.5), 0.5)).toBe("rgba(255, 128, 0, 0.25)");
});

test.each(["#FF0000", "#00FF80", "#3366CC", "#FFC0CB", "#0A0B0C", "#FFFFFF", "#000000", "#FF0001"])(
  "%s survives the colour picker",
  (hex) => {
    const hsv = Hsv.of(CodableColor.fromHex(hex)!);
    expect(hsv.hue).toBeGreaterThanOrEqual(0);
    expect(hsv.hue).toBeLessThan(360);
    expect(CodableColor.hexKey(Hsv.color(hsv, 1))).toBe(hex);
  },
);

test("grey has no hue", () => {
  // With equal channels there is no spread to take a hue from, so it must come out as 0 and not
  // NaN.
  expect(Hsv.of(CodableColor.make(0.4, 0.4, 0.4))).toEqual({ hue: 0, saturation: 0, value: 0.4 });
  expect(Hsv.of(CodableColor.make(0, 0, 1)).hue).toBe(240);
});
