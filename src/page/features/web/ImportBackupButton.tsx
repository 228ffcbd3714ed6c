/*
 * Saves the open project, has the host import a backup, and then either reloads the page or tells
 * the outcome below the button. Saving must come first, since the reload discards what the page
 * holds in memory. Failures of both steps end in the same message line.
 */
import { type ReactElement, useState } from "react";
import { failureText } from "#domain/core/failureText.ts";
import { arrange, t } from "#page/lib/interfaceLanguage.ts";
import { Button, type ButtonProps } from "#page/ui/Button.tsx";
import styles from "./ImportBackupButton.module.css";

interface ImportBackupButtonProps {
  /** Saves the open project; false when that failed. */
  readonly saveOpenProject: () => Promise<boolean>;
  readonly look?: ButtonProps["look"];
}

interface Result {
  readonly text: string;
  readonly isFailure: boolean;
}

/** Brings projects from a backup into this browser. */
export function ImportBackupButton(props: ImportBackupButtonProps): ReactElement {
  const [isRunning, setIsRunning] = useState(false);
  const [result, setResult] = useState<Result>();
  const importBackup = async () => {
    if (!host.web) return;
    setIsRunning(true);
    setResult(undefined);
    try {
      if (!(await props.saveOpenProject())) {
        // Thrown so that the catch below reports it like a failed import; the host isn't asked for
        // a backup then.
        throw new Error("The open project couldn't be saved.");
      }
      const imported = await host.web.importBackup();
      if (imported) {
        // Every screen may show what has changed.
        location.reload();
        // Leaves the button disabled while the page reloads.
        return;
      }
      // Zero gets a message, while null falls through and leaves the line empty.
      if (imported === 0) {
        const text = t("This backup has no projects that are new or newer than the ones here.");
        setResult({ text, isFailure: false });
      }
    } catch (error) {
      setResult({ text: `Import failed: ${failureText(error)}`, isFailure: true });
    }
    setIsRunning(false);
  };
  return (
    <div>
      <Button look={props.look} disabled={isRunning} onClick={() => void importBackup()}>
        {isRunning ? t("Importing…") : t("Import Backup…")}
      </Button>
      <p role="status" className={result?.isFailure ? styles.failure : styles.result}>
        {result && arrange(result.text)}
      </p>
    </div>
  );
}
