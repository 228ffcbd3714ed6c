/*
 * Shows a message as an alert in place of the import plan, with a focused Close button as the only
 * action, so that the Enter key is enough to leave.
 */
import type { ReactElement } from "react";
import { arrange, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import styles from "./import.module.css";

interface NoticeProps {
  readonly message: string;
  readonly onClose: () => void;
}

/** Why there is nothing to import. */
export function Notice({ message, onClose }: NoticeProps): ReactElement {
  return (
    <>
      <p role="alert" className={styles.notice}>
        {arrange(message)}
      </p>
      <footer className={styles.buttons}>
        <Button autoFocus onClick={onClose}>
          {t("Close")}
        </Button>
      </footer>
    </>
  );
}
