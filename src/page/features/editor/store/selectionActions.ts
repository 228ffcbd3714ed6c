import type { Point } from "#domain/core/geometry.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { Editing } from "./editing.ts";
import { NO_SHAPES } from "./EditorData.ts";
import { pointOn } from "./pointOn.ts";
import type { RowViewport } from "./RowViewport.ts";
import { shownRow } from "./shownShapes.ts";

export function createSelectionActions({ get, set, select }: Editing) {
  const viewports = new Map<string, RowViewport>();
  let pointer: { readonly rowId: string; readonly locate: () => Point } | undefined;
  let pressed: { readonly rowId: string; readonly at: ReturnType<typeof pointOn> } | undefined;

  const rowOf = (rowId: string | undefined) => ProjectData.row(get().document, rowId);
  const editableShapes = (rowId: string) => {
    const row = rowOf(rowId);
    return row ? ScreenshotRow.editableShapes(row) : [];
  };
  const isPreviewing = (rowId: string) => get().previewingRows.has(rowId);

  function selectShape(rowId: string, shapeId: string, toggle = false): void {
    if (!editableShapes(rowId).some(({ id }) => id === shapeId)) return;
    const { selection } = get();
    const isSameRow = selection.rowId === rowId;
    if (toggle && isSameRow) {
      const shapeIds = new Set(selection.shapeIds);
      if (!shapeIds.delete(shapeId)) shapeIds.add(shapeId);
      select({ rowId, shapeIds });
      return;
    }
    const { shapeIds } = selection;
    const isSelected = isSameRow && shapeIds.size === 1 && shapeIds.has(shapeId);
    select(isSelected ? selection : { rowId, shapeIds: new Set([shapeId]) });
  }

  function selectShapes(rowId: string, ids: ReadonlySet<string>): void {
    if (!rowOf(rowId) || isPreviewing(rowId)) return;
    const shapes = editableShapes(rowId).filter(({ id }) => ids.has(id));
    select({ rowId, shapeIds: new Set(shapes.map(({ id }) => id)) });
  }

  function selectRow(rowId: string | undefined): void {
    const { selection } = get();
    const isSelected = selection.rowId === rowId && selection.shapeIds.size === 0;
    select(isSelected ? selection : { rowId, shapeIds: NO_SHAPES });
  }

  /** Selects locked shapes, too. */
  function selectAllInRow(): void {
    const { rowId } = get().selection;
    if (rowId !== undefined)
      selectShapes(rowId, new Set(editableShapes(rowId).map(({ id }) => id)));
  }

  /** Gives up what the pointer is doing, else leaves crop mode, else the shapes, else the row. */
  function stepBackSelection(): void {
    if (get().cancelGesture() || get().endImageCrop()) return;
    const { rowId, shapeIds } = get().selection;
    selectRow(shapeIds.size > 0 ? rowId : undefined);
  }

  function focusOnSelection(): void {
    const { document, selection, textEdit } = get();
    // In the viewed language the shape may stand elsewhere.
    const shown = shownRow(document, selection.rowId);
    const shape = shown?.shapes.find(({ id }) => selection.shapeIds.has(id));
    if (!shown || !shape || textEdit) return;
    const { row } = shown;
    const viewport = viewports.get(row.id);
    viewport?.scrollToTemplate(ScreenshotRow.owningTemplateIndex(row, shape));
    // A screenshot that was zoomed in may be larger than the window.
    viewport?.reveal(shape);
  }

  function setPreviewing(rowId: string, previewing: boolean): void {
    if (isPreviewing(rowId) === previewing) return;
    if (previewing && get().selection.rowId === rowId) selectRow(rowId);
    const previewingRows = new Set(get().previewingRows);
    if (previewing) previewingRows.add(rowId);
    else previewingRows.delete(rowId);
    set({ previewingRows });
  }

  function hoverCanvas(rowId: string, locate: (() => Point) | undefined): void {
    if (locate) pointer = { rowId, locate };
    else if (pointer?.rowId === rowId) pointer = undefined;
  }

  return {
    selectShape,
    selectShapes,
    selectRow,
    selectAllInRow,
    stepBackSelection,
    focusOnSelection,
    focusRow: (rowId: string): void => viewports.get(rowId)?.scrollToTemplate(0),
    setPreviewing,
    hoverCanvas,
    pressCanvas: (rowId: string, x: number): void => {
      pressed = { rowId, at: pointOn(get().document, rowId, { x, y: 0 }) };
    },
    pressedX: (rowId: string): number | undefined =>
      pressed?.rowId === rowId ? pressed.at(get().document)?.x : undefined,
    /** Where the pointer is, in the units of the row under it. */
    pointerPlace: (): { readonly rowId: string; readonly point: Point } | undefined =>
      pointer && { rowId: pointer.rowId, point: pointer.locate() },
    setRowViewport: (rowId: string, viewport: RowViewport | undefined): void => {
      if (viewport) viewports.set(rowId, viewport);
      else viewports.delete(rowId);
    },
    rowViewport: (rowId: string): RowViewport | undefined => viewports.get(rowId),
  };
}
