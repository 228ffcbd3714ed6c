import { describe, expect, test } from "vitest";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { DrawingContext } from "#render/DrawingContext.ts";
import { makeShape } from "#test/documents.ts";
import { inkBounds, pictureOf, pixelAt, surface } from "#test/drawing/pixels.ts";
import { loaded } from "#test/drawing/resources.ts";
import { drawPlacedShape } from "./drawShape.ts";

const RED = CodableColor.make(1, 0, 0);
const BLUE = CodableColor.make(0, 0, 1);
const GREEN = CodableColor.make(0, 1, 0);
const NOTHING = "";

const images = { "photo.png": pictureOf(40, 20, "#f00", "#00f") };
const svgs = { art: pictureOf(10, 10, "#888", "#0000") };

/** A shape of 100 × 60 at (50, 50) on a surface of 200 × 160. */
function drawn(
  fields: Partial<CanvasShapeModel>,
  background?: string,
  isExport = false,
): DrawingContext {
  const context = surface(200, 160);
  if (background) {
    context.fillStyle = background;
    context.fillRect(0, 0, 200, 160);
  }
  const shape = makeShape({ x: 50, y: 50, width: 100, height: 60, colorData: BLUE, ...fields });
  drawPlacedShape(context, shape, {
    res: loaded({ images, svgs }),
    localeCode: "en",
    defaultDeviceBodyColor: CodableColor.black,
    view: { scale: 1, isExport },
  });
  return context;
}

/** The colour as its hex key; nothing where nothing is drawn. */
function colorAt(context: DrawingContext, x: number, y: number): string {
  const [red = 0, green = 0, blue = 0, alpha = 0] = pixelAt(context, x, y);
  if (alpha === 0) return NOTHING;
  return CodableColor.hexKey(CodableColor.make(red / 255, green / 255, blue / 255, alpha / 255));
}

const outline = { outlineColorData: RED, outlineWidth: 10 };

test.each<[string, Partial<CanvasShapeModel>, [number, number, string][]]>([
  [
    "an outline lies inside the frame, its corners around those of the body",
    { ...outline, borderRadius: 50 },
    [
      [55, 80, "#FF0000"],
      [61, 80, "#0000FF"],
      [57, 57, NOTHING],
      [64, 64, "#FF0000"],
      [68, 68, "#0000FF"],
    ],
  ],
  [
    "an outline wider than the shape leaves no body",
    { ...outline, outlineWidth: 80 },
    [[100, 80, "#FF0000"]],
  ],
  ["an outline needs a width", { outlineColorData: RED }, [[51, 51, "#0000FF"]]],
  [
    "a circle fills its frame as an ellipse",
    { type: "circle" },
    [
      [52, 80, "#0000FF"],
      [60, 57, NOTHING],
    ],
  ],
  [
    "a star stays regular and points up",
    { type: "star", starPointCount: 2 },
    [
      [100, 54, "#0000FF"],
      [100, 95, NOTHING],
      [65, 80, NOTHING],
    ],
  ],
  [
    "a damaged document's star ends, too",
    { type: "star", starPointCount: 1e300 },
    [[100, 80, "#0000FF"]],
  ],
  [
    "a picture fill shows the colour where the picture doesn't reach",
    {
      fillStyle: "image",
      fillImageConfig: { ...BackgroundImageConfig.make(), fileName: "photo.png", fillMode: "fit" },
      colorData: GREEN,
    },
    [
      [75, 80, "#FF0000"],
      [125, 80, "#0000FF"],
      [100, 52, "#00FF00"],
    ],
  ],
  [
    "a picture fill is gone under an outline that covers all, also on a layer",
    {
      type: "circle",
      fillStyle: "image",
      fillImageConfig: { ...BackgroundImageConfig.make(), fileName: "photo.png" },
      ...outline,
      outlineWidth: 80,
      shadow: { enabled: true, offsetX: 0, offsetY: 0, radius: 0 },
    },
    [
      [100, 80, "#FF0000"],
      [130, 80, "#FF0000"],
      [53, 53, NOTHING],
    ],
  ],
  [
    "a picture is cropped into its frame, its outline over it",
    { type: "image", imageFileName: "photo.png", ...outline, outlineColorData: GREEN },
    [
      [52, 80, "#00FF00"],
      [70, 80, "#FF0000"],
      [130, 80, "#0000FF"],
    ],
  ],
  [
    "a zoomed picture moves with its crop",
    {
      type: "image",
      imageFileName: "photo.png",
      imageCrop: { scale: 2, offsetX: 0.5, offsetY: 0 },
    },
    [[145, 80, "#FF0000"]],
  ],
  [
    "a missing picture takes its outline along",
    { type: "image", imageFileName: "lost.png", ...outline },
    [[52, 80, NOTHING]],
  ],
  [
    "artwork is stretched over the frame",
    { type: "svg", svgContent: "art" },
    [
      [60, 80, "#888888"],
      [140, 80, NOTHING],
    ],
  ],
  [
    "tinted artwork keeps only its coverage",
    { type: "svg", svgContent: "art", svgUseColor: true },
    [
      [60, 80, "#0000FF"],
      [140, 80, NOTHING],
    ],
  ],
  [
    "a plate reaches beyond the text box by its padding",
    {
      type: "text",
      textBackgroundColorData: GREEN,
      textBackgroundPadding: 10,
      textBackgroundOutlineColorData: RED,
      textBackgroundOutlineWidth: 4,
    },
    [
      [42, 80, "#FF0000"],
      [46, 80, "#00FF00"],
      [38, 80, NOTHING],
    ],
  ],
])("%s", (_, fields, points) => {
  const context = drawn(fields);
  for (const [x, y, color] of points) expect(colorAt(context, x, y), `${x}, ${y}`).toBe(color);
});

describe("placing a shape", () => {
  test("turns it clockwise about its centre", () => {
    expect(inkBounds(drawn({ rotation: 90 }))).toEqual({
      left: 70,
      top: 30,
      right: 130,
      bottom: 130,
    });
  });

  test("makes it transparent as a whole", () => {
    const context = drawn({ ...outline, opacity: 0.5 }, "#fff");
    const [red = 0, green = 0, blue = 0] = pixelAt(context, 100, 80);
    expect(blue).toBe(255);
    expect(red).toBe(green);
    expect(red / 255).toBeCloseTo(0.5, 1);
  });

  test("casts one shadow for all of it, turned with the shape", () => {
    const shadow = { enabled: true, radius: 0, offsetX: 0, offsetY: 30, opacity: 1 };
    const context = drawn({ rotation: 90, shadow });
    // The shape covers x from 70 to 130; its shadow falls to the left.
    expect(inkBounds(context)).toEqual({ left: 40, top: 30, right: 130, bottom: 130 });
    expect(colorAt(context, 50, 80)).toBe("#000000");
    expect(inkBounds(drawn({ shadow: { ...shadow, enabled: false } })).bottom).toBe(110);
  });

  test("draws nothing of an invisible shape, not even its shadow", () => {
    const context = drawn({ opacity: 0, shadow: { enabled: true, opacity: 1 } });
    expect(inkBounds(context).right).toBe(0);
  });

  test.each<[string, Partial<CanvasShapeModel>]>([
    ["turned shape", { type: "star", rotation: 30, opacity: 0.6 }],
    ["shape that crosses the edge", { x: 120, y: 110 }],
    ["shape beside the surface", { x: -130 }],
    ["text", { type: "text", text: "Shade", fontSize: 50, fontWeight: 900 }],
  ])("a soft shadow of a %s looks on the canvas as it does in files", (_, fields) => {
    const shadow = { enabled: true, radius: 15, offsetX: 12, offsetY: 8, opacity: 0.6 };
    const shown = [true, false].map(
      (isExport) =>
        drawn({ ...fields, shadow }, "#fff", isExport).getImageData(0, 0, 200, 160).data,
    );
    const largest = shown[0]!.reduce(
      (most, level, at) => Math.max(most, Math.abs(level - shown[1]![at]!)),
      0,
    );
    expect(largest).toBeLessThan(12);
  });
});
