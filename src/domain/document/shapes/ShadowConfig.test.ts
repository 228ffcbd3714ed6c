import { expect, test } from "vitest";
import { CodableColor } from "../fills/CodableColor.ts";
import { SHADOW_PRESETS, ShadowConfig } from "./ShadowConfig.ts";

test("an untouched shadow is off and has the medium values", () => {
  expect(ShadowConfig.isActive(undefined)).toBe(false);
  expect(ShadowConfig.isActive({})).toBe(false);
  expect(ShadowConfig.matchingPreset({})).toBe("medium");
  expect(ShadowConfig.isEmpty({ enabled: false })).toBe(false);
});

test.each(SHADOW_PRESETS)("the preset $name is recognised from its values", ({ name }) => {
  const red = CodableColor.make(1, 0, 0);
  const shadow = ShadowConfig.withPreset({ colorData: red, offsetX: 9 }, name);
  expect(shadow).toMatchObject({ enabled: true, colorData: red, offsetX: 0 });
  expect(ShadowConfig.matchingPreset(shadow)).toBe(name);
  expect(ShadowConfig.withPreset({}, name).colorData).toEqual(CodableColor.black);
});

test("presets match within a thousandth, with the radius in its range", () => {
  expect(ShadowConfig.matchingPreset({ radius: 40.0005 })).toBe("medium");
  expect(ShadowConfig.matchingPreset({ radius: 40.002 })).toBeUndefined();
  expect(ShadowConfig.resolvedRadius({ radius: 500 })).toBe(150);
  expect(ShadowConfig.resolvedOffsetY({ offsetY: 250 })).toBe(250);
});
