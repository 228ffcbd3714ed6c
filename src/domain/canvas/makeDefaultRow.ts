import type { Size } from "../core/geometry.ts";
import { newId } from "../core/newId.ts";
import type { DeviceCategory } from "../deviceFrames/DeviceCategory.ts";
import { BackgroundImageConfig } from "../document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { GradientConfig } from "../document/fills/GradientConfig.ts";
import { presetLabel } from "../document/rows/DisplayCategory.ts";
import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { ScreenshotTemplate } from "../document/rows/ScreenshotTemplate.ts";
import { ShapeFactories } from "./ShapeFactories.ts";

/** What the user's settings say about new rows. */
export interface NewRowDefaults {
  readonly size?: Size;
  readonly templateCount: number;
  /** Without one, new rows get no devices. */
  readonly deviceCategory?: DeviceCategory;
  readonly deviceFrameId?: string;
}

export interface NewRowOptions {
  readonly id?: string;
  readonly label?: string;
  readonly width?: number;
  readonly height?: number;
}

const DEFAULT_SIZE: Size = { width: 1242, height: 2688 };

/** For code that can't read the settings, and for settings that were never changed. */
export const NEW_ROW_DEFAULTS: NewRowDefaults = {
  size: DEFAULT_SIZE,
  templateCount: 3,
  deviceCategory: "iphone",
};

const ROW_BACKGROUND = CodableColor.make(0, 122 / 255, 1);

/** A row with a device in the middle of each screenshot; the options win over the defaults. */
export function makeDefaultRow(
  defaults: NewRowDefaults,
  options: NewRowOptions = {},
): ScreenshotRow {
  const templateWidth = options.width ?? defaults.size?.width ?? DEFAULT_SIZE.width;
  const templateHeight = options.height ?? defaults.size?.height ?? DEFAULT_SIZE.height;
  const row: ScreenshotRow = {
    id: options.id ?? newId(),
    label: options.label ?? presetLabel(templateWidth, templateHeight),
    templates: Array.from({ length: defaults.templateCount }, (_, index) =>
      ScreenshotTemplate.make(index),
    ),
    templateWidth,
    templateHeight,
    backgroundColor: ROW_BACKGROUND,
    defaultDeviceBodyColorData: CodableColor.black,
    defaultDeviceCategory: defaults.deviceCategory,
    backgroundStyle: "color",
    gradientConfig: GradientConfig.make(),
    spanBackgroundAcrossRow: false,
    backgroundImageConfig: BackgroundImageConfig.make(),
    backgroundBlur: 0,
    defaultDeviceFrameId: defaults.deviceFrameId,
    hiddenShapeTypes: [],
    showBorders: true,
    shapes: [],
    isLabelManuallySet: options.label !== undefined,
    isCollapsed: false,
    excludeFromAppStoreConnect: false,
  };
  if (!defaults.deviceCategory) return row;
  const shapes = row.templates.map((_, index) =>
    ShapeFactories.defaultDevice(row, ScreenshotRow.templateCenter(row, index)),
  );
  return { ...row, shapes };
}
