import type { ReactElement } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { withKeys } from "#page/lib/commandKeys.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { useEditor } from "../EditorContext.ts";

interface SelectionActionsProps {
  readonly canBringToFront: boolean;
  readonly canSendToBack: boolean;
}

/** What can be done to the selected shapes as a whole. */
export function SelectionActions(props: SelectionActionsProps): ReactElement {
  const { store } = useEditor();
  const actions = store.getState();
  return (
    <>
      <IconButton
        label={withKeys(t("Bring to front"), "bringToFront")}
        icon="front"
        disabled={!props.canBringToFront}
        onClick={actions.bringSelectionToFront}
      />
      <IconButton
        label={withKeys(t("Send to back"), "sendToBack")}
        icon="back"
        disabled={!props.canSendToBack}
        onClick={actions.sendSelectionToBack}
      />
      <IconButton
        label={t("Duplicate (Ctrl+D)")}
        icon="duplicate"
        onClick={actions.duplicateSelection}
      />
      <IconButton
        destructive
        label={`${t("Delete")} (Del)`}
        icon="trash"
        onClick={actions.deleteSelection}
      />
    </>
  );
}
