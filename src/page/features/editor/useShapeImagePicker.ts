import { type ReactElement, useRef } from "react";
import { useFilePicker } from "#page/lib/filePickers.tsx";
import type { EditorStore } from "./store/EditorStore.ts";

interface ShapeImagePicker {
  /** The hidden input, placed by the caller in its view. */
  readonly input: ReactElement;
  /** Lets the user pick the picture of that shape. */
  readonly open: (rowId: string, shapeId: string) => void;
}

/** Picks pictures for shapes, one shape at a time. */
export function useShapeImagePicker(store: EditorStore, label: string): ShapeImagePicker {
  const target = useRef<{ readonly rowId: string; readonly shapeId: string }>(undefined);
  const picker = useFilePicker(label, (file) => {
    if (!target.current) return;
    const { rowId, shapeId } = target.current;
    void store.getState().setShapeImage(rowId, shapeId, file);
  });
  return {
    input: picker.input,
    open: (rowId, shapeId) => {
      target.current = { rowId, shapeId };
      picker.open();
    },
  };
}
