import type { DeviceCategory } from "../document/records.ts";
import { DEVICE_FRAME_FAMILIES } from "./records.ts";
import type * as records from "./records.ts";

export type DeviceFrameFamily = records.DeviceFrameFamily;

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
