import type * as records from "./records.ts";

export type DeviceFrameGroup = records.DeviceFrameGroup;

/** One device model in all its colours. */
export const DeviceFrameGroup = { frames, prefersVariantMenu };

function frames(group: DeviceFrameGroup): records.DeviceFrame[] {
  return group.colorGroups.flatMap((colorGroup) => colorGroup.frames);
}

/** Whether the colours are offered as a menu of bands and cases in place of colour chips. */
function prefersVariantMenu(group: DeviceFrameGroup): boolean {
  return group.family === "Watch";
}
