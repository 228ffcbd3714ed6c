import type { ReactElement } from "react";
import { t } from "../../../lib/interfaceLanguage.ts";
import { DashedAddButton } from "../DashedAddButton.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import styles from "./AddRowButton.module.css";

/** The empty place below the last row. */
export function AddRowButton({ store }: { readonly store: EditorStore }): ReactElement {
  return (
    <div className={styles.strip}>
      <DashedAddButton
        label={t("Add new row")}
        width="100%"
        height={64}
        onClick={() => store.getState().addRow()}
      />
    </div>
  );
}
