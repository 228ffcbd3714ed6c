import type { Size } from "#domain/core/geometry.ts";
import { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";

/** Proportions of the device frames that are drawn in code. */
export const DeviceFrameLayout = { fitScale };

/** The length of one base unit when the whole device fits a box. */
function fitScale(category: DeviceCategory, size: Size): number {
  const base = DeviceCategory.baseDimensions(category);
  return Math.min(size.width / base.width, size.height / base.height);
}
