/*
 * Checks that showcase settings survive being stored as JSON text and read back, and what happens
 * to text that is incomplete or malformed. It also pins the stored key order and the lookup of
 * offered proportions and sizes by value.
 */
import { expect, test } from "vitest";
import { BackgroundImageConfig } from "../document/fills/BackgroundImageConfig.ts";
import { ShowcaseAspectPreset } from "./ShowcaseAspectPreset.ts";
import { ShowcaseExportConfig } from "./ShowcaseExportConfig.ts";
import { ShowcaseOutputSize } from "./ShowcaseOutputSize.ts";

const { decode, encode, make } = ShowcaseExportConfig;

test("settings come back as they were stored, without top-level keys of other builds", () => {
  const image = { fileName: ShowcaseExportConfig.TRANSIENT_BACKGROUND_KEY };
  const backgroundImageConfig = BackgroundImageConfig.withSource(
    BackgroundImageConfig.make(),
    image,
  );
  const text = encode({ ...make(), backgroundImageConfig, aspectRatio: 0.5 });
  // Only the first brace is replaced, so the foreign key lands at the top level, where decoding
  // must drop it.
  expect(encode(decode(text.replace("{", '{"Newer":1,'))!)).toBe(text);
});

test("the defaults are written in full, in order", () => {
  const text = encode(make());
  expect(Object.keys(JSON.parse(text))).toEqual([
    "aspectRatio",
    "backgroundImageConfig",
    "backgroundStyle",
    "bgColor",
    "cornerRadiusPercent",
    "gradientConfig",
    "maxOutputDimension",
    "paddingPercent",
    "spacingPercent",
  ]);
  expect(JSON.parse(text)).toMatchObject({ bgColor: "#E0E0E0", backgroundImageConfig: {} });
});

test("absent settings take their defaults, and one bad setting discards them all", () => {
  // The gradient only has to be present; its content isn't compared.
  const defaults = { ...make(), gradientConfig: expect.anything() };
  expect(decode('{"spacingPercent":null}')).toEqual(defaults);
  // An unknown style, a number given as text, a list, cut-off JSON and empty text each give
  // undefined instead of partial settings.
  for (const text of ['{"backgroundStyle":"stripes"}', '{"paddingPercent":"8"}', "[]", "{", ""]) {
    expect(decode(text)).toBeUndefined();
  }
});

test("offered sizes and proportions are recognised nearby", () => {
  expect(ShowcaseAspectPreset.matching(0.805)?.id).toBe("portrait");
  // 0.805 is 0.005 from 4:5 and matches; 0.78 is 0.02 away, beyond the tolerance of 0.01.
  expect(ShowcaseAspectPreset.matching(0.78)).toBeUndefined();
  expect(ShowcaseOutputSize.matching(0)?.id).toBe("original");
});
