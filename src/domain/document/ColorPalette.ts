/*
 * Edits the list of colours saved in a document and ranks the colours that its rows use. Colours
 * are compared by their hex key, so those that differ only beyond its precision count as one. An
 * edit leaves the given document untouched: it returns a copy, or the very same object when
 * nothing would change, so a caller can tell the two cases apart by identity.
 */
import { textOrder } from "../core/textOrder.ts";
import { CodableColor } from "./fills/CodableColor.ts";
import type { GradientConfig } from "./fills/GradientConfig.ts";
import type { ProjectData } from "./ProjectData.ts";
import type { ScreenshotRow } from "./rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "./shapes/CanvasShapeModel.ts";

/** The colours that the user saved in a document, and those that it uses. */
export const ColorPalette = { sameColor, adding, removing, documentColors };

/** Whether two colours are the same at the precision of the file. */
function sameColor(a: CodableColor, b: CodableColor): boolean {
  return CodableColor.hexKey(a) === CodableColor.hexKey(b);
}

function adding(document: ProjectData, color: CodableColor): ProjectData {
  return document.palette.some((saved) => sameColor(saved, color))
    ? document
    : { ...document, palette: [...document.palette, color] };
}

function removing(document: ProjectData, color: CodableColor): ProjectData {
  // Drops each saved colour with this key, so duplicates go together.
  const palette = document.palette.filter((saved) => !sameColor(saved, color));
  return palette.length === document.palette.length ? document : { ...document, palette };
}

/** The colours in use that aren't saved yet, the most used ones first. */
function documentColors(document: ProjectData, limit = 12): CodableColor[] {
  const uses = new Map<string, { color: CodableColor; count: number }>();
  for (const color of document.rows.flatMap(rowColors)) {
    // Skips the gaps that the collectors below leave for absent colours, and colours that are
    // fully transparent.
    if (!color || color.opacity <= 0) continue;
    const key = CodableColor.hexKey(color);
    // The first colour met under a key is the one returned, however many like it follow.
    uses.set(key, { color: uses.get(key)?.color ?? color, count: (uses.get(key)?.count ?? 0) + 1 });
  }
  // Saved colours go before the limit is applied, so they take no places from the others.
  for (const saved of document.palette) uses.delete(CodableColor.hexKey(saved));
  // Ties are settled by key: counts of 3, 5 and 3 give the 5 first, then both 3s in the order of
  // their keys.
  return [...uses]
    .sort(([a, { count: m }], [b, { count: n }]) => n - m || textOrder(a, b))
    .slice(0, limit)
    .map(([, { color }]) => color);
}

type Colors = (CodableColor | undefined)[];

function rowColors(row: ScreenshotRow): Colors {
  // A template's own background counts only while it overrides the row's.
  const overriding = row.templates.filter((template) => template.overrideBackground);
  return [
    row.backgroundColor,
    ...stopColors(row.gradientConfig),
    ...overriding.map((template) => template.backgroundColor),
    ...row.shapes.flatMap(shapeColors),
  ];
}

function shapeColors(shape: CanvasShapeModel): Colors {
  return [
    shape.type === "image" || shape.type === "device" ? undefined : shape.colorData,
    shape.outlineColorData,
    shape.textBackgroundColorData,
    ...stopColors(shape.fillGradientConfig),
  ];
}

function stopColors(gradient: GradientConfig | undefined): Colors {
  return gradient?.stops.map((stop) => stop.colorData) ?? [];
}
