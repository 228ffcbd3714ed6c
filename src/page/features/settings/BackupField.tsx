/*
 * Starts a backup and shows whether it runs, succeeded or failed. Progress and result live in the
 * shared backup store, not in the component, so a backup goes on and stays visible while the user
 * visits another pane.
 */
import { type ReactElement, useEffect, useState } from "react";
import { useStore } from "zustand";
import { arrange, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { comeIntoView } from "#page/ui/comeIntoView.ts";
import { Told } from "#page/ui/Told.tsx";
import { backup, type BackupResult, createBackup } from "./backup.ts";
import type { PaneProps } from "./PaneProps.ts";
import { Field, Note } from "./paneLayout.tsx";
import styles from "./BackupField.module.css";

/** Saves the whole library into a file of the user's choice. */
export function BackupField({ saveOpenProject }: PaneProps): ReactElement {
  const { isRunning } = useStore(backup);
  const result = useBackupResult();
  return (
    <>
      <Field label={t("Backup")}>
        <Button disabled={isRunning} onClick={() => void createBackup(saveOpenProject)}>
          {isRunning ? t("Creating Backup…") : t("Create Backup…")}
        </Button>
      </Field>
      <Told>
        {result?.isSaved && <Note ref={comeIntoView}>{t("Backup saved successfully.")}</Note>}
      </Told>
      {result?.failure !== undefined && (
        <p ref={comeIntoView} role="alert" className={styles.failure}>
          {arrange(`Backup failed: ${result.failure}`)}
        </p>
      )}
    </>
  );
}

/** Told once: where the user was elsewhere when the backup ended, as soon as he is back. */
function useBackupResult(): BackupResult | undefined {
  // Keeps the result found on mounting. Under React's Strict Mode, development runs the cleanup
  // below once right after mounting, which empties the store; this copy still lets the message
  // appear.
  const [before] = useState(() => backup.getState().result);
  // Clears the result on leaving, so coming back doesn't tell it a second time.
  useEffect(() => () => backup.setState({ result: undefined }), []);
  const { isRunning, result = before } = useStore(backup);
  // While a new backup runs, the message of the last one is hidden.
  return isRunning ? undefined : result;
}
