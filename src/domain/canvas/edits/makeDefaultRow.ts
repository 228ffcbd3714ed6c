import { newId } from "#domain/core/newId.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { presetLabel } from "#domain/document/rows/DisplayCategory.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ScreenshotTemplate } from "#domain/document/rows/ScreenshotTemplate.ts";
import { NEW_ROW_DEFAULTS, type NewRowDefaults } from "../NewRowDefaults.ts";
import { ShapeFactories } from "../ShapeFactories.ts";

export interface NewRowOptions {
  readonly id?: string;
  readonly label?: string;
  readonly width?: number;
  readonly height?: number;
}

const ROW_BACKGROUND = CodableColor.make(0, 122 / 255, 1);

/** A row with a device in the middle of each screenshot; the options win over the defaults. */
export function makeDefaultRow(
  defaults: NewRowDefaults,
  options: NewRowOptions = {},
): ScreenshotRow {
  const { width, height } = defaults.size ?? NEW_ROW_DEFAULTS.size;
  const templateWidth = options.width ?? width;
  const templateHeight = options.height ?? height;
  const row = ScreenshotRow.make({
    id: options.id ?? newId(),
    label: options.label ?? presetLabel(templateWidth, templateHeight),
    templates: Array.from({ length: defaults.templateCount }, (_, index) =>
      ScreenshotTemplate.make(index),
    ),
    templateWidth,
    templateHeight,
    backgroundColor: ROW_BACKGROUND,
    defaultDeviceCategory: defaults.deviceCategory,
    defaultDeviceFrameId: defaults.deviceFrameId,
    isLabelManuallySet: options.label !== undefined,
  });
  if (!defaults.deviceCategory) return row;
  const shapes = row.templates.map((_, index) =>
    ShapeFactories.defaultDevice(row, ScreenshotRow.templateCenter(row, index)),
  );
  return { ...row, shapes };
}
