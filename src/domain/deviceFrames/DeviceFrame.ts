import type { Size } from "../core/geometry.ts";
import { DeviceCategory } from "./DeviceCategory.ts";
import type { DeviceFrameImageSpec } from "./DeviceFrameImageSpec.ts";

export interface DeviceModelSpec {
  /** The model file without its ending. */
  readonly resourceName: string;
  readonly screenMaterialName: string;
  readonly screenRenderingMode: "replaceMaterial" | "overlayPlane";
  readonly targetBodyHeight: number;
  readonly cameraDistance: number;
  readonly baseYawDegrees: number;
  readonly defaultPitch: number;
  readonly defaultYaw: number;
  readonly screenUVPadding: number;
  readonly screenUVOffsetY: number;
}

/** One device model in one colour and one orientation. */
export interface DeviceFrame {
  readonly id: string;
  readonly modelName: string;
  readonly colorName: string;
  readonly isLandscape: boolean;
  /** The generic kind that stands in when the frame itself can't be drawn. */
  readonly fallbackCategory: DeviceCategory;
  /** Absent on frames drawn from a 3D model. */
  readonly imageName?: string;
  readonly spec: DeviceFrameImageSpec;
  readonly modelSpec?: DeviceModelSpec;
  readonly iconOverride?: string;
  /** Set where a landscape frame shows the portrait picture turned clockwise. */
  readonly landscapeRotationDegrees?: number;
}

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
