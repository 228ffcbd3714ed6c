/*
 * Asks whether to restart now or later after the language was changed. The open project is saved
 * first, and the host is asked to restart only if that succeeded; otherwise the dialog stays open
 * with the reason.
 */
import { type ReactElement, useState } from "react";
import { failureText } from "#domain/core/failureText.ts";
import { arrange, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Modal } from "#page/ui/Modal.tsx";
import styles from "./RestartPrompt.module.css";

interface RestartPromptProps {
  /** Saves the open project; false when that failed. */
  readonly saveOpenProject: () => Promise<boolean>;
  /**
   * Called for "Later" and when the dialog is dismissed; neither takes the language choice back.
   */
  readonly onClose: () => void;
}

/** Offers to restart for a new language of the interface. */
export function RestartPrompt({ saveOpenProject, onClose }: RestartPromptProps): ReactElement {
  const [failure, setFailure] = useState<string>();
  const restart = async () => {
    // A second try starts without the message of the first.
    setFailure(undefined);
    try {
      // The order matters: restarting before the save has ended could lose work. A false result
      // stops here with a text of its own, while a rejection of either call goes to the catch
      // below.
      if (await saveOpenProject()) await host.restartApp();
      else setFailure("The project couldn't be saved. Fix the save error before restarting.");
    } catch (error) {
      setFailure(failureText(error));
    }
  };
  return (
    <Modal label={t("Restart to change language")} onDismiss={onClose} className={styles.prompt}>
      <h2 className={styles.title}>{t("Restart to change language")}</h2>
      <p>{t("The interface language will switch the next time Zentarro launches.")}</p>
      {failure !== undefined && (
        <p role="alert" className={styles.failure}>
          {arrange(failure)}
        </p>
      )}
      <div className={styles.buttons}>
        <Button onClick={onClose}>{t("Later")}</Button>
        <Button look="primary" onClick={() => void restart()}>
          {t("Restart Now")}
        </Button>
      </div>
    </Modal>
  );
}
