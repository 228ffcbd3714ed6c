import { type ReactElement, useRef } from "react";
import type { ShapeType } from "#domain/document/shapes/shapeTypes.ts";
import { useFilePicker } from "#page/lib/filePickers.tsx";
import { t } from "#page/lib/interfaceLanguage.ts";
import type { EditorStore } from "./store/EditorStore.ts";
import type { ShapePlace } from "./store/newShapePlace.ts";

interface ShapeInsertion {
  /** The hidden input for pictures, placed by the caller in its view. */
  readonly input: ReactElement;
  /** Adds what the user has picked from a list of shapes. */
  readonly insert: (type: ShapeType, place?: ShapePlace) => void;
}

/** An image couldn't be seen without its picture, so that is picked first. */
export function useShapeInsertion(store: EditorStore): ShapeInsertion {
  const place = useRef<ShapePlace>(undefined);
  const picker = useFilePicker(t("Choose image file"), (file) =>
    store.getState().insertImage(file, place.current),
  );
  return {
    input: picker.input,
    insert: (type, at) => {
      if (type !== "image") {
        store.getState().insertShape(type, at);
        return;
      }
      // A text that is being written ends here, as it does where a shape comes at once.
      store.getState().commitPendingEdits();
      place.current = at;
      picker.open();
    },
  };
}
