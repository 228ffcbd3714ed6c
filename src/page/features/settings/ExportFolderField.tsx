/*
 * Shows, changes and clears the export folder that the host keeps. The state here is a mere copy
 * of it, changed only after the host has answered; a failed call is logged and leaves the display
 * as it was.
 */
import { type ReactElement, useEffect, useState } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import styles from "./ExportFolderField.module.css";
import { Field } from "./paneLayout.tsx";

/** The folder for all exports, which the host keeps. Without one, each export asks. */
export function ExportFolderField(): ReactElement {
  // Empty means no folder, and shows "Ask each time".
  const [folder, setFolder] = useState("");
  useEffect(() => {
    host.exportFolder().then(setFolder, logFailure);
  }, []);
  const clear = () => host.clearExportFolder().then(() => setFolder(""), logFailure);
  // Null means that the user chose nothing, so the folder shown before stays: a choice of
  // "/home/ada/Shots" followed by null still shows "/home/ada/Shots".
  const choose = () =>
    host.chooseExportFolder().then((chosen) => chosen !== null && setFolder(chosen), logFailure);
  return (
    <Field label={t("Export folder")}>
      {folder ? (
        <>
          <span className={styles.folder} data-tip={folder}>
            <bdi dir="ltr">{folder}</bdi>
          </span>
          <IconButton label={t("Clear export folder")} icon="close" onClick={() => void clear()} />
        </>
      ) : (
        <span className={styles.none}>{t("Ask each time")}</span>
      )}
      <Button onClick={() => void choose()}>{t("Choose…")}</Button>
    </Field>
  );
}

function logFailure(error: unknown): void {
  console.error("The export folder couldn't be read or changed", error);
}
