/*
 * Builds the nested record of one row from its settings, background, templates and shapes. Row and
 * templates share one background function. Each shape gets the whole row along, because its
 * template index and its place in the stack depend on the row.
 */
import { RowEditing } from "#domain/canvas/RowEditing.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { background } from "./fillSnapshots.ts";
import { shape } from "./shape.ts";
import type { SnapshotContext } from "./SnapshotContext.ts";

/** @param index the row's place in the project */
export function row(
  model: ScreenshotRow,
  index: number,
  state: LocaleState,
  context: SnapshotContext,
) {
  // Sizes are cut, not rounded: 1290.7 becomes 1290. A blur of 0 and an exclusion of false become
  // undefined, and a template gives a background only where it overrides the row's.
  return {
    id: model.id,
    index,
    label: model.label,
    width: Math.trunc(model.templateWidth),
    height: Math.trunc(model.templateHeight),
    span_background: model.spanBackgroundAcrossRow,
    show_device: RowEditing.showsDevices(model),
    default_device_category: model.defaultDeviceCategory,
    default_device_frame_id: model.defaultDeviceFrameId,
    background_blur: model.backgroundBlur > 0 ? model.backgroundBlur : undefined,
    exclude_from_upload: model.excludeFromAppStoreConnect || undefined,
    background: background(model),
    templates: model.templates.map((template, position) => ({
      id: template.id,
      index: position,
      override_background: template.overrideBackground,
      background: template.overrideBackground ? background(template) : undefined,
    })),
    shapes: model.shapes.map((item) => shape(item, model, state, context)),
  };
}
