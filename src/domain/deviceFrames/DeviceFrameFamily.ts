/*
 * Fixes the order of the device families and ties each to the generic device categories listed
 * under it.
 */
import type { DeviceCategory } from "./DeviceCategory.ts";

export const DEVICE_FRAME_FAMILIES = [
  "iPhone",
  "Android",
  "iPad",
  "Mac",
  "Watch",
  "Other",
] as const;
export type DeviceFrameFamily = (typeof DEVICE_FRAME_FAMILIES)[number];

/**
 * The Record type makes a missing family a compile error, so one without generic devices needs an
 * empty list.
 */
const GENERIC_CATEGORIES: Readonly<Record<DeviceFrameFamily, readonly DeviceCategory[]>> = {
  iPhone: ["iphone"],
  Android: ["android", "pixel9", "androidTablet"],
  iPad: ["ipadPro11", "ipadPro13"],
  Mac: ["macbook"],
  Watch: [],
  Other: ["invisible"],
};

export const DeviceFrameFamily = {
  allCases: DEVICE_FRAME_FAMILIES,
  /** The generic devices that are listed under a family. */
  genericCategories: (family: DeviceFrameFamily) => GENERIC_CATEGORIES[family],
};
