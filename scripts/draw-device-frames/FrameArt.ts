import type { Rect } from "#domain/core/geometry.ts";
import { DeviceFrameImageSpec } from "#domain/deviceFrames/DeviceFrameImageSpec.ts";

/** How one device is drawn, in pixels of its frame picture. */
export interface FrameArt {
  /** The whole device; the screen is cut out of it afterwards. */
  drawBody(surface: CanvasRenderingContext2D): void;
  /** What covers a part of the screen. */
  drawOverScreen?(surface: CanvasRenderingContext2D): void;
}

export function screenOf(spec: DeviceFrameImageSpec): Rect {
  return DeviceFrameImageSpec.screenRect(spec, {
    width: spec.frameWidth,
    height: spec.frameHeight,
  });
}
