/*
 * Checks that putting a fill onto a shape or a background and reading it back gives the same fill,
 * while the settings of the other styles survive. The last test covers the exception: for a
 * picture fill, the owner's pictures win over those that the fill brings.
 */
import { expect, test } from "vitest";
import { makeRow, makeShape } from "#test/documents.ts";
import { BackgroundImageConfig } from "./BackgroundImageConfig.ts";
import { CodableColor } from "./CodableColor.ts";
import { Fill } from "./Fill.ts";
import { GradientConfig } from "./GradientConfig.ts";

const RED = CodableColor.make(1, 0, 0);
const GRADIENT = { ...GradientConfig.make(), angle: 10 };

test("a shape shows its last fill, and keeps the settings of the other styles", () => {
  const blended = Fill.ontoShape(makeShape(), { style: "gradient", gradient: GRADIENT });
  expect(Fill.ofShape(blended)).toEqual({ style: "gradient", gradient: GRADIENT });
  const red = Fill.ontoShape(blended, { style: "color", color: RED });
  expect(Fill.ofShape(red)).toEqual({ style: "color", color: RED });
  // The shape did not name "color" before, so the colour is stored with no style at all, and the
  // gradient stays for a later switch back.
  expect(red).toMatchObject({ fillStyle: undefined, fillGradientConfig: GRADIENT });
});

test("so does a background", () => {
  const blended = Fill.ontoBackground(makeRow(), { style: "gradient", gradient: GRADIENT });
  expect(Fill.ofBackground(blended)).toEqual({ style: "gradient", gradient: GRADIENT });
  const red = Fill.ontoBackground(blended, { style: "color", color: RED });
  expect(Fill.ofBackground(red)).toEqual({ style: "color", color: RED });
  // The very same object is expected, since a colour fill has no reason to copy the gradient.
  expect(red.gradientConfig).toBe(GRADIENT);
});

test("settings from before a picture was picked leave every language its picture", () => {
  const before = BackgroundImageConfig.make();
  const base = BackgroundImageConfig.withSource(before, { fileName: "en.png" });
  const picked = BackgroundImageConfig.withSource(base, { fileName: "de.png" }, "de");
  // Built on the config from before either picture was set, as a slider's last step might be: it
  // brings a new opacity but no pictures.
  const late: Fill = { style: "image", image: { ...before, opacity: 0.2 }, color: RED };

  const row = makeRow({ backgroundStyle: "image", backgroundImageConfig: picked });
  const star = makeShape({ type: "star", fillStyle: "image", fillImageConfig: picked });
  // The opacity comes from the late fill, and both the base picture and the German one from the
  // owner. Taking `late.image` whole would erase them.
  const expected = { ...late, image: { ...picked, opacity: 0.2 } };
  expect(Fill.ofBackground(Fill.ontoBackground(row, late))).toEqual(expected);
  expect(Fill.ofShape(Fill.ontoShape(star, late))).toEqual(expected);
});
