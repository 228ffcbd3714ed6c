import { useCallback } from "react";
import { useEditor } from "../EditorContext.ts";
import type { ShapeUpdate } from "./ShapeUpdate.ts";

/** Changes that one shape, whatever is selected by then. */
export function useShapeUpdate(rowId: string, shapeId: string): ShapeUpdate {
  const { store } = useEditor();
  return useCallback(
    (edit, continuous) => store.getState().updateShape(rowId, shapeId, edit, continuous),
    [store, rowId, shapeId],
  );
}
