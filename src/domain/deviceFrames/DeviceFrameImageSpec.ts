import type { Rect, Size } from "../core/geometry.ts";
import { roundedHalfAway } from "../core/numbers.ts";
import { RectangleCornerRadii } from "./RectangleCornerRadii.ts";

/** Where the screen lies in a frame picture, in pixels of that picture. */
export interface DeviceFrameImageSpec {
  readonly frameWidth: number;
  readonly frameHeight: number;
  readonly screenLeft: number;
  readonly screenTop: number;
  readonly screenRight: number;
  readonly screenBottom: number;
  readonly screenCornerRadii: RectangleCornerRadii;
}

export const DeviceFrameImageSpec = {
  make,
  isScreenLandscape,
  screenRect,
  clipCornerRadii,
  landscape,
};

function make(
  frameWidth: number,
  frameHeight: number,
  screenLeft: number,
  screenTop: number,
  screenRight: number,
  screenBottom: number,
  screenCornerRadius: number | RectangleCornerRadii,
): DeviceFrameImageSpec {
  return {
    frameWidth,
    frameHeight,
    screenLeft,
    screenTop,
    screenRight,
    screenBottom,
    screenCornerRadii:
      typeof screenCornerRadius === "number"
        ? RectangleCornerRadii.uniform(screenCornerRadius)
        : screenCornerRadius,
  };
}

function leftFraction(spec: DeviceFrameImageSpec): number {
  return spec.screenLeft / spec.frameWidth;
}

function topFraction(spec: DeviceFrameImageSpec): number {
  return spec.screenTop / spec.frameHeight;
}

function rightFraction(spec: DeviceFrameImageSpec): number {
  return spec.screenRight / spec.frameWidth;
}

function bottomFraction(spec: DeviceFrameImageSpec): number {
  return spec.screenBottom / spec.frameHeight;
}

/** This can differ from the frame: an unfolded device shows an upright cover screen. */
function isScreenLandscape(spec: DeviceFrameImageSpec): boolean {
  const { width, height } = screenRect(spec, { width: spec.frameWidth, height: spec.frameHeight });
  return width > height;
}

/** The screen's place when the frame is drawn at a size. */
function screenRect(spec: DeviceFrameImageSpec, { width, height }: Size): Rect {
  return {
    x: width * leftFraction(spec),
    y: height * topFraction(spec),
    width: width * (1 - leftFraction(spec) - rightFraction(spec)),
    height: height * (1 - topFraction(spec) - bottomFraction(spec)),
  };
}

/** The screen's radii in a frame drawn `height` tall, the screen grown by `bleed` on every side. */
function clipCornerRadii(
  spec: DeviceFrameImageSpec,
  height: number,
  bleed: number,
): RectangleCornerRadii {
  const scaled = (radius: number) =>
    radius > 0 ? (height * radius) / spec.frameHeight + bleed : 0;
  const { topLeading, bottomLeading, bottomTrailing, topTrailing } = spec.screenCornerRadii;
  return RectangleCornerRadii.make(
    scaled(topLeading),
    scaled(bottomLeading),
    scaled(bottomTrailing),
    scaled(topTrailing),
  );
}

/** The measures of an upright picture once it is turned clockwise by 90 or 270 degrees. */
function landscape(spec: DeviceFrameImageSpec, rotatedClockwiseBy: number): DeviceFrameImageSpec {
  const quarterTurns = ((roundedHalfAway(rotatedClockwiseBy / 90) % 4) + 4) % 4;
  let turned = spec;
  for (let turn = 0; turn < quarterTurns; turn++) turned = withSidesTurned(turned);
  return { ...turned, frameWidth: spec.frameHeight, frameHeight: spec.frameWidth };
}

function withSidesTurned(spec: DeviceFrameImageSpec): DeviceFrameImageSpec {
  return {
    ...spec,
    screenLeft: spec.screenBottom,
    screenTop: spec.screenLeft,
    screenRight: spec.screenTop,
    screenBottom: spec.screenRight,
    screenCornerRadii: RectangleCornerRadii.rotatedClockwise(spec.screenCornerRadii),
  };
}
