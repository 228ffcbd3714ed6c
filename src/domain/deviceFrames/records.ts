/** The records from which the catalog of device frames is built. */
import type { DeviceCategory } from "../document/records.ts";

/** Leading is the left side and trailing the right, in every language. */
export interface RectangleCornerRadii {
  readonly topLeading: number;
  readonly bottomLeading: number;
  readonly bottomTrailing: number;
  readonly topTrailing: number;
}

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

export interface DeviceFrameColorGroup {
  readonly id: string;
  readonly name: string;
  readonly frames: readonly DeviceFrame[];
}

export const DEVICE_FRAME_FAMILIES = [
  "iPhone",
  "Android",
  "iPad",
  "Mac",
  "Watch",
  "Other",
] as const;
export type DeviceFrameFamily = (typeof DEVICE_FRAME_FAMILIES)[number];

export interface DeviceFrameGroup {
  readonly id: string;
  readonly name: string;
  readonly family: DeviceFrameFamily;
  readonly suggestedSizePreset?: string;
  readonly colorGroups: readonly DeviceFrameColorGroup[];
}
