/*
 * Checks how a stored font name turns into a family list, and that the look-alike families really
 * draw where the named font is absent. The lists are first compared as text, then given to a
 * canvas, whose measured widths tell which family was used. Two smaller checks follow: the
 * direction in which text is set, and the listing of installed families. That listing is kept
 * between calls, so its test depends on the refusal coming first.
 */
import { afterEach, expect, test, vi } from "vitest";
import { surface } from "#test/drawing/pixels.ts";
import { fontFamilyList } from "./fontFamilyList.ts";
import { drawingSurface } from "../drawingSurface.ts";
import "./lookAlikeFaces.ts";
import { systemFontFamilies } from "./systemFontFamilies.ts";

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test.each([
  [undefined, '"SF Pro", "Inter Variable", system-ui'],
  [".AppleSystemUIFont", '"SF Pro", "Inter Variable", system-ui'],
  ["Helvetica Neue", '"Helvetica Neue", "Arimo Variable", "Arial", system-ui'],
  [
    "AvenirNext-Bold",
    '"AvenirNext-Bold", "Avenir Next", "Avenir", "Nunito Sans Variable", "Segoe UI", system-ui',
  ],
  ["Roboto", '"Roboto", system-ui'],
  ["RobotoSlab-Thin", '"RobotoSlab-Thin", "Roboto Slab", system-ui'],
  ['A "quoted" name', '"A quoted name", system-ui'],
])("%s is drawn in %s", (name, families) => {
  expect(fontFamilyList(name)).toBe(`"Missing Letters", ${families}`);
});

test("no font name makes a canvas refuse the font", () => {
  const context = surface(1, 1);
  for (const name of ["ends in \\", "two\nlines", "'", "a, b; c", '"']) {
    // A canvas ignores a font that it can't parse and keeps the one before. Setting 10px first
    // makes a refusal show, as the size would not become 40px.
    context.font = "10px serif";
    context.font = `40px ${fontFamilyList(name)}`;
    expect(context.font, name).toContain("40px");
  }
});

test.each([
  ["SF Pro", "Inter Variable", "AБΩ", true],
  ["Helvetica Neue", "Arimo Variable", "AБΩש", true],
  ["Avenir Next", "Nunito Sans Variable", "AБ", true],
  ["Futura", "Jost Variable", "AБ", true],
  ["Baskerville", "Libre Baskerville Variable", "Aő", true],
  ["Menlo", "DejaVu Mono", "Aé", false],
])("%s draws in %s, which ships upright and italic", async (name, family, letters, isVariable) => {
  const context = drawingSurface(1, 1);
  for (const style of ["400", "700", "italic 400", "italic 700"]) {
    const font = `${style} 100px ${fontFamilyList(name)}`;
    const loaded = await document.fonts.load(font, letters);
    // The family of missing letters stands first in every list, so its faces may be loaded along
    // with the look-alike's.
    const faces = loaded.filter((face) => !face.family.includes("Missing Letters"));
    expect(faces.length).toBeGreaterThan(0);
    expect(faces.every((face) => face.family.replaceAll('"', "") === family)).toBe(true);
    // Only the styles that begin with "italic" are longer than the three characters of a bare
    // weight.
    expect(faces.every((face) => face.style === (style.length > 3 ? "italic" : "normal"))).toBe(
      true,
    );
    context.font = font;
    const width = context.measureText(letters).width;
    context.font = `${style} 100px "${family}"`;
    // Equal widths show that the list led the canvas to the look-alike and not to a later family.
    expect(context.measureText(letters).width).toBe(width);
  }
  context.font = `400 100px "${family}"`;
  const regular = context.measureText("Aa").width;
  context.font = `600 100px "${family}"`;
  const between = context.measureText("Aa").width;
  // A variable font has widths of its own at 600. DejaVu Mono ships in 400 and 700 only and is
  // monospaced, so its heavier letters are as wide as the regular ones.
  expect(between !== regular).toBe(isVariable);
});

test("text is set from the left, also on a page that runs from the right", () => {
  document.dir = "rtl";
  const letters = drawingSurface(1, 1).measureText("abc");
  expect(letters.actualBoundingBoxLeft).toBeLessThan(5);
  document.dir = "";
});

test("installed families are listed once, and asked for again after a refusal", async () => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  const queryLocalFonts = vi.fn<() => Promise<{ family: string }[]>>();
  vi.stubGlobal("queryLocalFonts", queryLocalFonts);
  queryLocalFonts.mockRejectedValueOnce(new Error("refused"));
  expect(await systemFontFamilies()).toEqual([]);
  expect(console.warn).toHaveBeenCalledOnce();

  queryLocalFonts.mockResolvedValue([{ family: "Zeta" }, { family: "arial" }, { family: "Zeta" }]);
  const both = [systemFontFamilies(), systemFontFamilies()];
  // Duplicates are gone, and case doesn't count in the order: by character codes, "Zeta" would
  // come before "arial".
  expect(await Promise.all(both)).toEqual([
    ["arial", "Zeta"],
    ["arial", "Zeta"],
  ]);
  // One call was refused and one served both requests, which were made at the same time.
  expect(queryLocalFonts).toHaveBeenCalledTimes(2);
});
