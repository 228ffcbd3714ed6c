import { Bounds } from "#domain/core/Bounds.ts";
import { deepEqual } from "#domain/core/deepEqual.ts";
import type { Point } from "#domain/core/geometry.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { type MarqueeTarget, ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { Editing } from "./editing.ts";
import { type EditorSelection, NO_SHAPES } from "./EditorData.ts";
import { shownRow } from "./shownShapes.ts";
import { validSelection } from "./validSelection.ts";

interface Sweep extends SweptRow {
  readonly rowId: string;
  readonly origin: Point;
  readonly before: EditorSelection;
  /** What the sweep adds to. */
  readonly selected: ReadonlySet<string>;
}

interface SweptRow {
  readonly document: ProjectData;
  readonly targets: readonly MarqueeTarget[];
}

/** Selects shapes by sweeping a rectangle over them. */
export function createMarqueeActions({ get, set, select }: Editing) {
  let sweep: Sweep | undefined;

  function beginMarquee(rowId: string, origin: Point, additive = false): void {
    const { document, selection } = get();
    const row = sweptRow(document, rowId);
    if (!row) return;
    const selected = additive && selection.rowId === rowId ? selection.shapeIds : NO_SHAPES;
    sweep = { ...row, rowId, origin, before: selection, selected };
    select({ rowId, shapeIds: selected });
    set({ marquee: { rowId, rect: Bounds.fromPoints(origin, origin) } });
  }

  function updateMarquee(point: Point): void {
    const { document, marquee, selection } = get();
    if (!sweep || !marquee) return;
    // A key, an agent or a file may have changed the row since.
    if (document !== sweep.document) {
      const row = sweptRow(document, sweep.rowId);
      if (!row) return endMarquee();
      sweep = { ...sweep, ...row };
    }
    const { rowId, origin, selected, targets } = sweep;
    const rect = Bounds.fromPoints(origin, point);
    const shapeIds = new Set([...selected, ...ScreenshotRow.idsIntersecting(targets, rect)]);
    const swept = validSelection({ rowId, shapeIds }, document);
    const isSameRect = deepEqual(rect, marquee.rect);
    const isSameSelection =
      selection.rowId === rowId &&
      selection.shapeIds.size === swept.shapeIds.size &&
      [...swept.shapeIds].every((id) => selection.shapeIds.has(id));
    if (isSameRect && isSameSelection) return;
    set({
      ...(isSameRect ? {} : { marquee: { rowId, rect } }),
      ...(isSameSelection ? {} : { selection: swept }),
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

function sweptRow(document: ProjectData, rowId: string): SweptRow | undefined {
  const shown = shownRow(document, rowId);
  return shown && { document, targets: ScreenshotRow.marqueeTargets(shown.row, shown.shapes) };
}
