/*
 * Checks how the names stored in documents lead back to font families, and which font files can be
 * dropped as a result. A face answers to several names, and a variable font's instances add names
 * that also pin a weight. The file tests build on this by matching names against whole files,
 * which may hold several faces.
 */
import { describe, expect, test } from "vitest";
import { fontFamilyAliases, fontInstanceAliases } from "./fontAliases.ts";
import type { FontNames } from "./FontNames.ts";
import { FontResources } from "./FontResources.ts";
import { postScriptFamily } from "./postScriptFamily.ts";

const regular: FontNames = { bold: false, italic: false, weight: "400", instances: [] };
const interBold: FontNames = {
  ...regular,
  family: "Inter",
  styleName: "Bold",
  fullName: "Inter Bold",
  postScriptName: "Inter-Bold",
};
/**
 * Two instances share the display name "Flex Light" with different weights, and just one of them
 * has a PostScript name.
 */
const flex: FontNames = {
  ...regular,
  family: "Flex",
  fullName: "Flex Regular",
  instances: [
    { styleName: "Regular", displayName: "Flex Regular", weight: 400 },
    { styleName: "Light", displayName: "Flex Light", postScriptName: "Flex-Light", weight: 300 },
    { styleName: "Book", displayName: "Flex Light", weight: 350 },
  ],
};

test.each([
  ["HelveticaNeue-Bold", "Helvetica Neue"],
  ["SFProDisplay-Bold", "SF Pro Display"],
  ["Menlo-Regular", "Menlo"],
  ["AvenirNext", "Avenir Next"],
  ["-apple", ""],
])("%s belongs to the family %s", (name, family) => {
  expect(postScriptFamily(name)).toBe(family);
});

describe("the names that a face answers to", () => {
  test("a static face: its names and its display name", () => {
    expect([...fontFamilyAliases(interBold)]).toEqual(["Inter", "Inter Bold", "Inter-Bold"]);
    expect(fontInstanceAliases(interBold).size).toBe(0);
  });

  test("a variable font: its own names, and each instance's with the weight it pins", () => {
    expect([...fontFamilyAliases(flex)]).toEqual(["Flex", "Flex Regular"]);
    // The later instance sets the weight of the shared name, 350, while "Flex-Light" keeps 300.
    // "Flex Regular" is absent because it already stands among the font's own names.
    expect([...fontInstanceAliases(flex)]).toEqual([
      ["Flex Light", 350],
      ["Flex-Light", 300],
    ]);
  });
});

describe("the families that names refer to", () => {
  const files = [
    FontResources.file("a.ttf", [{ ...regular, family: "Helvetica Neue" }]),
    FontResources.file("b.ttc", [interBold, flex]),
  ];
  // Names match in any case, but as a whole, so a sentence that mentions "Inter" finds nothing.
  // "HelveticaNeue-Bold" is no name of the face in "a.ttf"; it leads there through the family
  // derived from its spelling, which the version in capitals doesn't yield.
  test.each([
    ["helvetica neue", ["Helvetica Neue"]],
    ["HelveticaNeue-Bold", ["Helvetica Neue"]],
    ["HELVETICANEUE-BOLD", []],
    ["INTER-BOLD", ["Inter"]],
    ["Flex-Light", ["Flex"]],
    ["flex light", ["Flex"]],
    ["A caption that mentions Inter", []],
  ])("%s", (name, families) => {
    expect([...FontResources.families(files, [name])]).toEqual(families);
  });
});

test("a file may go when a family was used and none is kept", () => {
  const files = [
    FontResources.file("used.ttf", [interBold]),
    FontResources.file("unused.ttf", [{ ...regular, family: "Other" }]),
    FontResources.file("both.ttc", [interBold, flex]),
    FontResources.file("nameless.ttf", [regular]),
  ];
  const everUsed = new Set(["Inter", "Flex"]);
  // A file goes or stays as a whole: keeping "Flex" also holds on to the Inter face in "both.ttc".
  // A family that was never used, or a face without a family name, doesn't make its file a
  // candidate.
  expect(FontResources.candidates(files, everUsed, new Set(["Flex"]))).toEqual(["used.ttf"]);
  expect(FontResources.candidates(files, everUsed, new Set())).toEqual(["used.ttf", "both.ttc"]);
});
