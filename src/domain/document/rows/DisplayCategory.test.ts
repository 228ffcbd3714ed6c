/*
 * Checks how screenshot sizes are parsed, named, listed and turned. The tables pair a size with
 * its expected result, and the later tests look at whole categories and at single labels.
 */
import { expect, test } from "vitest";
import {
  DISPLAY_CATEGORIES,
  DisplayCategory,
  presetLabel,
  suggestedDeviceCategory,
} from "./DisplayCategory.ts";
import { parseSizeString, ScreenshotSize } from "./ScreenshotSize.ts";

// Only a small x without spaces between exactly two numbers is accepted; fractions and a minus
// sign pass.
test.each([
  ["1206x2622", { width: 1206, height: 2622 }],
  ["10.5x20", { width: 10.5, height: 20 }],
  ["-5x10", { width: -5, height: 10 }],
  ["1206X2622", undefined],
  ["1206 x 2622", undefined],
  ["1x2x3", undefined],
  ["x10", undefined],
])("%s reads as %o", (text, size) => {
  expect(parseSizeString(text)).toEqual(size);
});

// The name and the suggested device can disagree: 2560 by 1600 is named as a Mac size but suggests
// an Android tablet. A size without a name shows its numbers, and may still suggest a device, as
// 1800 by 2880 does.
test.each([
  [2688, 1242, 'iPhone 6.5" Display Landscape', "iphone"],
  [1242, 2688, 'iPhone 6.5" Display Portrait', "iphone"],
  [2560, 1600, "Mac Desktop Landscape", "androidTablet"],
  [1600, 2560, 'Android 10" Tablet Portrait', "androidTablet"],
  [1800, 2880, "1800×2880", "macbook"],
  [422, 514, "Apple Watch Portrait", undefined],
  [1500, 1500, "1500×1500", undefined],
])("%d by %d is named %s and suggests %s", (width, height, label, device) => {
  expect(presetLabel(width, height)).toBe(label);
  expect(suggestedDeviceCategory(`${width}x${height}`)).toBe(device);
});

test("sizes that can be turned are listed once upright", () => {
  const sizes = (name: string) =>
    DisplayCategory.canonicalSizes(DISPLAY_CATEGORIES.find((category) => category.name === name)!);
  // The order counts too, and it is not by size: 1488x2266 comes first and 1640x2360 last.
  expect(sizes('iPad 11" Display').map(ScreenshotSize.tag)).toEqual([
    "1488x2266",
    "1668x2420",
    "1668x2388",
    "1640x2360",
  ]);
  expect(sizes("Mac Desktop")).toHaveLength(4);
  expect(DISPLAY_CATEGORIES).toHaveLength(15);
});

test("labels cut fractions and name the devices", () => {
  const size = { width: 10.7, height: 20, subtitle: "Tiny" };
  // The fraction is cut, not rounded: 10.7 becomes 10.
  expect(ScreenshotSize.compactLabel(size)).toBe("10×20 — Tiny");
  // The size is already upright, so the same object comes back; asking for landscape swaps the
  // sides and keeps the subtitle.
  expect(ScreenshotSize.oriented(size, false)).toBe(size);
  expect(ScreenshotSize.oriented(size, true)).toEqual({
    width: 20,
    height: 10.7,
    subtitle: "Tiny",
  });
});
