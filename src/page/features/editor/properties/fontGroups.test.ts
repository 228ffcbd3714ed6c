/*
 * Checks which groups the font list has, in what order, and how its entries are styled. A small
 * registry with two faces of one family stands for the project's fonts, and the lists of installed
 * families vary by case.
 */
import { expect, test } from "vitest";
import { CustomFont } from "#domain/fonts/CustomFont.ts";
import { CustomFontRegistry } from "#domain/fonts/CustomFontRegistry.ts";
import { fontGroups } from "./fontGroups.ts";

const registry = CustomFontRegistry.make(
  ["Regular", "Bold"].map((styleName) =>
    CustomFont.make({
      fileName: `${styleName}.ttf`,
      familyName: "Acme",
      styleName,
      isBold: styleName === "Bold",
      isItalic: false,
    }),
  ),
);

test("fonts of signs are listed in letters", () => {
  const installed = ["Arial", "D050000L", "Standard Symbols PS", "Webdings", "Wingdings 2"];
  // Skips the system's group and the project's faces.
  const [, , families = []] = fontGroups("", registry, installed);
  // Only Arial, the first, gets a font family of its own; the other four must have none.
  expect(families.map(({ style }) => style.fontFamily !== undefined)).toEqual([
    true,
    ...installed.slice(1).map(() => false),
  ]);
});

// Installed Acme is left out of the third group, as the registry has that family. While the list
// is undefined, a missing font isn't yet added beside the system's.
test.each([
  ["", ["Acme", "Arial"], [["System"], ["Acme Regular", "Acme Bold"], ["Arial"]]],
  ["Arial", ["Arial"], [["System"], ["Acme Regular", "Acme Bold"], ["Arial"]]],
  // A family's own name, and a font that this machine doesn't have.
  ["Acme", ["Arial"], [["System", "Acme"], ["Acme Regular", "Acme Bold"], ["Arial"]]],
  ["Gone", ["Arial"], [["System", "Gone"], ["Acme Regular", "Acme Bold"], ["Arial"]]],
  ["Gone", undefined, [["System"], ["Acme Regular", "Acme Bold"], []]],
])("with %j chosen and %j installed", (value, installed, expected) => {
  const groups = fontGroups(value, registry, installed);
  expect(groups.map((group) => group.map(({ label }) => label))).toEqual(expected);
  expect(groups[1]?.[1]).toMatchObject({
    selection: { fontName: "Acme Bold", fontWeight: 700, italic: false },
    style: { fontWeight: 700 },
  });
});
