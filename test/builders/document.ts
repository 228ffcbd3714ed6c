/** Small document records for tests: only what a test is about needs to be said. */
import { newId } from "../../src/domain/core/newId.ts";
import { BackgroundImageConfig } from "../../src/domain/document/BackgroundImageConfig.ts";
import { CodableColor } from "../../src/domain/document/CodableColor.ts";
import { GradientConfig } from "../../src/domain/document/GradientConfig.ts";
import type {
  CanvasShapeModel,
  ScreenshotRow,
  ScreenshotTemplate,
  ShapeType,
} from "../../src/domain/document/records.ts";
import { ScreenshotTemplate as Template } from "../../src/domain/document/ScreenshotTemplate.ts";

/** A black shape of 100 × 100 in the corner of the first screenshot. */
export function shapeOf(type: ShapeType, fields: Partial<CanvasShapeModel> = {}): CanvasShapeModel {
  return {
    id: newId(),
    type,
    x: 0,
    y: 0,
    width: 100,
    height: 100,
    rotation: 0,
    borderRadius: 0,
    colorData: CodableColor.black,
    opacity: 1,
    ...fields,
  };
}

/** A white row of screenshots of 100 × 100, one unless `templates` says otherwise. */
export function rowOf(
  fields: Partial<Omit<ScreenshotRow, "templates">> & {
    readonly templates?: number | readonly Partial<ScreenshotTemplate>[];
  } = {},
): ScreenshotRow {
  const { templates = 1, ...rest } = fields;
  const own =
    typeof templates === "number" ? Array.from({ length: templates }, () => ({})) : templates;
  return {
    id: newId(),
    label: "",
    templateWidth: 100,
    templateHeight: 100,
    backgroundColor: CodableColor.white,
    backgroundStyle: "color",
    gradientConfig: GradientConfig.make(),
    backgroundImageConfig: BackgroundImageConfig.make(),
    backgroundBlur: 0,
    defaultDeviceBodyColorData: CodableColor.black,
    spanBackgroundAcrossRow: false,
    hiddenShapeTypes: [],
    showBorders: true,
    shapes: [],
    isLabelManuallySet: false,
    isCollapsed: false,
    excludeFromAppStoreConnect: false,
    ...rest,
    templates: own.map((template, i) => ({ ...Template.make(i), ...template })),
  };
}
