import type { LocaleState } from "#domain/document/LocaleState.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { EditorStore } from "#page/features/editor/store/EditorStore.ts";
import type { ShapeEdit } from "#page/features/editor/store/shapeActions.ts";

/** A shape that was clicked for its menu. */
export interface ClickedShape {
  /** The row as the viewed language shows it, like the shapes. */
  readonly row: ScreenshotRow;
  readonly shape: CanvasShapeModel;
  readonly localeState: LocaleState;
  readonly onReplaceImage: () => void;
}

/** What the menu of a clicked shape acts on. */
export interface ShapeMenuTarget extends ClickedShape {
  readonly store: EditorStore;
  /** The clicked shape is one of several selected ones, and the menu is for all of them. */
  readonly isGroup: boolean;
  /** The group, or the clicked shape alone; in drawing order. */
  readonly shapes: readonly CanvasShapeModel[];
  readonly ids: ReadonlySet<string>;
  /** Edits a property: in the whole group where all are of one type, else in the clicked shape. */
  readonly update: (edit: ShapeEdit) => void;
  /** Runs an action of the selection, which becomes the clicked shape when it's not in it. */
  readonly withSelection: (action: () => void) => void;
}

export interface ShapeMenuSectionProps {
  readonly target: ShapeMenuTarget;
}

export function shapeMenuTarget(store: EditorStore, clicked: ClickedShape): ShapeMenuTarget {
  const { row, shape } = clicked;
  const { selection, updateShape, updateShapes, selectShape } = store.getState();
  const isSelected = selection.rowId === row.id && selection.shapeIds.has(shape.id);
  const isGroup = isSelected && selection.shapeIds.size > 1;
  const ids = isGroup ? selection.shapeIds : new Set([shape.id]);
  const shapes = row.shapes.filter(({ id }) => ids.has(id));
  const isOneType = shapes.every(({ type }) => type === shape.type);
  return {
    ...clicked,
    store,
    isGroup,
    shapes,
    ids,
    update: (edit) =>
      isGroup && isOneType
        ? updateShapes(row.id, ids, "Edit Shapes", edit)
        : updateShape(row.id, shape.id, edit),
    withSelection: (action) => {
      if (!isSelected) selectShape(row.id, shape.id);
      action();
    },
  };
}

/** Other shapes take the clicked one's size. */
export function matchSize(
  { store, row, shape }: ShapeMenuTarget,
  others: readonly string[],
  actionName: string,
): void {
  const { width, height } = shape;
  store.getState().updateShapes(row.id, new Set(others), actionName, (other) => ({
    ...other,
    width,
    height,
  }));
}
