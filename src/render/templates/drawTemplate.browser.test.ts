/*
 * Draws whole screenshots into real canvases and checks their pixels. Most tests build a row with
 * `rowOf`, draw it through `drawn` and read single pixels or columns. The seam tests compare two
 * neighbours with one screenshot twice as wide, which has no border to get wrong. The last ones go
 * through `renderContext` with `drawFullSize` or `renderTemplate` instead, to cover repeated
 * renders, rounding and missing pictures.
 */
import { describe, expect, test, vi } from "vitest";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { GradientConfig } from "#domain/document/fills/GradientConfig.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { DrawingContext } from "#render/DrawingContext.ts";
import { makeRow, makeShape } from "#test/documents.ts";
import { pictureOf, pixelAt, surface } from "#test/drawing/pixels.ts";
import { loaded } from "#test/drawing/resources.ts";
import { drawTemplate } from "./drawTemplate.ts";
import { drawFullSize, renderContext, renderTemplate } from "./renderTemplate.ts";

const RED = CodableColor.make(1, 0, 0);
const SIDE = 200;

/**
 * The colours stand side by side in equal columns, so the place of each border can be worked out
 * from the width. The artwork is half transparent, which leaves a tint an edge to respect.
 */
const resources = loaded({
  images: {
    "photo.png": pictureOf(90, 60, "#f00", "#0f0", "#00f"),
    "halves.png": pictureOf(80, 40, "#f00", "#00f"),
  },
  svgs: { art: pictureOf(30, 30, "#444", "#0000") },
});

/**
 * Two screenshots of 200 by 200 lie next to each other, so their common border is at x = 200 in
 * the row. The given fields come last and may override these.
 */
function rowOf(fields: Partial<ScreenshotRow>): ScreenshotRow {
  return makeRow({ templateCount: 2, templateWidth: SIDE, templateHeight: SIDE, ...fields });
}

/** The screenshot as files show it. */
function drawn(row: ScreenshotRow, index: number, scale = 1): DrawingContext {
  const context = surface(row.templateWidth * scale, row.templateHeight * scale);
  drawTemplate(context, { row, index, localeCode: "en" }, resources, scale, true);
  return context;
}

/** How far the step over the border differs from the one in a single wide screenshot. */
function seam(row: ScreenshotRow): number {
  // One screenshot of 400 shows the same stretch of the row as the two of 200.
  const whole = { ...row, templates: row.templates.slice(0, 1), templateWidth: 2 * SIDE };
  const columns = (context: DrawingContext, x: number) => context.getImageData(x, 0, 1, SIDE).data;
  // These are the last column of the first screenshot and the first column of the second, which
  // match columns 199 and 200 of the wide one.
  const [left, right] = [columns(drawn(row, 0), SIDE - 1), columns(drawn(row, 1), 0)];
  const [wholeLeft, wholeRight] = [SIDE - 1, SIDE].map((x) => columns(drawn(whole, 0), x));
  // Steps are compared, not values, because a gradient rightly changes from one column to the
  // next. A step from 120 to 110 where the wide picture goes from 121 to 112 counts as |10 - 9| =
  // 1. The worst channel of all 200 lines decides.
  return Math.max(
    ...Array.from(left, (value, i) =>
      Math.abs(value - right[i]! - (wholeLeft![i]! - wholeRight![i]!)),
    ),
  );
}

describe("neighbouring screenshots join without a seam", () => {
  const shadow = { enabled: true, radius: 15, offsetX: 0, offsetY: 20, opacity: 1 };
  // By default the shape runs from 120 to 280 and so crosses the border at 200. Cases that end
  // before it, such as the one from 0 to 190, get over it by their shadow alone.
  const across = (fields: Partial<CanvasShapeModel>) =>
    makeShape({ x: 120, y: 40, width: 160, height: 100, colorData: RED, shadow, ...fields });
  const picture = { ...BackgroundImageConfig.make(), fileName: "halves.png" };
  const span = { spanBackgroundAcrossRow: true };

  test.each<[string, Partial<ScreenshotRow>]>([
    ["a shadowed shape", { shapes: [across({})] }],
    [
      "the wide shadow of a plain rectangle",
      { shapes: [across({ x: 0, width: 190, shadow: { ...shadow, radius: 90 } })] },
    ],
    [
      "a shadow that reaches far over",
      { shapes: [across({ x: 20, width: 100, shadow: { ...shadow, radius: 45 } })] },
    ],
    [
      "the soft edge of a laptop that only touches it",
      {
        shapes: [
          makeShape({
            type: "device",
            deviceCategory: "macbook",
            x: -200,
            y: -50,
            width: 400,
            height: 262,
          }),
        ],
      },
    ],
    ["a turned shadowed rectangle", { shapes: [across({ rotation: 20 })] }],
    [
      "a turned shadowed picture",
      { shapes: [across({ type: "image", imageFileName: "photo.png", rotation: 20 })] },
    ],
    [
      "a turned translucent oval",
      { shapes: [across({ type: "circle", rotation: 20, opacity: 0.6 })] },
    ],
    [
      "a turned translucent star",
      { shapes: [across({ type: "star", rotation: 20, opacity: 0.6 })] },
    ],
    [
      "an outlined text",
      {
        shapes: [across({ type: "text", text: "Across", outlineColorData: RED, outlineWidth: 4 })],
      },
    ],
    ["tinted artwork", { shapes: [across({ type: "svg", svgContent: "art", svgUseColor: true })] }],
    ["a device", { shapes: [across({ type: "device", deviceCategory: "macbook" })] }],
    [
      "a gradient",
      {
        ...span,
        backgroundStyle: "gradient",
        gradientConfig: { ...GradientConfig.make(), angle: 70 },
      },
    ],
    [
      "a blurred picture",
      { ...span, backgroundStyle: "image", backgroundImageConfig: picture, backgroundBlur: 12 },
    ],
    [
      "a picture that is hardly to be recognised",
      { ...span, backgroundStyle: "image", backgroundImageConfig: picture, backgroundBlur: 70 },
    ],
    [
      "tiles",
      {
        ...span,
        backgroundStyle: "image",
        backgroundImageConfig: { ...picture, fillMode: "tile", tileScaleX: 0.7, tileSpacingX: 0.1 },
      },
    ],
  ])("%s", (_, fields) => {
    // The limit of 3 levels out of 255 leaves room for rounding and smoothing, which may differ a
    // little between separate canvases.
    expect(seam(rowOf(fields))).toBeLessThanOrEqual(3);
  });
});

test("a shape that clips to its screenshot is cut there", () => {
  // The shape spans 150 to 290. Uncut, it would colour pixel 190 of the first screenshot, which
  // has to stay white; pixel 50 of the second is 250 in the row and has to be red.
  const shape = makeShape({ x: 150, width: 140, colorData: RED, clipToTemplate: true });
  const row = rowOf({ shapes: [shape] });
  expect(pixelAt(drawn(row, 0), 190, 50)).toEqual([255, 255, 255, 255]);
  expect(pixelAt(drawn(row, 1), 50, 50)).toEqual([255, 0, 0, 255]);
});

test("a blurred background keeps its edges opaque and its blur in model units", () => {
  const config = {
    ...BackgroundImageConfig.make(),
    fileName: "photo.png",
    fillMode: "stretch",
  } as const;
  const row = rowOf({
    backgroundStyle: "image",
    backgroundImageConfig: config,
    backgroundBlur: 10,
  });
  // At half scale the same blur must cover half as many pixels, so pixel x of the full drawing is
  // compared with x / 2 of the small one.
  const [full, half] = [drawn(row, 0), drawn(row, 0, 0.5)];
  // Taken from the topmost line, where a blur that mixed in the emptiness outside the picture
  // would lower the alpha.
  expect(pixelAt(full, 30, 0)).toEqual([255, 0, 0, 255]);
  // The border of red and green lies at 66.7.
  for (const x of [56, 66, 76]) {
    const [red = 0] = pixelAt(full, x, 100);
    expect(Math.abs(red - pixelAt(half, x / 2, 50)[0]!)).toBeLessThan(12);
    // Red that is neither full nor gone at 56 and 76 proves that the blur reaches about 10 units
    // to both sides of the border.
    expect(red).toBeGreaterThan(20);
    expect(red).toBeLessThan(235);
  }
});

test.each([12, 33])("a background blurred by %d is as soft at its edges, and solid", (blur) => {
  const config = { ...BackgroundImageConfig.make(), fileName: "halves.png" };
  // The background is 400 by 200 across the row and the picture 80 by 40, the same proportions, so
  // its middle falls on x = 200.
  const row = rowOf({
    spanBackgroundAcrossRow: true,
    backgroundStyle: "image",
    backgroundImageConfig: config,
    backgroundBlur: blur,
  });
  // The second scale gives a side of 146 pixels and a blur that is no whole number of them.
  for (const scale of [1, 0.73]) {
    const context = drawn(row, 0, scale);
    const [right, bottom] = [Math.floor(SIDE * scale) - 1, Math.floor(SIDE * scale) - 1];
    const inside = pixelAt(context, right, Math.floor(bottom / 2));
    // The border of red and blue lies at the border of the screenshots.
    expect(inside[0]).toBeGreaterThan(90);
    expect(inside[0]).toBeLessThan(165);
    for (const y of [0, bottom]) {
      // The corners of the last column must match its middle in all four channels, alpha included:
      // the upper and lower edges may neither fade nor shift in colour.
      pixelAt(context, right, y).forEach((value, channel) => {
        expect(Math.abs(value - inside[channel]!)).toBeLessThanOrEqual(2);
      });
    }
    expect(pixelAt(context, 0, 0)).toEqual([255, 0, 0, 255]);
  }
});

test("a file has the same pixels whatever was drawn before it", () => {
  const phone = makeShape({
    type: "device",
    deviceCategory: "pixel9",
    x: 30,
    y: 70,
    width: 80,
    height: 170,
    rotation: 356,
    shadow: { enabled: true, radius: 6 },
  });
  const pixelsOf = (shape: CanvasShapeModel) => {
    // Each call gets a context of its own from the same place, so a difference could only come
    // from something kept between renders.
    const context = renderContext("file");
    drawFullSize(
      context,
      { row: rowOf({ shapes: [shape] }), index: 0, localeCode: "en" },
      resources,
    );
    return context.getImageData(0, 0, SIDE, SIDE).data;
  };
  const first = pixelsOf(phone);
  // The result is dropped; the call is there to put a phone of another size between the two equal
  // renders.
  pixelsOf({ ...phone, width: 100, height: 200 });
  expect(pixelsOf(phone)).toEqual(first);
});

test("texts are set in the letter forms of their language", () => {
  const languages = new Set<string>();
  // The real method is taken before the spy replaces it, so that the spy can still pass the call
  // on.
  const { fillText } = OffscreenCanvasRenderingContext2D.prototype;
  // A plain function is needed here, as an arrow function would not receive the context as `this`.
  vi.spyOn(OffscreenCanvasRenderingContext2D.prototype, "fillText").mockImplementation(function (
    this: OffscreenCanvasRenderingContext2D,
    ...text
  ) {
    languages.add(this.lang);
    fillText.apply(this, text);
  });
  // The text is drawn through a surface of its own.
  const shape = makeShape({ type: "text", text: "\u76f4", opacity: 0.5 });
  const row = rowOf({ shapes: [shape] });
  drawTemplate(surface(SIDE, SIDE), { row, index: 0, localeCode: "zh-Hant" }, resources, 1);
  // The exact list fails on a wrong language and also if no text was drawn on an offscreen context
  // at all.
  expect([...languages]).toEqual(["zh-Hant"]);
});

test("a full-size render is opaque, rounded to whole pixels, and names what is missing", async () => {
  const shapes = ["photo.png", "lost.png", "lost.png"].map((imageFileName) =>
    makeShape({ type: "image", imageFileName, height: 60 }),
  );
  // The odd sizes test rounding in both directions: 60.4 becomes 60 and 80.6 becomes 81.
  const row = rowOf({
    templateWidth: 60.4,
    templateHeight: 80.6,
    backgroundColor: CodableColor.make(0, 0, 0, 0.5),
    shapes,
  });
  const context = renderContext("file");
  const input = { row, index: 0, localeCode: "en" };
  // Two shapes ask for the lost picture, yet its name is reported once. The render still finishes
  // with what it has.
  expect(await renderTemplate(context, input, resources)).toEqual(["lost.png"]);
  expect([context.canvas.width, context.canvas.height]).toEqual([60, 81]);
  // The shapes with the lost picture come later in the row, but the green of the photo's middle
  // column still shows, so they paint nothing over it.
  expect(pixelAt(context, 50, 50)).toEqual([0, 255, 0, 255]);
  const [grey = 0, , , alpha] = pixelAt(context, 50, 70);
  expect(alpha).toBe(255);
  // Below the pictures lies the background, black at half opacity. Over white that makes a grey
  // near 127, while the alpha must be full.
  expect(grey / 255).toBeCloseTo(0.5, 1);
});
