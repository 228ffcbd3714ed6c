import type { DeviceFrame } from "./DeviceFrame.ts";
import type { DeviceFrameColorGroup } from "./DeviceFrameColorGroup.ts";
import type { DeviceFrameFamily } from "./DeviceFrameFamily.ts";

export interface DeviceFrameGroup {
  readonly id: string;
  readonly name: string;
  readonly family: DeviceFrameFamily;
  readonly suggestedSizePreset?: string;
  readonly colorGroups: readonly DeviceFrameColorGroup[];
}

/** One device model in all its colours. */
export const DeviceFrameGroup = { frames, prefersVariantMenu };

function frames(group: DeviceFrameGroup): DeviceFrame[] {
  return group.colorGroups.flatMap((colorGroup) => colorGroup.frames);
}

/** Whether the colours are offered as a menu of bands and cases in place of colour chips. */
function prefersVariantMenu(group: DeviceFrameGroup): boolean {
  return group.family === "Watch";
}
