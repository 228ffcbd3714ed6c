/*
 * Checks that a change to any field that matters to a shape's looks also changes its drawn
 * picture. `CHANGES` pairs a starting shape with a new value for one field; the test draws the
 * shape with and without that value and compares the results. Its type is built from the keys of
 * the shape model, so a field added there fails to compile until it gets an entry here or is named
 * among the exceptions. A field that depends on another starts from a shape that has the other, as
 * an outline width needs an outline colour.
 */
import { expect, test } from "vitest";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { DEFAULT_GRADIENT } from "#domain/document/fills/GradientConfig.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import { makeShape } from "#test/documents.ts";
import { pictureOf, surface } from "#test/drawing/pixels.ts";
import { loaded } from "#test/drawing/resources.ts";
import { drawPlacedShape } from "./drawShape.ts";

type Shape = Partial<CanvasShapeModel>;
/** The others say where a shape shows, and what happens to it, not how it looks. */
type Shown = Exclude<
  Extract<keyof CanvasShapeModel, string>,
  "id" | "translationKey" | "clipToTemplate" | "isLocked"
>;

const RED = CodableColor.make(1, 0, 0);
/**
 * Two lines, because line spacing could not show in a single one.
 */
const text = { type: "text", text: "Two\nlines", fontSize: 20 } as const;
const plate = { ...text, textBackgroundColorData: RED };
/**
 * The outline starts at 4, so that the entry for its width can go to 9 and differ.
 */
const plateOutline = {
  ...plate,
  textBackgroundOutlineColorData: CodableColor.white,
  textBackgroundOutlineWidth: 4,
};
const image = { type: "image", imageFileName: "a.png" } as const;
/**
 * The content is no markup but the key of a picture in `resources`, where "b" is the other one.
 */
const svg = { type: "svg", svgContent: "a" } as const;
const device = { type: "device", deviceCategory: "android" } as const;
const model = { type: "device", deviceFrameId: "iphone17promaxmodel-default-portrait" } as const;
const picture = { ...BackgroundImageConfig.make(), fileName: "a.png" };

/** A shape for each field, and the value that changes its picture. */
const CHANGES: { readonly [Name in Shown]: readonly [Shape, CanvasShapeModel[Name]] } = {
  type: [{}, "circle"],
  x: [{}, 20],
  y: [{}, 20],
  width: [{}, 50],
  height: [{}, 50],
  rotation: [{}, 45],
  borderRadius: [{}, 20],
  colorData: [{}, RED],
  opacity: [{}, 0.5],
  text: [text, "Other"],
  richText: [text, RichText.encode([{ text: "Two\nlines", color: RED }])],
  fontName: [text, "monospace"],
  fontSize: [text, 30],
  fontWeight: [text, 300],
  textAlign: [text, "right"],
  textVerticalAlign: [text, "bottom"],
  italic: [text, true],
  uppercase: [text, true],
  language: [{ ...text, uppercase: true }, "tr"],
  letterSpacing: [text, 4],
  lineSpacing: [text, 9],
  lineHeightMultiple: [text, 1.5],
  shrinkToFit: [{ ...text, fontSize: 90 }, true],
  imageFileName: [image, "b.png"],
  imageCrop: [image, { scale: 2, offsetX: 0.5, offsetY: 0 }],
  deviceCategory: [device, "macbook"],
  deviceBodyColorData: [device, RED],
  deviceFrameId: [device, model.deviceFrameId],
  screenshotFileName: [device, "a.png"],
  devicePitch: [model, 9],
  deviceYaw: [model, 9],
  deviceBodyMaterial: [model, { finish: "matte" }],
  deviceLighting: [model, { keyIntensity: 9 }],
  hideCameraCutout: [device, true],
  shadow: [{}, { enabled: true }],
  svgContent: [svg, "b"],
  svgUseColor: [svg, true],
  outlineColorData: [{ outlineWidth: 4 }, RED],
  outlineWidth: [{ outlineColorData: RED }, 4],
  textBackgroundColorData: [text, RED],
  textBackgroundCornerRadius: [plate, 9],
  textBackgroundPadding: [plate, 9],
  textBackgroundOutlineColorData: [{ ...plate, textBackgroundOutlineWidth: 4 }, CodableColor.white],
  textBackgroundOutlineWidth: [plateOutline, 9],
  textBackgroundOpacity: [plate, 0.5],
  starPointCount: [{ type: "star" }, 9],
  fillStyle: [{}, "gradient"],
  fillGradientConfig: [{ fillStyle: "gradient" }, { ...DEFAULT_GRADIENT, angle: 0 }],
  fillImageConfig: [{ fillStyle: "image" }, picture],
};

/**
 * The pictures share no colour, so a swap of one for the other shows. The first has two colours,
 * which lets a shifted crop show as well.
 */
const pictures = { a: pictureOf(20, 20, "#f00", "#00f"), b: pictureOf(20, 20, "#0f0") };
const resources = loaded({
  images: { "a.png": pictures.a, "b.png": pictures.b },
  svgs: pictures,
  // Each pose, finish and light has a colour of its own.
  deviceModel: (request) => {
    const asked = [...JSON.stringify(request)];
    // Turns the request's JSON into a hue from 0 to 359 that depends on its signs and their order.
    // For "{}" the sum goes from 123 to (123 * 31 + 125) % 360 = 338.
    const hue = asked.reduce((sum, sign) => (sum * 31 + sign.charCodeAt(0)) % 360, 0);
    const canvas = new OffscreenCanvas(20, 20);
    const context = canvas.getContext("2d")!;
    context.fillStyle = `hsl(${hue} 100% 50%)`;
    context.fillRect(0, 0, 20, 20);
    return canvas.transferToImageBitmap();
  },
});

function drawn(shape: Shape): string {
  const context = surface(160, 160);
  // The shape is spread last, so its own position and colour win: the entry for `x` compares 30
  // with 20.
  drawPlacedShape(context, makeShape({ x: 30, y: 30, colorData: CodableColor.black, ...shape }), {
    res: resources,
    localeCode: "en",
    defaultDeviceBodyColor: CodableColor.black,
    view: { scale: 1, isExport: true },
  });
  // The default format is PNG, which loses nothing, so a single differing pixel gives another
  // string. The cast relies on `surface` handing out a canvas element, as an offscreen canvas has
  // no `toDataURL`.
  return (context.canvas as HTMLCanvasElement).toDataURL();
}

// The field's name becomes the title of its case, so a failure tells which field the drawing
// ignores.
test.each(Object.entries(CHANGES))("the drawing shows %s", (name, [shape, value]) => {
  expect(drawn({ ...shape, [name]: value })).not.toBe(drawn(shape));
});
