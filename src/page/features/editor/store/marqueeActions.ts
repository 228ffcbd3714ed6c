import { Bounds } from "#domain/core/Bounds.ts";
import { deepEqual } from "#domain/core/deepEqual.ts";
import type { Point } from "#domain/core/geometry.ts";
import { type MarqueeTarget, ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { Editing } from "./editing.ts";
import { type EditorSelection, NO_SHAPES } from "./EditorData.ts";
import { shownRow } from "./shownShapes.ts";

interface Sweep {
  readonly rowId: string;
  readonly origin: Point;
  readonly before: EditorSelection;
  /** What the sweep adds to. */
  readonly selected: ReadonlySet<string>;
  readonly targets: readonly MarqueeTarget[];
}

/** Selects shapes by sweeping a rectangle over them. */
export function createMarqueeActions({ get, set, select }: Editing) {
  let sweep: Sweep | undefined;

  function beginMarquee(rowId: string, origin: Point, additive = false): void {
    const shown = shownRow(get().document, rowId);
    if (!shown) return;
    const { selection } = get();
    const selected = additive && selection.rowId === rowId ? selection.shapeIds : NO_SHAPES;
    sweep = {
      rowId,
      origin,
      before: selection,
      selected,
      targets: ScreenshotRow.marqueeTargets(shown.row, shown.shapes),
    };
    select({ rowId, shapeIds: selected });
    set({ marquee: { rowId, rect: Bounds.fromPoints(origin, origin) } });
  }

  function updateMarquee(point: Point): void {
    const { marquee, selection } = get();
    if (!sweep || !marquee) return;
    const { rowId, origin, selected, targets } = sweep;
    const rect = Bounds.fromPoints(origin, point);
    const shapeIds = new Set([...selected, ...ScreenshotRow.idsIntersecting(targets, rect)]);
    const isSameRect = deepEqual(rect, marquee.rect);
    const isSameSelection =
      selection.rowId === rowId &&
      selection.shapeIds.size === shapeIds.size &&
      [...shapeIds].every((id) => selection.shapeIds.has(id));
    if (isSameRect && isSameSelection) return;
    set({
      ...(isSameRect ? {} : { marquee: { rowId, rect } }),
      ...(isSameSelection ? {} : { selection: { rowId, shapeIds } }),
    });
  }

  function endMarquee(): void {
    sweep = undefined;
    if (get().marquee) set({ marquee: undefined });
  }

  /** The earlier selection comes back. False when there was no sweep. */
  function cancelMarquee(): boolean {
    const cancelled = sweep;
    endMarquee();
    if (!cancelled) return false;
    select(cancelled.before);
    return true;
  }

  return { beginMarquee, updateMarquee, endMarquee, cancelMarquee };
}
