import type { Size } from "../core/geometry.ts";
import { suggestedDeviceCategory } from "../document/rows/DisplayCategory.ts";
import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { ScreenshotSize } from "../document/rows/ScreenshotSize.ts";
import type { DeviceCategory } from "./DeviceCategory.ts";
import type { DeviceFrame } from "./DeviceFrame.ts";
import { DeviceFrameCatalog } from "./DeviceFrameCatalog.ts";

/** Tells which device a picture is a screenshot of, and which frame it goes into. */
export const ScreenshotDeviceDetector = { detect, preferredImportFrame };

/** The devices whose screenshots a picture's size tells. */
const SCREENSHOT_DEVICES: readonly (DeviceCategory | undefined)[] = [
  "iphone",
  "ipadPro11",
  "ipadPro13",
];

/** The device whose screen has this size or, failing that, this shape. */
function detect(pixels: Size): DeviceCategory | undefined {
  const { width, height } = pixels;
  if (width <= 0 || height <= 0) return undefined;
  const listed = suggestedDeviceCategory(ScreenshotSize.tag(pixels));
  if (SCREENSHOT_DEVICES.includes(listed)) return listed;
  const short = Math.min(width, height);
  const ratio = Math.max(width, height) / short;
  if (isWithin(short, 640, 1600) && isWithin(ratio, 1.7, 2.4)) return "iphone";
  if (isWithin(short, 1600, 2200) && isWithin(ratio, 1.2, 1.5)) {
    return short >= 2000 ? "ipadPro13" : "ipadPro11";
  }
  return undefined;
}

function isWithin(value: number, min: number, max: number): boolean {
  return value >= min && value <= max;
}

/**
 * The frame for an imported screenshot, turned like the picture: the one made for this very size,
 * else the one that the row uses most, else the row's default. None keeps the generic device.
 */
function preferredImportFrame(
  pixels: Size,
  row: ScreenshotRow,
  category: DeviceCategory,
): DeviceFrame | undefined {
  const isLandscape = pixels.width > pixels.height;
  const used = mostCommonFrame(row, category);
  const dedicated = DeviceFrameCatalog.dedicatedFrame(
    pixels.width,
    pixels.height,
    used?.id ?? row.defaultDeviceFrameId,
  );
  if (dedicated?.fallbackCategory === category) return dedicated;
  if (used) return turned(used, isLandscape);
  const rowDefault = DeviceFrameCatalog.frame(row.defaultDeviceFrameId);
  if (rowDefault?.fallbackCategory === category) return turned(rowDefault, isLandscape);
  return isLandscape ? DeviceFrameCatalog.firstFrame(category, true) : undefined;
}

function turned(frame: DeviceFrame, isLandscape: boolean): DeviceFrame {
  return DeviceFrameCatalog.variant(frame.id, undefined, isLandscape) ?? frame;
}

/** The frame that the row's devices of a category use most; the first of equals. */
export function mostCommonFrame(
  row: ScreenshotRow,
  category: DeviceCategory,
): DeviceFrame | undefined {
  const counts = new Map<DeviceFrame, number>();
  for (const { type, deviceFrameId } of row.shapes) {
    const used = type === "device" ? DeviceFrameCatalog.frame(deviceFrameId) : undefined;
    if (used?.fallbackCategory === category) counts.set(used, (counts.get(used) ?? 0) + 1);
  }
  const most = Math.max(...counts.values());
  return [...counts].find(([, count]) => count === most)?.[0];
}
