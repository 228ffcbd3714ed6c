/**
 * Places several shapes of a row by each other or by their screenshots. Frames are measured as a
 * language shows them, without their rotation, and what changes becomes that language's own.
 */
import { ProjectData } from "../document/ProjectData.ts";
import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { LocaleService } from "../localization/LocaleService.ts";
import { unlockedIds, updateShapes } from "./edits/shapeEdits.ts";

/** What lines up: a position, the size beside it, and the point at this fraction of the size. */
const ALIGNED_POINTS = {
  left: { position: "x", size: "width", fraction: 0 },
  centerH: { position: "x", size: "width", fraction: 0.5 },
  right: { position: "x", size: "width", fraction: 1 },
  top: { position: "y", size: "height", fraction: 0 },
  centerV: { position: "y", size: "height", fraction: 0.5 },
  bottom: { position: "y", size: "height", fraction: 1 },
} as const;

export type Alignment = keyof typeof ALIGNED_POINTS | "distributeH" | "distributeV";
export type CenterAxis = "horizontally" | "vertically" | "both";
export type MatchMode = "position" | "size" | "both";
export type CopyDirection = "left" | "right" | "all";

type Placed = ReadonlyMap<string, CanvasShapeModel>;

export const ShapeArrange = { align, center, matchGeometry, templateCopies };

/** Lining up takes two unlocked shapes, distributing three; with fewer nothing changes. */
function align(
  data: ProjectData,
  rowId: string,
  ids: ReadonlySet<string>,
  alignment: Alignment,
  localeCode?: string,
): ProjectData {
  const targets = unlockedIds(data, rowId, ids);
  const isDistribution = alignment === "distributeH" || alignment === "distributeV";
  if (targets.size < (isDistribution ? 3 : 2)) return data;

  const state = ProjectData.resolvedLocaleState(data);
  const language = localeCode ?? state.activeLocaleCode;
  const shapes = ProjectData.row(data, rowId)?.shapes ?? [];
  const shown = shapes
    .filter((shape) => targets.has(shape.id))
    .map((shape) => LocaleService.resolveShape(shape, language, state));
  const placed = aligned(shown, alignment);
  return updateShapes(data, rowId, targets, (shape) => placed.get(shape.id) ?? shape, language);
}

function aligned(shapes: readonly CanvasShapeModel[], alignment: Alignment): Placed {
  if (alignment === "distributeH") return distributed(shapes, "x", "width");
  if (alignment === "distributeV") return distributed(shapes, "y", "height");

  const { position, size, fraction } = ALIGNED_POINTS[alignment];
  const points = shapes.map((shape) => shape[position] + shape[size] * fraction);
  const common =
    fraction === 0
      ? Math.min(...points)
      : fraction === 1
        ? Math.max(...points)
        : points.reduce((sum, point) => sum + point, 0) / points.length;
  return new Map(
    shapes.map((shape, index) => [
      shape.id,
      points[index] === common ? shape : { ...shape, [position]: common - shape[size] * fraction },
    ]),
  );
}

/** Equal gaps between the shapes that start first and last; negative where they don't fit. */
function distributed(
  shapes: readonly CanvasShapeModel[],
  position: "x" | "y",
  size: "width" | "height",
): Placed {
  const sorted = shapes.toSorted((a, b) => a[position] - b[position]);
  const first = sorted[0];
  const last = sorted.at(-1);
  if (!first || !last) return new Map();

  const taken = sorted.reduce((sum, shape) => sum + shape[size], 0);
  const gap = (last[position] + last[size] - first[position] - taken) / (sorted.length - 1);
  const placed = new Map<string, CanvasShapeModel>();
  let next = first[position];
  for (const shape of sorted) {
    const isEnd = shape === first || shape === last;
    placed.set(shape.id, isEnd ? shape : { ...shape, [position]: next });
    next += shape[size] + gap;
  }
  return placed;
}

/** Each unlocked shape goes to the middle of its own screenshot. */
function center(
  data: ProjectData,
  rowId: string,
  ids: ReadonlySet<string>,
  axis: CenterAxis,
  localeCode?: string,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  const targets = unlockedIds(data, rowId, ids);
  if (!row || targets.size === 0) return data;
  return updateShapes(data, rowId, targets, (shape) => centered(row, shape, axis), localeCode);
}

function centered(row: ScreenshotRow, shape: CanvasShapeModel, axis: CenterAxis): CanvasShapeModel {
  const origin = ScreenshotRow.shapeTemplateOriginX(row, shape);
  const x = axis === "vertically" ? shape.x : origin + (row.templateWidth - shape.width) / 2;
  const y = axis === "horizontally" ? shape.y : (row.templateHeight - shape.height) / 2;
  return x === shape.x && y === shape.y ? shape : { ...shape, x, y };
}

/**
 * Gives the source's place in its screenshot, its size or both to the other unlocked shapes, as the
 * language being viewed shows them.
 */
function matchGeometry(
  data: ProjectData,
  rowId: string,
  ids: ReadonlySet<string>,
  sourceId: string,
  mode: MatchMode,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  const stored = row?.shapes.find((shape) => shape.id === sourceId);
  if (!row || !stored || !ids.has(sourceId)) return data;
  const targets = new Set(unlockedIds(data, rowId, ids));
  targets.delete(sourceId);
  if (targets.size === 0) return data;

  const state = ProjectData.resolvedLocaleState(data);
  const source = LocaleService.resolveShape(stored, state.activeLocaleCode, state);
  const sourceX = source.x - ScreenshotRow.shapeTemplateOriginX(row, source);
  return updateShapes(data, rowId, targets, (shape) => ({
    ...shape,
    ...(mode !== "size" && {
      x: sourceX + ScreenshotRow.shapeTemplateOriginX(row, shape),
      y: source.y,
    }),
    ...(mode !== "position" && { width: source.width, height: source.height }),
  }));
}

/**
 * The shapes moved to the other screenshots of the row, at the same place in each. They keep their
 * ids: the caller makes duplicates of them.
 */
function templateCopies(
  row: ScreenshotRow,
  ids: ReadonlySet<string>,
  direction: CopyDirection,
): CanvasShapeModel[] {
  return row.shapes
    .filter((shape) => ids.has(shape.id))
    .flatMap((shape) => {
      const own = ScreenshotRow.owningTemplateIndex(row, shape);
      const isTarget = (index: number) =>
        direction === "all" ? index !== own : direction === "left" ? index < own : index > own;
      return [...row.templates.keys()]
        .filter(isTarget)
        .map((index) => CanvasShapeModel.translated(shape, (index - own) * row.templateWidth, 0));
    });
}
