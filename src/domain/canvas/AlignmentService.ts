/**
 * Pulls a dragged shape, or a dragged edge, onto the lines around it: the edges and centres of the
 * other shapes, of the nearby screenshots and of the row. All values are row units.
 */
import type { Bounds } from "../core/Bounds.ts";
import type { Offset, Rect } from "../core/geometry.ts";
import { clamp } from "../core/numbers.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { type GuideAxis, ResizeSide } from "./ResizeSide.ts";

export interface SnapRow {
  readonly templateWidth: number;
  readonly templateHeight: number;
  readonly templateCount: number;
}

/** A line that a shape may land on. */
interface SnapTarget {
  /** The x of a vertical line, the y of a horizontal one. */
  readonly position: number;
  /** How far the thing that the line belongs to reaches along the line. */
  readonly rangeMin: number;
  readonly rangeMax: number;
  readonly isCenter: boolean;
}

interface SnapTargets {
  readonly verticals: readonly SnapTarget[];
  readonly horizontals: readonly SnapTarget[];
}

/** A line to draw: its place across and its two ends along its own direction. */
export interface SnapGuide {
  readonly axis: GuideAxis;
  readonly position: number;
  readonly start: number;
  readonly end: number;
}

interface AxisSnap {
  readonly delta: number;
  readonly guide: SnapGuide;
}

export const AlignmentService = {
  makeSnapTargets,
  computeSnap,
  computeResizeSnap,
};

const DEFAULT_THRESHOLD = 4;

/** The boxes of the shapes that stand still, made once when a gesture starts. */
function makeSnapTargets(shapes: readonly CanvasShapeModel[]): Bounds[] {
  return shapes.map(CanvasShapeModel.aabb);
}

/** The offset changed so that the dragged shape lands on the best lines near it. */
function computeSnap(
  shape: CanvasShapeModel,
  offset: Offset,
  boxes: readonly Bounds[],
  row: SnapRow,
  threshold = DEFAULT_THRESHOLD,
): { offset: Offset; guides: SnapGuide[] } {
  const box = CanvasShapeModel.aabb(CanvasShapeModel.translated(shape, offset.dx, offset.dy));
  const centerX = (box.minX + box.maxX) / 2;
  const centerY = (box.minY + box.maxY) / 2;
  const targets = snapTargets(centerX, boxes, row);
  const x = snapAxis(
    "vertical",
    [box.minX, centerX, box.maxX],
    targets.verticals,
    box.minY,
    box.maxY,
    threshold,
  );
  const y = snapAxis(
    "horizontal",
    [box.minY, centerY, box.maxY],
    targets.horizontals,
    box.minX,
    box.maxX,
    threshold,
  );
  return {
    offset: { dx: offset.dx + (x?.delta ?? 0), dy: offset.dy + (y?.delta ?? 0) },
    guides: guidesOf(x, y),
  };
}

/** How far the moving edges are from the best lines near them; pinned edges never pull. */
function computeResizeSnap(
  frame: Rect,
  sideX: ResizeSide,
  sideY: ResizeSide,
  boxes: readonly Bounds[],
  row: SnapRow,
  threshold = DEFAULT_THRESHOLD,
): { delta: Offset; guides: SnapGuide[] } {
  const targets = snapTargets(frame.x + frame.width / 2, boxes, row);
  const x =
    sideX &&
    snapAxis(
      "vertical",
      [ResizeSide.edge(sideX, frame, "vertical")],
      targets.verticals,
      frame.y,
      frame.y + frame.height,
      threshold,
    );
  const y =
    sideY &&
    snapAxis(
      "horizontal",
      [ResizeSide.edge(sideY, frame, "horizontal")],
      targets.horizontals,
      frame.x,
      frame.x + frame.width,
      threshold,
    );
  return { delta: { dx: x?.delta ?? 0, dy: y?.delta ?? 0 }, guides: guidesOf(x, y) };
}

interface KnownTargets {
  readonly row: SnapRow;
  readonly index: number;
  readonly targets: SnapTargets;
}

/** The lines for the last move of a gesture, by its boxes: they most often serve the next one. */
const knownTargets = new WeakMap<readonly Bounds[], KnownTargets>();

/** The lines around a shape centred at `centerX`: its screenshot's, both neighbours' and the row's. */
function snapTargets(centerX: number, boxes: readonly Bounds[], row: SnapRow): SnapTargets {
  const { templateWidth, templateCount } = row;
  const index = clamp(Math.trunc(centerX / templateWidth), 0, templateCount - 1);
  const known = knownTargets.get(boxes);
  if (known?.row === row && known.index === index) return known.targets;
  const targets = targetsAround(index, boxes, row);
  knownTargets.set(boxes, { row, index, targets });
  return targets;
}

function targetsAround(index: number, boxes: readonly Bounds[], row: SnapRow): SnapTargets {
  const { templateWidth, templateHeight, templateCount } = row;
  const first = Math.max(index - 1, 0);
  const last = Math.min(index + 1, templateCount - 1);
  const left = first * templateWidth;
  const right = (last + 1) * templateWidth;

  const verticals: SnapTarget[] = [];
  const horizontals: SnapTarget[] = [];
  for (const box of boxes) {
    if (box.maxX <= left || box.minX >= right) continue;
    addLines(verticals, box.minX, box.maxX, box.minY, box.maxY);
    addLines(horizontals, box.minY, box.maxY, box.minX, box.maxX);
  }
  for (let template = first; template <= last; template++) {
    const origin = template * templateWidth;
    addLines(verticals, origin, origin + templateWidth, 0, templateHeight);
  }
  addLines(horizontals, 0, templateHeight, left, right);
  return { verticals, horizontals };
}

/** Adds the first edge, the centre and the last edge of something, in this order. */
function addLines(
  targets: SnapTarget[],
  min: number,
  max: number,
  rangeMin: number,
  rangeMax: number,
): void {
  targets.push(
    { position: min, rangeMin, rangeMax, isCenter: false },
    { position: (min + max) / 2, rangeMin, rangeMax, isCenter: true },
    { position: max, rangeMin, rangeMax, isCenter: false },
  );
}

/**
 * The best landing of any of the lines on any of the targets: a centre before an edge, then the
 * nearer, then the one met first.
 */
function snapAxis(
  axis: GuideAxis,
  lines: readonly number[],
  targets: readonly SnapTarget[],
  spanStart: number,
  spanEnd: number,
  threshold: number,
): AxisSnap | undefined {
  let best: SnapTarget | undefined;
  let bestDelta = 0;
  for (const line of lines) {
    for (const target of targets) {
      const delta = target.position - line;
      if (Math.abs(delta) > threshold) continue;
      const isBetter =
        best === undefined ||
        (target.isCenter === best.isCenter
          ? Math.abs(delta) < Math.abs(bestDelta)
          : target.isCenter);
      if (!isBetter) continue;
      best = target;
      bestDelta = delta;
    }
  }
  if (best === undefined) return undefined;
  return {
    delta: bestDelta,
    guide: {
      axis,
      position: best.position,
      start: Math.min(best.rangeMin, spanStart),
      end: Math.max(best.rangeMax, spanEnd),
    },
  };
}

function guidesOf(...snaps: readonly (AxisSnap | undefined)[]): SnapGuide[] {
  return snaps.flatMap((snap) => (snap ? [snap.guide] : []));
}
