import { type ReactElement, useState } from "react";
import { failureText } from "#domain/core/failureText.ts";
import { arrange, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Told } from "#page/ui/Told.tsx";
import type { PaneProps } from "./PaneProps.ts";
import { Field, Note } from "./paneLayout.tsx";
import styles from "./BackupField.module.css";

/** Saves the whole library into a file of the user's choice. */
export function BackupField({ saveOpenProject }: PaneProps): ReactElement {
  const [isRunning, setIsRunning] = useState(false);
  const [isSaved, setIsSaved] = useState(false);
  const [failure, setFailure] = useState<string>();
  const createBackup = async () => {
    setIsRunning(true);
    setIsSaved(false);
    setFailure(undefined);
    try {
      if (!(await saveOpenProject())) throw new Error("The open project couldn't be saved.");
      setIsSaved(await host.createBackup());
    } catch (error) {
      setFailure(failureText(error));
    }
    setIsRunning(false);
  };
  return (
    <>
      <Field label={t("Backup")}>
        <Button disabled={isRunning} onClick={() => void createBackup()}>
          {isRunning ? t("Creating Backup…") : t("Create Backup…")}
        </Button>
      </Field>
      <Told>{isSaved && <Note>{t("Backup saved successfully.")}</Note>}</Told>
      {failure !== undefined && (
        <p role="alert" className={styles.failure}>
          {arrange(`Backup failed: ${failure}`)}
        </p>
      )}
    </>
  );
}
