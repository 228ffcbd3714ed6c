import { useMemo } from "react";
import { useStore } from "zustand";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { useEditor } from "../EditorContext.ts";

export interface SelectedShapes {
  readonly row: ScreenshotRow;
  /** As stored, the backmost first. */
  readonly bases: readonly CanvasShapeModel[];
  /** The same as the viewed language shows them. */
  readonly shapes: readonly CanvasShapeModel[];
  readonly localeState: LocaleState;
}

/** What the property panels edit; nothing while no shape is selected. */
export function useSelectedShapes(): SelectedShapes | undefined {
  const { store } = useEditor();
  const ids = useStore(store, ({ selection }) => selection.shapeIds);
  const row = useStore(store, ({ document, selection }) =>
    ProjectData.row(document, selection.rowId),
  );
  const localeState = useStore(store, ({ document }) => ProjectData.resolvedLocaleState(document));
  return useMemo(() => {
    const bases = row?.shapes.filter(({ id }) => ids.has(id)) ?? [];
    if (!row || bases.length === 0) return undefined;
    const shapes = bases.map((base) =>
      LocaleService.resolveShape(base, localeState.activeLocaleCode, localeState),
    );
    return { row, bases, shapes, localeState };
  }, [row, ids, localeState]);
}

/**
 * The shape as a gesture on the canvas shows it while it runs. Each move redraws whatever calls this,
 * so only the fields that follow a gesture do.
 */
export function useGestureShape(shape: CanvasShapeModel): CanvasShapeModel {
  const { store } = useEditor();
  return useStore(store, ({ gesture }) => gesture?.preview.get(shape.id)) ?? shape;
}
