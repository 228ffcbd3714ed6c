import type { ReactElement } from "react";
import { Wording } from "#domain/core/Wording.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Modal } from "#page/ui/Modal.tsx";
import { LinkedText } from "./LinkedText.tsx";
import styles from "./UploadFailureDetails.module.css";

interface UploadFailureDetailsProps {
  /** The details as paragraphs. */
  readonly details: readonly Wording[];
  readonly onClose: () => void;
}

/** The whole text of a failure, to read or to send to someone who can help. */
export function UploadFailureDetails({
  details,
  onClose,
}: UploadFailureDetailsProps): ReactElement {
  // The copy is in English, for whoever helps.
  const copy = () => {
    host.copyText(details.map(Wording.english).join("\n\n")).catch((error: unknown) => {
      console.error("The failure's details couldn't be copied", error);
    });
  };
  return (
    <Modal label={t("Upload failure details")} onDismiss={onClose} className={styles.sheet}>
      <h2 className={styles.title}>{t("Upload failure details")}</h2>
      {/* The arrow keys scroll it. */}
      <pre tabIndex={0} className={styles.details}>
        <LinkedText text={details.map(message).join("\n\n")} />
      </pre>
      <div className={styles.buttons}>
        <Button onClick={copy}>{t("Copy")}</Button>
        <Button onClick={onClose}>{t("Close")}</Button>
      </div>
    </Modal>
  );
}
