/*
 * Draws showcase sheets and a preview tile in a real browser and checks sizes and single pixels.
 * One row of five small screenshots serves the tests, with a red square across the border of the
 * second and third. Most go through `sheet`, which renders, decodes the picture and hands back its
 * size and a way to read a pixel's colour.
 */
import { expect, test } from "vitest";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { ShowcaseExportConfig } from "#domain/export/ShowcaseExportConfig.ts";
import { ShowcaseLayout } from "#domain/export/ShowcaseLayout.ts";
import { makeRow, makeShape } from "#test/documents.ts";
import { decoded, pictureOf } from "#test/drawing/pixels.ts";
import { loaded } from "#test/drawing/resources.ts";
import { renderPreviewTile, renderShowcase, showcaseResources } from "./renderShowcase.ts";

const red = CodableColor.make(1, 0, 0);
const row = makeRow({
  templateCount: 5,
  templateWidth: 100,
  templateHeight: 200,
  // Reaches from the second screenshot, which is left out, into the third.
  shapes: [makeShape({ x: 150, y: 50, width: 100, height: 100, colorData: red })],
});
const [first, , third, , fifth] = row.templates.map(({ id }) => id);
const shown = new Set([first!, third!, fifth!]);
/**
 * With 0 the sheet keeps the layout's own size, so layout coordinates can be used as pixel
 * coordinates.
 */
const config: ShowcaseExportConfig = { ...ShowcaseExportConfig.make(), maxOutputDimension: 0 };
/**
 * Three screenshots are shown, all of one size, so the first three give the same layout as the
 * first, third and fifth.
 */
const layout = ShowcaseLayout.make({ ...row, templates: row.templates.slice(0, 3) }, config);

async function sheet(settings: ShowcaseExportConfig, resources = loaded()) {
  const { image } = await renderShowcase(row, shown, "en", settings, resources);
  const { data, width, height } = await decoded(image);
  return {
    size: [width, height],
    at: (x: number, y: number) =>
      Array.from(data.subarray(4 * (y * width + x), 4 * (y * width + x) + 3)),
  };
}

test("screenshots that are left out still reach into their neighbours", async () => {
  const { size, at } = await sheet(config);
  expect(size).toEqual([layout.totalWidth, layout.totalHeight]);
  const secondTile = layout.horizontalPadding + 100 + layout.spacing;
  const middle = layout.verticalPadding + 100;
  // The square spans 150 to 250 in the row and the third screenshot starts at 200, so its first 50
  // columns are red: 25 lies inside, 75 beyond.
  expect(at(secondTile + 25, middle)).toEqual([255, 0, 0]);
  expect(at(secondTile + 75, middle)).toEqual([255, 255, 255]);
  expect(at(2, 2)).toEqual([224, 224, 224]);
});

test("a sheet that is scaled down has no dark line along its edges or around its screenshots", async () => {
  const { image } = await renderShowcase(
    row,
    shown,
    "en",
    { ...config, maxOutputDimension: 301 },
    loaded(),
  );
  const { data } = await decoded(image);
  // Shadows take a quarter of the light; the red of everything else is bright.
  const reds = data.filter((_, index) => index % 4 === 0);
  // A shadow leaves about 0.75 of 224, which is 168; the limit of about 157 has room for rounding,
  // but not for edges blended with black.
  expect(Math.min(...reds)).toBeGreaterThan(0.7 * 224);
});

test("a picked background picture belongs to the sheet alone; without it the colour shows", async () => {
  // The name has to be the one `showcaseResources` answers itself; any other would be looked up in
  // the project.
  const picture = { ...config.backgroundImageConfig, fileName: "__showcase_bg__" };
  const settings = { ...config, backgroundStyle: "image", backgroundImageConfig: picture } as const;
  const resources = showcaseResources(loaded(), pictureOf(20, 10, "#0000ff"));
  expect((await sheet(settings, resources)).at(2, 2)).toEqual([0, 0, 255]);
  expect((await sheet(settings)).at(2, 2)).toEqual([224, 224, 224]);
});

test("a sheet beyond what can be drawn says what to do", async () => {
  // Five such screenshots have about 28 million pixels, a tenth of the limit of 2 ** 28; the
  // narrow aspect ratio brings the rest.
  const tablets = { ...row, templateWidth: 2064, templateHeight: 2752 };
  const all = new Set(row.templates.map(({ id }) => id));
  const narrow = { ...config, aspectRatio: 0.4 };
  await expect(renderShowcase(tablets, all, "en", narrow, loaded())).rejects.toThrow(
    "Choose a smaller output size",
  );
});

test("a preview tile never gets smaller than a twentieth", async () => {
  const tile = await renderPreviewTile({ row, index: 0, localeCode: "en" }, loaded(), 0.001);
  // A twentieth of 100 by 200; the wanted 0.001 would have come to a single pixel.
  expect([tile.width, tile.height]).toEqual([5, 10]);
});
