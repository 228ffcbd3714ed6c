import type { Rect } from "#domain/core/geometry.ts";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { presetLabel } from "#domain/document/rows/DisplayCategory.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { nonZero } from "#domain/localization/overrides/overrideEntry.ts";
import { writeAllOverrides } from "#domain/localization/overrides/overrideWrites.ts";
import { deviceFactor } from "./deviceFactor.ts";
import { withLocaleState, withRow } from "./editRow.ts";

interface Scale {
  readonly x: number;
  readonly y: number;
}

/**
 * Gives the row's screenshots another size. Shapes stretch with their screenshot, but devices and what is
 * round keep their form; what languages add to a place or a size scales alike.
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
  const devices = row.shapes.filter(({ type }) => type === "device");
  const before = { width: row.templateWidth, height: row.templateHeight };
  const deviceScale = evenly(deviceFactor(devices, before, { width, height }));
  const sizeScale = (shape: CanvasShapeModel): Scale => {
    if (shape.type === "device") return deviceScale;
    return isRound(shape) ? evenly(scale.x) : scale;
  };
  const shapes = row.shapes.map((shape) => {
    const index = ScreenshotRow.owningTemplateIndex(row, shape);
    const x = shape.x - ScreenshotRow.templateOriginX(row, index);
    const box = scaledBox({ ...shape, x }, scale, sizeScale(shape));
    return { ...shape, ...box, x: index * width + box.x };
  });
  const resized: ScreenshotRow = {
    ...row,
    label: row.isLabelManuallySet ? row.label : presetLabel(width, height),
    templateWidth: width,
    templateHeight: height,
    shapes,
  };
  const state = ProjectData.resolvedLocaleState(data);
  const scaled = writeAllOverrides(state, (entries) => {
    for (const shape of row.shapes) {
      const override = entries.entry(shape.id);
      if (override) entries.replace(shape.id, scaledOverride(override, scale, sizeScale(shape)));
    }
  });
  return withLocaleState(withRow(data, resized), state, scaled);
}

const evenly = (factor: number): Scale => ({ x: factor, y: factor });

/** Words that lie on a badge get as wide as their screenshot does, and so does the badge. */
function isRound({ type, width, height }: CanvasShapeModel): boolean {
  // A drag leaves sides that differ in their last digits.
  const hasEqualSides = Math.abs(width - height) < width / 1000;
  return (type === "circle" || type === "star") && hasEqualSides;
}

/** The middle keeps its place in the screenshot. */
function scaledBox({ x, y, width, height }: Rect, place: Scale, size: Scale): Rect {
  return {
    x: x * place.x + (width * (place.x - size.x)) / 2,
    y: y * place.y + (height * (place.y - size.y)) / 2,
    width: width * size.x,
    height: height * size.y,
  };
}

/** What a language adds to a box scales like the box, as both are added up. */
function scaledOverride(
  override: ShapeLocaleOverride,
  place: Scale,
  size: Scale,
): ShapeLocaleOverride {
  const { offsetX, offsetY, offsetWidth = 0, offsetHeight = 0, autoFit } = override;
  const added = { x: offsetX ?? 0, y: offsetY ?? 0, width: offsetWidth, height: offsetHeight };
  const box = scaledBox(added, place, size);
  return {
    ...override,
    // What a language only resizes has its corner from the base, and follows it.
    offsetX: offsetX && nonZero(box.x),
    offsetY: offsetY && nonZero(box.y),
    offsetWidth: nonZero(box.width),
    offsetHeight: nonZero(box.height),
    // Texts alone are fitted, and their place scales like their size.
    autoFit: autoFit && {
      ...autoFit,
      offsetY: autoFit.offsetY * size.y,
      addedHeight: autoFit.addedHeight * size.y,
    },
  };
}
