import type { ReactElement } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { withKeys } from "#page/lib/commandKeys.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { useEditor } from "../EditorContext.ts";
import type { SelectedShapes } from "./useSelectedShapes.ts";

/** What can be done to the selected shapes as a whole. */
export function SelectionActions({ row, shape, isAlone }: SelectedShapes): ReactElement {
  const { store } = useEditor();
  const actions = store.getState();
  return (
    <>
      <IconButton
        label={withKeys(t("Bring to front"), "bringToFront")}
        icon="front"
        disabled={isAlone && row.shapes.at(-1)?.id === shape.id}
        onClick={actions.bringSelectionToFront}
      />
      <IconButton
        label={withKeys(t("Send to back"), "sendToBack")}
        icon="back"
        disabled={isAlone && row.shapes[0]?.id === shape.id}
        onClick={actions.sendSelectionToBack}
      />
      <IconButton
        label={withKeys(t("Duplicate"), "duplicate")}
        icon="duplicate"
        onClick={actions.duplicateSelection}
      />
      <IconButton
        destructive
        label={withKeys(t("Delete"), "delete")}
        icon="trash"
        onClick={actions.deleteSelection}
      />
    </>
  );
}
