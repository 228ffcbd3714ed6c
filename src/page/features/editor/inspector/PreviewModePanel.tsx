/*
 * Stands in for a row's settings with a notice and a single button. The button ends the preview of
 * the row it was given, and RowInspector, which subscribes to the set of previewed rows, then
 * shows the sections again.
 */
import type { ReactElement } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { useEditor } from "../EditorContext.ts";
import styles from "./Inspector.module.css";

/** Stands for the settings of a row that takes no edits while it is previewed. */
export function PreviewModePanel({ rowId }: { readonly rowId: string }): ReactElement {
  // An action is read straight from the state without a subscription, as the panel shows nothing
  // that changes.
  const { setPreviewing } = useEditor().store.getState();
  return (
    <div className={styles.previewMode}>
      <h3 className={styles.previewTitle}>
        <Icon name="eye" />
        {t("Preview Mode")}
      </h3>
      <p className={styles.note}>
        {t(
          "This row is showing its templates as separate App Store-style tiles. Editing is disabled until you exit preview mode.",
        )}
      </p>
      <Button onClick={() => setPreviewing(rowId, false)}>
        <Icon name="pencil" size={12} />
        {t("Exit Preview Mode")}
      </Button>
    </div>
  );
}
