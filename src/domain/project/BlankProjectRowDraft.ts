import { RowEditing } from "../canvas/RowEditing.ts";
import { NEW_ROW_DEFAULTS } from "../canvas/NewRowDefaults.ts";
import { newId } from "../core/newId.ts";
import { DeviceCategory } from "../deviceFrames/DeviceCategory.ts";
import type { DeviceFrame } from "../deviceFrames/DeviceFrame.ts";
import { DeviceFrameCatalog } from "../deviceFrames/DeviceFrameCatalog.ts";
import { suggestedDeviceCategory } from "../document/rows/DisplayCategory.ts";
import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { parseSizeString } from "../document/rows/ScreenshotSize.ts";

/** A row of a new project while the user still lays it out. */
export interface BlankProjectRowDraft {
  readonly id: string;
  /** "WxH" in pixels. */
  readonly sizePreset: string;
  readonly templateCount: number;
  /** Absent for a row without devices. */
  readonly deviceCategory?: DeviceCategory;
  /** Absent for the generic device of the category. */
  readonly deviceFrameId?: string;
}

export const BlankProjectRowDraft = {
  MAX_ROWS: 8,
  TEMPLATE_COUNTS: [1, 2, 3, 4, 5, 6, 7, 8, 9, 10],
  make,
  initial,
  withSizePreset,
  withNoDevice,
  withCategory,
  withFrame,
  duplicated,
  rows,
} as const;

function make(
  category: DeviceCategory = "iphone",
  templateCount = NEW_ROW_DEFAULTS.templateCount,
): BlankProjectRowDraft {
  return {
    id: newId(),
    sizePreset: DeviceCategory.suggestedSizePreset(category),
    templateCount,
    deviceCategory: category,
    deviceFrameId: firstFrameId(category),
  };
}

/** Laptops and desktops have landscape frames only. */
function firstFrameId(category: DeviceCategory): string | undefined {
  // The only frames of this category are watches.
  if (category === "invisible") return undefined;
  const { firstPortraitFrameId, firstFrame } = DeviceFrameCatalog;
  return firstPortraitFrameId(category) ?? firstFrame(category, true)?.id;
}

/** One row for each store's usual device. */
function initial(templateCount: number): BlankProjectRowDraft[] {
  return [
    make("iphone", templateCount),
    make("ipadPro13", templateCount),
    make("android", templateCount),
  ];
}

/** Takes the size, and a device that fits it where the present one doesn't. */
function withSizePreset(draft: BlankProjectRowDraft, sizePreset: string): BlankProjectRowDraft {
  const resized = { ...draft, sizePreset };
  const dedicated = DeviceFrameCatalog.dedicatedFrameForSizePreset(sizePreset, draft.deviceFrameId);
  if (dedicated) {
    return { ...resized, deviceCategory: dedicated.fallbackCategory, deviceFrameId: dedicated.id };
  }
  const keepsDedicatedFrame =
    draft.deviceFrameId !== undefined &&
    DeviceFrameCatalog.isDedicatedToOneSize(draft.deviceFrameId);
  const category = suggestedDeviceCategory(sizePreset);
  if (!category || (category === draft.deviceCategory && !keepsDedicatedFrame)) return resized;
  return {
    ...resized,
    deviceCategory: category,
    deviceFrameId: firstFrameId(category),
  };
}

function withNoDevice(draft: BlankProjectRowDraft): BlankProjectRowDraft {
  return { ...draft, deviceCategory: undefined, deviceFrameId: undefined };
}

function withCategory(draft: BlankProjectRowDraft, category: DeviceCategory): BlankProjectRowDraft {
  return {
    ...draft,
    sizePreset: DeviceCategory.suggestedSizePreset(category),
    deviceCategory: category,
    deviceFrameId: undefined,
  };
}

function withFrame(draft: BlankProjectRowDraft, frame: DeviceFrame): BlankProjectRowDraft {
  return {
    ...draft,
    sizePreset: DeviceFrameCatalog.suggestedSizePreset(frame.id) ?? draft.sizePreset,
    deviceCategory: frame.fallbackCategory,
    deviceFrameId: frame.id,
  };
}

function duplicated(draft: BlankProjectRowDraft): BlankProjectRowDraft {
  return { ...draft, id: newId() };
}

function rows(drafts: readonly BlankProjectRowDraft[]): ScreenshotRow[] {
  return drafts.map((draft, index) =>
    RowEditing.makeDefault(
      {
        size: parseSizeString(draft.sizePreset),
        templateCount: draft.templateCount,
        deviceCategory: draft.deviceCategory,
        deviceFrameId: draft.deviceFrameId,
      },
      { label: rowLabel(draft, index) },
    ),
  );
}

/** Without a label the first row takes the automatic one of its size. */
function rowLabel(draft: BlankProjectRowDraft, index: number): string | undefined {
  const frame = DeviceFrameCatalog.frame(draft.deviceFrameId);
  if (frame) return frame.modelName;
  if (draft.deviceCategory) return DeviceCategory.label(draft.deviceCategory);
  return index === 0 ? undefined : `Row ${index + 1}`;
}
