import type { Size } from "../core/geometry.ts";
import { DeviceCategory } from "./DeviceCategory.ts";
import type * as records from "./records.ts";

export type DeviceFrame = records.DeviceFrame;

export const DeviceFrame = {
  isModelBacked,
  icon,
  label,
  shortLabel,
  baseDimensions,
};

const LANDSCAPE_ICONS: Readonly<Record<string, string>> = {
  iphone: "iphone.landscape",
  "iphone.gen3": "iphone.gen3.landscape",
  ipad: "ipad.landscape",
  "ipad.gen2": "ipad.gen2.landscape",
};

function orientationLabel(frame: DeviceFrame): string {
  return frame.isLandscape ? "Landscape" : "Portrait";
}

/** Whether the frame is drawn from a 3D model. */
function isModelBacked(frame: DeviceFrame): boolean {
  return frame.modelSpec !== undefined;
}

function icon(frame: DeviceFrame): string {
  if (frame.iconOverride !== undefined) return frame.iconOverride;
  const upright = DeviceCategory.icon(frame.fallbackCategory);
  return (frame.isLandscape ? LANDSCAPE_ICONS[upright] : undefined) ?? upright;
}

function label(frame: DeviceFrame): string {
  return `${frame.modelName} - ${shortLabel(frame)}`;
}

function shortLabel(frame: DeviceFrame): string {
  return `${frame.colorName} - ${orientationLabel(frame)}`;
}

/** Only the proportions matter. */
function baseDimensions({ spec }: DeviceFrame): Size {
  return { width: spec.frameWidth / 6, height: spec.frameHeight / 6 };
}
