/** Edits over all shapes or backgrounds of rows. What an edit leaves as it is keeps its record. */
import type { BackgroundImageConfig } from "../document/fills/BackgroundImageConfig.ts";
import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";

export function mapShapes(
  rows: readonly ScreenshotRow[],
  edit: (shape: CanvasShapeModel) => CanvasShapeModel,
): readonly ScreenshotRow[] {
  return mapSharing(rows, (row) => {
    const shapes = mapSharing(row.shapes, edit);
    return shapes === row.shapes ? row : { ...row, shapes };
  });
}

/** The picture fills of the row's own background and of its screenshots' backgrounds. */
export function backgroundConfigs(row: ScreenshotRow): readonly BackgroundImageConfig[] {
  return [row, ...row.templates].map((background) => background.backgroundImageConfig);
}

export function mapBackgroundConfigs(
  rows: readonly ScreenshotRow[],
  edit: (config: BackgroundImageConfig) => BackgroundImageConfig,
): readonly ScreenshotRow[] {
  return mapSharing(rows, (row) => {
    const templates = mapSharing(row.templates, (template) => withConfig(template, edit));
    const edited = withConfig(row, edit);
    return templates === row.templates ? edited : { ...edited, templates };
  });
}

function withConfig<B extends { readonly backgroundImageConfig: BackgroundImageConfig }>(
  background: B,
  edit: (config: BackgroundImageConfig) => BackgroundImageConfig,
): B {
  const backgroundImageConfig = edit(background.backgroundImageConfig);
  return backgroundImageConfig === background.backgroundImageConfig
    ? background
    : { ...background, backgroundImageConfig };
}

function mapSharing<T>(items: readonly T[], edit: (item: T) => T): readonly T[] {
  const edited = items.map(edit);
  return edited.every((item, index) => item === items[index]) ? items : edited;
}
