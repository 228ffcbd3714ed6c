/*
 * Pins the sheet geometry to worked pixel values, from the gaps and margins to the grid and the
 * size of the written picture. Sizes are rounded at each stage, so the expected numbers depend on
 * the order of the roundings.
 */
import { expect, test } from "vitest";
import { makeRow } from "#test/documents.ts";
import { ShowcaseExportConfig } from "./ShowcaseExportConfig.ts";
import { ShowcaseLayout } from "./ShowcaseLayout.ts";

function layout(
  templateCount: number,
  templateWidth: number,
  templateHeight: number,
  settings: Partial<ShowcaseExportConfig> = {},
): ShowcaseLayout {
  const row = makeRow({ templateCount, templateWidth, templateHeight });
  return ShowcaseLayout.make(row, { ...ShowcaseExportConfig.make(), ...settings });
}

test("one line of screenshots is centred on a sheet of the chosen proportions", () => {
  // The content is 5 * 1242 + 4 * 37 = 6358 wide; margins of 99 make 6556, and 6556 / 1.91 gives
  // the height 3432.
  expect(layout(5, 1242, 2688)).toEqual({
    totalWidth: 6556,
    totalHeight: 3432,
    columns: 5,
    horizontalPadding: 99,
    verticalPadding: 372,
    spacing: 37,
    cornerRadius: 67,
    shadowRadius: 54,
    shadowY: 22,
  });
});

test("a sheet without margins has room for the shadows", () => {
  const sheet = layout(1, 1242, 2688, { paddingPercent: 0, aspectRatio: 1 });
  expect(sheet).toMatchObject({ totalHeight: 2688 + 54 + 22, verticalPadding: 38 });
});

test("eight screenshots lie in two lines, seven in one", () => {
  expect(layout(8, 1242, 2688)).toMatchObject({
    columns: 4,
    totalWidth: 10751,
    totalHeight: 5629,
    horizontalPadding: 2836,
    verticalPadding: 108,
  });
  expect(layout(7, 1242, 2688).columns).toBe(7);
  expect([6, 8, 9, 10].map(ShowcaseLayout.gridRows)).toEqual([1, 2, 1, 2]);
});

test("sheets are scaled down to the chosen size, never up", () => {
  const sheet = layout(3, 1290, 2796);
  // The scale 1600 / 5768 turns the height 3020 into 837.7, rounded to 838.
  expect(ShowcaseLayout.outputSize(sheet, 1600)).toEqual({ width: 1600, height: 838 });
  for (const longestSide of [0, 8000]) {
    expect(ShowcaseLayout.outputSize(sheet, longestSide)).toEqual({ width: 5768, height: 3020 });
  }
});
