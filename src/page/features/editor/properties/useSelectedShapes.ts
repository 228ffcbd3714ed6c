import { useMemo } from "react";
import { useStore } from "zustand";
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { ShapeType } from "#domain/document/shapes/shapeTypes.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { useEditor } from "../EditorContext.ts";
import { NO_OVERRIDES, type ShapeOverrides, shapeOverrides } from "../locale/shapeOverrides.ts";
import type { ShapeUpdate } from "./ShapeUpdate.ts";

/** What the property panels edit: one shape, or several together. */
export interface SelectedShapes {
  readonly row: ScreenshotRow;
  /** The shapes as the viewed language shows them, the backmost first. */
  readonly shapes: readonly CanvasShapeModel[];
  /** The first of them, whose values show. */
  readonly shape: CanvasShapeModel;
  /** The type of all of them; undefined when they differ. */
  readonly type: ShapeType | undefined;
  readonly isAlone: boolean;
  /** What a language changes of a shape that is alone; several show none. */
  readonly overrides: ShapeOverrides;
  readonly localeState: LocaleState;
  readonly update: ShapeUpdate;
}

/** Nothing while no shape is selected. */
export function useSelectedShapes(): SelectedShapes | undefined {
  const { store } = useEditor();
  const ids = useStore(store, ({ selection }) => selection.shapeIds);
  const row = useStore(store, ({ document, selection }) =>
    ProjectData.row(document, selection.rowId),
  );
  const localeState = useStore(store, ({ document }) => ProjectData.resolvedLocaleState(document));
  return useMemo(() => {
    const bases = row?.shapes.filter(({ id }) => ids.has(id)) ?? [];
    const shapes = bases.map((base) =>
      LocaleService.resolveShape(base, localeState.activeLocaleCode, localeState),
    );
    const [base] = bases;
    const [shape] = shapes;
    if (!row || !base || !shape) return undefined;
    const isAlone = shapes.length === 1;
    const { updateShape, updateShapes } = store.getState();
    return {
      row,
      shapes,
      shape,
      type: ShapeProperties.commonType(shapes),
      isAlone,
      overrides: isAlone ? shapeOverrides(base, localeState) : NO_OVERRIDES,
      localeState,
      // What is still being typed or imported reaches its shapes when others are selected by then.
      update: isAlone
        ? (edit, continuous) => updateShape(row.id, shape.id, edit, continuous)
        : (edit, continuous) => updateShapes(row.id, ids, "Edit Shapes", edit, continuous),
    };
  }, [row, ids, localeState, store]);
}

/**
 * The shape as a gesture on the canvas shows it while it runs. Each move redraws whatever calls this,
 * so only the fields that follow a gesture do.
 */
export function useGestureShape(shape: CanvasShapeModel): CanvasShapeModel {
  const { store } = useEditor();
  return useStore(store, ({ gesture }) => gesture?.preview.get(shape.id)) ?? shape;
}
