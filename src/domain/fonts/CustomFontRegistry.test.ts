/*
 * Follows font faces from their style names through the registry to the controls and changes of a
 * text shape. One shared registry supplies families that differ in what they lack: a slant, a
 * second weight or a style name. The tests lean on the difference between a face's typographic
 * weight and the coarser weight it stands for in the picker.
 */
import { describe, expect, test } from "vitest";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { CustomFont } from "./CustomFont.ts";
import { CustomFontRegistry } from "./CustomFontRegistry.ts";
import type { FontNames } from "./FontNames.ts";

/**
 * The bold flag stays false, so a face's weight comes from its style name alone, with 400 where
 * that says nothing.
 */
function face(familyName: string, styleName?: string, fileName = "font.ttf"): CustomFont {
  const isItalic = /italic/i.test(styleName ?? "");
  return CustomFont.make({ fileName, familyName, styleName, isBold: false, isItalic });
}

function family(name: string, ...styles: readonly string[]): CustomFont[] {
  return styles.map((style) => face(name, style));
}

/**
 * A weight or slant left out stays undefined on the shape; the registry then reads it as 400 and
 * upright.
 */
function text(fontName?: string, fontWeight?: number, italic?: boolean): CanvasShapeModel {
  const colorData = { red: 0, green: 0, blue: 0, opacity: 1 };
  const frame = { x: 0, y: 0, width: 100, height: 100, rotation: 0, borderRadius: 0, opacity: 1 };
  return { id: "T", type: "text", ...frame, colorData, fontName, fontWeight, italic };
}

/**
 * "Inter" has two upright faces that stand for 700, SemiBold and Bold, but no italic for 400.
 * "Slanted" has no upright face, and the display name of "Plain" equals its family name.
 */
const registry = CustomFontRegistry.make([
  ...family("Inter", "Bold", "SemiBold", "SemiBold Italic", "Bold Italic", "Regular"),
  ...family("Slanted", "Italic", "Bold Italic"),
  ...family("Poster", "Black"),
  face("Plain"),
]);

describe("a face", () => {
  // Compound names must be recognised before the plain words inside them: "ExtraLight" also
  // contains "light", and "Semi Bold Italic" contains "bold". Weights up to 300 stand for 300, and
  // those from 600 on for 700.
  test.each([
    ["Thin", 100, 300],
    ["ExtraLight", 200, 300],
    ["Ultra Light Italic", 200, 300],
    ["Light", 300, 300],
    ["Book", 400, 400],
    ["Medium", 500, 500],
    ["Semi Bold Italic", 600, 700],
    ["Bold", 700, 700],
    ["ExtraBold", 800, 700],
    ["HEAVY", 900, 700],
  ])("of style %s weighs %d and stands for %d", (style, weight, suggested) => {
    expect(face("F", style)).toMatchObject({
      typographicWeight: weight,
      suggestedFontWeight: suggested,
    });
  });

  test("takes its weight from the bold flag when its style says nothing", () => {
    expect(CustomFont.typographicWeight("Regular", true)).toBe(700);
    expect(CustomFont.typographicWeight(undefined, false)).toBe(400);
  });

  test("is offered for each instance of a variable font", () => {
    const names: FontNames = {
      family: "Flex",
      bold: false,
      italic: false,
      weight: "100 900",
      instances: ["Thin", "Bold OBLIQUE"].map((styleName) => {
        // The weight of 400 has no effect on the faces, which take their weight from the
        // instance's style name.
        return { styleName, displayName: `Flex ${styleName}`, weight: 400 };
      }),
    };
    expect(CustomFont.facesOf("flex.ttf", names)).toMatchObject([
      { styleName: "Thin", isBold: false, isItalic: false, typographicWeight: 100 },
      { styleName: "Bold OBLIQUE", isBold: true, isItalic: true, typographicWeight: 700 },
    ]);
    expect(CustomFont.facesOf("flex.ttf", { ...names, family: "" })).toEqual([]);
  });
});

test("the registry lists one face for each display name, in order", () => {
  const faces = [
    face("Inter", "Bold", "b.ttf"),
    face("Inter", "Bold Italic"),
    face("Inter", " Bold", "a.ttf"),
    face("Inter", "9pt Bold"),
    face("Inter", "Light"),
    face("Adler", "  "),
  ];
  // Both "Bold" and " Bold" display as "Inter Bold", so just one is kept. The shorter raw style
  // name sorts first, which makes "b.ttf" win although "a.ttf" comes earlier by file name.
  const { faces: listed, byFamily } = CustomFontRegistry.make(faces);
  expect(listed.map(CustomFont.displayName)).toEqual([
    "Adler",
    "Inter Light",
    "Inter Bold",
    "Inter 9pt Bold",
    "Inter Bold Italic",
  ]);
  expect(byFamily.get("Inter")?.[1]?.fileName).toBe("b.ttf");
});

describe("the controls of a text shape", () => {
  test.each([
    [
      "a stored face, whatever the shape's own weight",
      text("Inter Bold", 300),
      700,
      false,
      [400, 700],
      true,
    ],
    ["the face closest to a stored family", text("Inter", 349), 400, false, [400, 700], false],
    ["a family that is all italic", text("Slanted", 700), 700, true, [400, 700], false],
    ["a face without a style", text("Plain"), 400, false, [400], false],
  ])("%s", (_, shape, effectiveWeight, effectiveItalic, availableWeights, showsItalicToggle) => {
    // The weights offered are those of faces with the effective slant, each listed once. The
    // italic switch needs a face of the opposite slant at the same weight: "Inter Bold" has one,
    // but the regular face of "Inter" doesn't.
    expect(CustomFontRegistry.controlState(registry, shape)).toEqual({
      effectiveWeight,
      effectiveItalic,
      availableWeights,
      showsWeightPicker: availableWeights.length > 1,
      showsItalicToggle,
    });
  });

  test("know nothing of other fonts", () => {
    for (const name of [undefined, "", "Roboto"]) {
      expect(CustomFontRegistry.controlState(registry, text(name))).toBeUndefined();
      // Without a project face to move to, the new weight is still written to the shape and its
      // font name stays.
      expect(CustomFontRegistry.withWeight(registry, text(name), 300)).toEqual(text(name, 300));
    }
  });

  test("serve several shapes while they offer the same", () => {
    const { showsMultiWeightPicker, showsMultiItalicToggle } = CustomFontRegistry;
    const [inter, slanted, plain, other] = ["Inter", "Slanted", "Plain", "Roboto"].map((name) =>
      text(name),
    ) as [CanvasShapeModel, CanvasShapeModel, CanvasShapeModel, CanvasShapeModel];
    // "Roboto" has no control state and is passed over; the other two both offer 400 and 700,
    // though in different slants.
    expect(showsMultiWeightPicker(registry, [inter, other, slanted])).toBe(true);
    expect(showsMultiWeightPicker(registry, [inter, plain])).toBe(false);
    expect(showsMultiWeightPicker(registry, [plain, other])).toBe(false);
    expect(showsMultiWeightPicker(registry, [other, plain])).toBe(true);
    expect(showsMultiItalicToggle(registry, [text("Inter", 700), other])).toBe(true);
    // One shape without a counterpart in the other slant is enough to hide the switch for all.
    expect(showsMultiItalicToggle(registry, [text("Inter", 700), slanted])).toBe(false);
  });
});

describe("changing weight or slant moves a shape to the face that has it", () => {
  const { withWeight, withItalic } = CustomFontRegistry;
  // A stored face name and a stored family name behave differently when no face fits exactly.
  // "Inter Bold" set to 300 keeps its name and just takes the number, whereas "Poster" falls back
  // to its closest face and takes over that face's weight and slant, so the italic asked for
  // becomes false. SemiBold and Bold Italic both stand for 700, so the current typographic weight
  // of 600 decides for SemiBold Italic.
  test.each([
    [
      "the exact face",
      withWeight(registry, text("Inter Regular", 400), 700),
      ["Inter Bold", 700, false],
    ],
    ["by family name", withWeight(registry, text("Inter", 400), 700), ["Inter Bold", 700, false]],
    [
      "a semibold face stays semibold",
      withItalic(registry, text("Inter SemiBold", 700), true),
      ["Inter SemiBold Italic", 700, true],
    ],
    [
      "without such a face the shape keeps its own",
      withWeight(registry, text("Inter Bold", 700), 300),
      ["Inter Bold", 300, undefined],
    ],
    [
      "a family name always lands on a face",
      withItalic(registry, text("Poster"), true),
      ["Poster Black", 700, false],
    ],
  ])("%s", (_, shape, expected) => {
    expect([shape.fontName, shape.fontWeight, shape.italic]).toEqual(expected);
  });
});

test("an imported file selects its regular face, or the one closest to it", () => {
  const preferred = (...styles: string[]) =>
    CustomFontRegistry.preferredSelection(family("F", ...styles))?.fontName;
  expect(preferred("Thin", "Light", "Regular", "Bold")).toBe("F Regular");
  // Slant counts for more than weight here: Medium Italic is nearer to 400, yet an upright bold
  // face is chosen.
  expect(preferred("Medium Italic", "Bold", "9pt Bold")).toBe("F Bold");
  expect(preferred("Bold Italic")).toBe("F Bold Italic");
  expect(preferred()).toBeUndefined();
});
