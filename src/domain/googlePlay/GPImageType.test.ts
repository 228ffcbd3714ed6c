import { expect, test } from "vitest";
import { GPImageType } from "./GPImageType.ts";

test.each([
  [1080, 1920, true, "phoneScreenshots"],
  [1080, 2400, false, "phoneScreenshots"],
  [2000, 1000, true, "phoneScreenshots"],
  [1500, 1000, true, "phoneScreenshots"],
  [319, 600, false, "phoneScreenshots"],
  [319.6, 640, true, "phoneScreenshots"],
  [3841, 2000, false, "phoneScreenshots"],
  [1536, 2048, true, "tenInchScreenshots"],
  [2048, 1536, true, "tenInchScreenshots"],
  [1200, 1600, true, "sevenInchScreenshots"],
  [1200, 1920, true, "sevenInchScreenshots"],
  [2560, 1600, true, "tenInchScreenshots"],
  [0, 100, false, "phoneScreenshots"],
])("%d x %d: accepted %s, offered as %s", (width, height, accepted, type) => {
  expect(GPImageType.accepts(width, height)).toBe(accepted);
  expect(GPImageType.detect(width, height)).toBe(type);
});
