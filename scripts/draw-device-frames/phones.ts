/*
 * Builds the art of a phone from its picture's measurements: a slab grown out from the screen,
 * with buttons, antenna joints and a camera island. The parts of the body share one `Slab`, so
 * rim, buttons and joints agree on place and metal. The island is painted in a separate call, over
 * the screen.
 */
import type { DeviceFrameImageSpec } from "#domain/deviceFrames/DeviceFrameImageSpec.ts";
import { fillShape } from "#render/devices/primitives.ts";
import { inset } from "#render/paint/rects.ts";
import { screenOf } from "./FrameArt.ts";
import type { FrameArt } from "./FrameArt.ts";
import { drawFrontCamera } from "./lenses.ts";
import type { Rgb } from "./paint.ts";
import { drawAntennaBreaks, drawButton, drawSlab } from "./slab.ts";
import type { Slab } from "./slab.ts";

/** Pixels of the pictures for a millimetre of the phones. */
export const MILLIMETER = 18.1;
/** The body's width around the screen. */
const BORDER = 46;
/**
 * 0.42 mm come to about 7.6 pixels.
 */
export const BUTTON_DEPTH = 0.42 * MILLIMETER;

export interface PhoneBuild {
  readonly rimWidth: number;
  readonly polish: number;
  /** The black cutout for the camera and its sensors. */
  readonly islandWidth: number;
}

export function phone(spec: DeviceFrameImageSpec, color: Rgb, build: PhoneBuild): FrameArt {
  // The negative inset grows the screen by the border on every side. The radius grows by the same
  // amount, so the corners of body and screen stay concentric. One corner's radius serves all
  // four.
  const slab: Slab = {
    body: inset(screenOf(spec), -BORDER),
    radii: spec.screenCornerRadii.topLeading + BORDER,
    rimWidth: build.rimWidth,
    metal: { color, polish: build.polish },
  };
  return {
    drawBody(surface) {
      // The order counts: the slab covers the feet of the buttons, and the joints repaint parts of
      // the finished rim.
      drawButtons(surface, slab);
      drawSlab(surface, slab);
      drawSideJoints(surface, slab);
    },
    drawOverScreen: (surface) => drawIsland(surface, spec, build.islandWidth),
  };
}

/** One for actions and two for the volume on the left, one to wake the phone on the right. */
function drawButtons(surface: CanvasRenderingContext2D, slab: Slab): void {
  // Millimetres from the top of the body: 29.8 puts the first button about 539 pixels down.
  const spans = [
    { side: "left", from: 29.8, length: 7.4 },
    { side: "left", from: 41.9, length: 10.6 },
    { side: "left", from: 55.3, length: 10.6 },
    { side: "right", from: 44.5, length: 18 },
  ] as const;
  for (const { side, from, length } of spans) {
    drawButton(surface, slab, side, from * MILLIMETER, length * MILLIMETER, BUTTON_DEPTH);
  }
}

/**
 * Both bands keep the same distance from their end of the body, which is why the lower one also
 * subtracts its own height. They span the full width, but only the rim is repainted inside them.
 */
function drawSideJoints(surface: CanvasRenderingContext2D, slab: Slab): void {
  const { body } = slab;
  const height = 1.05 * MILLIMETER;
  const fromEnd = 15.5 * MILLIMETER;
  drawAntennaBreaks(surface, slab, [
    { ...body, y: body.y + fromEnd, height },
    { ...body, y: body.y + body.height - fromEnd - height, height },
  ]);
}

function drawIsland(
  surface: CanvasRenderingContext2D,
  spec: DeviceFrameImageSpec,
  width: number,
): void {
  const height = 108;
  const island = {
    x: (spec.frameWidth - width) / 2,
    y: spec.screenTop + 36,
    width,
    height,
  };
  // A radius of half the height makes the ends semicircles, and the camera sits at the centre of
  // the right one.
  fillShape(surface, island, height / 2, "#000");
  drawFrontCamera(surface, island.x + width - height / 2, island.y + height / 2, 30);
}
