/** Draws the picture of one device of the catalog, its screen see-through. */
import type { DeviceFrame } from "#domain/deviceFrames/DeviceFrame.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { DeviceFrameColorGroup } from "#domain/deviceFrames/DeviceFrameColorGroup.ts";
import type { DeviceFrameImageSpec } from "#domain/deviceFrames/DeviceFrameImageSpec.ts";
import { fillShape } from "#render/devices/primitives.ts";
import { desktop } from "./desktops.ts";
import { drawSmoothly } from "./drawSmoothly.ts";
import type { Rows } from "./drawSmoothly.ts";
import { closedPhone, unfoldedPhone, unfoldedPhoneBack } from "./foldables.ts";
import { screenOf } from "./FrameArt.ts";
import type { FrameArt } from "./FrameArt.ts";
import { laptop } from "./laptops.ts";
import type { LaptopBuild } from "./laptops.ts";
import type { Rgb } from "./paint.ts";
import { phone } from "./phones.ts";
import type { PhoneBuild } from "./phones.ts";
import { tablet } from "./tablets.ts";
import { watch } from "./watches.ts";

/**
 * Colour channels run from 0 to 1, as the mixes with white as [1, 1, 1] show.
 */
type MakeArt = (spec: DeviceFrameImageSpec, color: Rgb) => FrameArt;

/**
 * Keyed by the id of the catalog's group, not of the frame, so all colours of a model share an
 * entry. The helpers called here stand further down, which works because function declarations are
 * hoisted; as constants they would not be initialised yet.
 */
const MODELS: Readonly<Record<string, MakeArt>> = {
  iphone18pro: phoneOf({ rimWidth: 17, polish: 0.6, islandWidth: 268 }),
  iphone18promax: phoneOf({ rimWidth: 17, polish: 0.6, islandWidth: 268 }),
  iphoneduo: unfoldedPhone,
  iphoneduoclosed: closedPhone,
  iphoneduoopen: unfoldedPhoneBack,
  iphone17: phoneOf({ rimWidth: 20, polish: 0.3, islandWidth: 376 }),
  iphone17pro: phoneOf({ rimWidth: 20, polish: 0.4, islandWidth: 376 }),
  iphone17promax: phoneOf({ rimWidth: 20, polish: 0.4, islandWidth: 376 }),
  iphoneair: phoneOf({ rimWidth: 17, polish: 1, islandWidth: 376 }),
  ipadpro11: tablet,
  ipadpro13: tablet,
  macbookair13: laptopOf({
    border: 60,
    baseHeight: 76,
    overhang: 130,
    baseRadius: 46,
    notch: { width: 320, height: 62 },
  }),
  macbookpro14: laptopOf({
    border: 52,
    baseHeight: 120,
    overhang: 160,
    baseRadius: 56,
    notch: { width: 370, height: 72 },
  }),
  macbookpro16: laptopOf({
    border: 50,
    baseHeight: 128,
    overhang: 176,
    baseRadius: 58,
    notch: { width: 370, height: 74 },
  }),
  imac24: desktop,
};

/**
 * Binds the measurements of one model, so that phones fit the same signature as the makers that
 * need none.
 */
function phoneOf(build: PhoneBuild): MakeArt {
  return (spec, color) => phone(spec, color, build);
}

function laptopOf(build: LaptopBuild): MakeArt {
  return (spec, color) => laptop(spec, color, build);
}

/**
 * The result holds just the given rows: its first row is `rows.from` of the full picture, so a
 * strip from 300 to 350 comes back 50 pixels high.
 */
export function drawDeviceFrame(
  frame: DeviceFrame,
  rows: Rows = { from: 0, to: frame.spec.frameHeight },
): ImageData {
  const { spec } = frame;
  const art = artOf(frame);
  // The callback runs once per band of rows, so it must paint the same picture each time. Body,
  // cut and overlay keep this order: "destination-out" erases whatever lies under the screen's
  // shape, and the black only supplies opacity. Normal painting has to be back before the overlay,
  // or that would erase as well.
  return drawSmoothly(spec.frameWidth, rows, (surface) => {
    art.drawBody(surface);
    surface.globalCompositeOperation = "destination-out";
    fillShape(surface, screenOf(spec), spec.screenCornerRadii, "#000");
    surface.globalCompositeOperation = "source-over";
    art.drawOverScreen?.(surface);
  });
}

function artOf(frame: DeviceFrame): FrameArt {
  const group = DeviceFrameCatalog.group(frame.id)!;
  // Watches are told apart by the name of their colour and leave here, so they need neither a
  // swatch nor an entry in MODELS.
  if (group.family === "Watch") return watch(frame.spec, frame.colorName);
  const swatch = DeviceFrameColorGroup.swatch(DeviceFrameCatalog.colorGroup(frame.id)!);
  const makeArt = MODELS[group.id];
  // A model added to the catalog without an entry above stops the drawing here, with the frame's
  // id in the message.
  if (!swatch || !makeArt) throw new Error(`No art for ${frame.id}`);
  return makeArt(frame.spec, [swatch.red, swatch.green, swatch.blue]);
}
