import { describe, expect, test } from "vitest";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import type { BackgroundImageConfig as ImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { GradientConfig } from "#domain/document/fills/GradientConfig.ts";
import type { GradientConfig as Gradient } from "#domain/document/fills/GradientConfig.ts";
import { makeRow } from "#test/documents.ts";
import { inkBounds, pictureOf, pixelAt, surface } from "#test/drawing/pixels.ts";
import { loaded } from "#test/drawing/resources.ts";
import { paintBackground } from "./paintBackground.ts";
import { paintImage } from "./paintImage.ts";

const WHITE = [255, 255, 255, 255];
const RED = [255, 0, 0, 255];
const BLUE = [0, 0, 255, 255];

describe("gradients", () => {
  const blackToWhite = GradientConfig.make();
  const stops = [
    { id: "a", colorData: CodableColor.black, location: 0 },
    { id: "b", colorData: CodableColor.white, location: 1 },
  ];

  test.each<[Partial<Gradient>, { dark: [number, number]; light: [number, number] }]>([
    [{ angle: 0 }, { dark: [50, 48], light: [50, 1] }],
    [{ angle: 90 }, { dark: [1, 25], light: [98, 25] }],
    [{ angle: 45 }, { dark: [10, 46], light: [90, 3] }],
    [
      { gradientType: "radial", centerX: 0.25 },
      { dark: [25, 25], light: [98, 2] },
    ],
    [
      { gradientType: "angular", angle: 90 },
      { dark: [90, 26], light: [90, 23] },
    ],
  ])("%j run from their first stop to their last", (fields, { dark, light }) => {
    const context = surface(100, 50);
    const fill = makeRow({
      backgroundStyle: "gradient",
      gradientConfig: { ...blackToWhite, stops, ...fields },
    });
    paintBackground(context, fill, { width: 100, height: 50 }, loaded());
    expect(pixelAt(context, ...dark)[0]).toBeLessThan(30);
    expect(pixelAt(context, ...light)[0]).toBeGreaterThan(225);
  });
});

describe("pictures", () => {
  const size = { width: 100, height: 100 };
  const images = {
    "wide.png": pictureOf(40, 20, "#f00", "#00f"),
    "de.png": pictureOf(9, 9, "#0f0"),
  };
  const config = (fields: Partial<ImageConfig> = {}): ImageConfig => ({
    ...BackgroundImageConfig.make(),
    fileName: "wide.png",
    ...fields,
  });
  const painted = (fields: Partial<ImageConfig>, localeCode?: string) => {
    const context = surface(100, 100);
    const fill = makeRow({ backgroundStyle: "image", backgroundImageConfig: config(fields) });
    paintBackground(context, fill, size, loaded({ images }), localeCode);
    return context;
  };

  test("lie over the background colour in their fill mode", () => {
    const fitted = painted({ fillMode: "fit" });
    expect(pixelAt(fitted, 20, 10)).toEqual(WHITE);
    expect(pixelAt(fitted, 20, 50)).toEqual(RED);
    expect(pixelAt(fitted, 80, 50)).toEqual(BLUE);
    expect(pixelAt(painted({ fillMode: "fill" }), 20, 10)).toEqual(RED);
    const faint = pixelAt(painted({ fillMode: "stretch", opacity: 0.5 }), 20, 10);
    expect(faint[1]! / 255).toBeCloseTo(0.5, 1);
    expect(pixelAt(painted({ fileName: "missing.png" }), 50, 50)).toEqual(WHITE);
  });

  test("may differ by language", () => {
    const localeImages = { de: { fileName: "de.png" } };
    expect(pixelAt(painted({ localeImages }, "de"), 50, 50)).toEqual([0, 255, 0, 255]);
    expect(pixelAt(painted({ localeImages }, "fr"), 20, 50)).toEqual(RED);
    expect(pixelAt(painted({ localeImages }), 20, 50)).toEqual(RED);
  });

  test("tile at their natural size from the offset corner, wrapped round", () => {
    const context = surface(100, 100);
    const tiles = config({ fillMode: "tile", tileScaleX: 0.5, tileSpacingX: 1, tileOffsetX: 0.25 });
    paintImage(context, images["wide.png"], tiles, size);
    // Tiles of 20 × 20 with gaps of 20 beside them; the first begins at 10.
    const row = Array.from({ length: 10 }, (_, i) => pixelAt(context, 5 + 10 * i, 90));
    const gap = [0, 0, 0, 0];
    expect(row).toEqual([gap, RED, BLUE, gap, gap, RED, BLUE, gap, gap, RED]);
  });

  test.each([
    [30, 90],
    [90, 30],
  ])("tile a box of %d by %d to its edges", (width, height) => {
    const context = surface(100, 100);
    const dot = pictureOf(10, 10, "#f00");
    paintImage(context, dot, config({ fillMode: "tile" }), { width, height });
    expect(inkBounds(context)).toEqual({ left: 0, top: 0, right: width, bottom: height });
  });

  test("cover the box also when they are tiny", () => {
    const context = surface(300, 200);
    const tiles = config({ fillMode: "tile", tileSpacingX: 1, tileOffsetX: 0.25 });
    paintImage(context, pictureOf(2, 1, "#f00", "#00f"), tiles, { width: 300, height: 200 });
    const gap = [0, 0, 0, 0];
    for (const [x, y] of [
      [0, 0],
      [148, 100],
      [296, 199],
    ] as const) {
      const row = [0, 1, 2, 3].map((i) => pixelAt(context, x + i, y));
      expect(row).toEqual([gap, RED, BLUE, gap]);
    }
  });

  test("cover the box also when they are smaller than a pixel", () => {
    const context = surface(300, 200);
    const tiles = config({ fillMode: "tile", tileScaleX: 0.1, tileScaleY: 0.1 });
    paintImage(context, pictureOf(1, 1, "#f00"), tiles, { width: 300, height: 200 });
    expect(inkBounds(context)).toEqual({ left: 0, top: 0, right: 300, bottom: 200 });
  });

  test("spend no tiles outside of what the surface shows", () => {
    const context = surface(100, 100);
    context.translate(-5000, -5000);
    const dot = pictureOf(1, 1, "#f00");
    paintImage(context, dot, config({ fillMode: "tile" }), { width: 9999, height: 9999 });
    expect(inkBounds(context)).toEqual({ left: 0, top: 0, right: 100, bottom: 100 });
  });
});
