import type { LocaleState, ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { presetLabel } from "#domain/document/rows/DisplayCategory.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { writeAllOverrides } from "#domain/localization/overrides/overrideWrites.ts";
import { withLocaleState, withRow } from "./editRow.ts";

interface Scale {
  readonly x: number;
  readonly y: number;
}

/**
 * Gives the row's screenshots another size. Shapes keep their place in their screenshot and stretch
 * with it, but devices keep their proportions; what languages add to a place or a size scales alike.
 */
export function resizeRow(
  data: ProjectData,
  rowId: string,
  width: number,
  height: number,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row || (row.templateWidth === width && row.templateHeight === height)) return data;

  const scale = { x: width / row.templateWidth, y: height / row.templateHeight };
  const sizeScales = new Map(row.shapes.map((shape) => [shape.id, sizeScale(shape, scale)]));
  const shapes = row.shapes.map((shape) => {
    const index = ScreenshotRow.owningTemplateIndex(row, shape);
    const size = sizeScales.get(shape.id) ?? scale;
    return {
      ...shape,
      x: index * width + (shape.x - ScreenshotRow.templateOriginX(row, index)) * scale.x,
      y: shape.y * scale.y,
      width: shape.width * size.x,
      height: shape.height * size.y,
    };
  });
  const resized: ScreenshotRow = {
    ...row,
    label: row.isLabelManuallySet ? row.label : presetLabel(width, height),
    templateWidth: width,
    templateHeight: height,
    shapes,
  };
  const state = ProjectData.resolvedLocaleState(data);
  return withLocaleState(
    withRow(data, resized),
    state,
    withScaledOverrides(state, scale, sizeScales),
  );
}

/** A device takes the mean of both factors, or keeps its size where it would get too small. */
function sizeScale(shape: CanvasShapeModel, scale: Scale): Scale {
  if (shape.type !== "device") return scale;
  const uniform = Math.sqrt(scale.x * scale.y);
  const shorter = Math.min(shape.width, shape.height);
  const isTooSmall = shorter * uniform < CanvasShapeModel.DEVICE_MIN_SIZE;
  return isTooSmall ? { x: 1, y: 1 } : { x: uniform, y: uniform };
}

function withScaledOverrides(
  state: LocaleState,
  scale: Scale,
  sizeScales: ReadonlyMap<string, Scale>,
): LocaleState {
  return writeAllOverrides(state, (entries) => {
    for (const [shapeId, size] of sizeScales) {
      const override = entries.entry(shapeId);
      if (override) entries.replace(shapeId, scaledOverride(override, scale, size));
    }
  });
}

function scaledOverride(
  override: ShapeLocaleOverride,
  place: Scale,
  size: Scale,
): ShapeLocaleOverride {
  const times = (value: number | undefined, factor: number) =>
    value === undefined ? undefined : value * factor;
  // Texts alone are fitted, and their place scales like their size.
  const { autoFit } = override;
  return {
    ...override,
    offsetX: times(override.offsetX, place.x),
    offsetY: times(override.offsetY, place.y),
    offsetWidth: times(override.offsetWidth, size.x),
    offsetHeight: times(override.offsetHeight, size.y),
    autoFit: autoFit && {
      ...autoFit,
      offsetY: autoFit.offsetY * size.y,
      addedHeight: autoFit.addedHeight * size.y,
    },
  };
}
