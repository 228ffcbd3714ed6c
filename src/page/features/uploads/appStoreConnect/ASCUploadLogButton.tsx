/*
 * Offers a button that has the host export the upload log, and shows the reason beside it if that
 * fails. The button is disabled during the export, so a second one can't be started from it
 * meanwhile.
 */
import { type ReactElement, useState } from "react";
import { failureWording } from "#domain/core/WordedError.ts";
import type { Wording } from "#domain/core/Wording.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import styles from "./ASCUploadLogButton.module.css";

/** Saves what the last uploads did, to read or to send to someone who can help. */
export function ASCUploadLogButton(): ReactElement {
  const [isSaving, setIsSaving] = useState(false);
  const [error, setError] = useState<Wording>();
  const save = async () => {
    // An old error goes away before the new attempt, not after it.
    setError(undefined);
    setIsSaving(true);
    try {
      await host.appStoreConnect.exportUploadLog();
    } catch (failure) {
      setError(failureWording(failure));
    }
    // The catch above doesn't rethrow, so this is reached after a failure too and the button can
    // be used again.
    setIsSaving(false);
  };
  return (
    <span className={styles.place}>
      <Button disabled={isSaving} onClick={() => void save()}>
        {t("Save Upload Log…")}
      </Button>
      {error !== undefined && (
        <span role="alert" className={styles.problem}>
          {message(error)}
        </span>
      )}
    </span>
  );
}
