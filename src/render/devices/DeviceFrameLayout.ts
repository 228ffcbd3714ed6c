import type { Size } from "#domain/core/geometry.ts";
import { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";

/** Proportions of the device frames that are drawn in code. */
export const DeviceFrameLayout = {
  fitScale,
  /** The share of a laptop's height that is its lid. */
  MAC_BOOK_LID_FRACTION: 0.85,
};

/** The length of one base unit when the whole device fits a box. */
function fitScale(category: DeviceCategory, size: Size): number {
  const base = DeviceCategory.baseDimensions(category);
  return Math.min(size.width / base.width, size.height / base.height);
}
