/*
 * Asks for a project name in a single field, with the titles and the starting text supplied by the
 * caller. The text lives here until Enter or the button confirms it; dismissing the dialog drops
 * it.
 */
import { type ReactElement, useState } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Modal } from "#page/ui/Modal.tsx";
import { TextField } from "#page/ui/controls/TextField.tsx";
import styles from "./ProjectNameDialog.module.css";

interface ProjectNameDialogProps {
  readonly title: string;
  readonly confirmTitle: string;
  readonly initialValue: string;
  /** Receives the text as typed. */
  readonly onConfirm: (name: string) => void;
  readonly onClose: () => void;
}

export function ProjectNameDialog(props: ProjectNameDialogProps): ReactElement {
  const [name, setName] = useState(props.initialValue);
  // Trims for the check only: "  " is refused, but " Shop " is passed on with its spaces.
  const isEmpty = name.trim() === "";
  const confirm = () => {
    // Enter gets here even while the button is disabled.
    if (isEmpty) return;
    props.onConfirm(name);
    // Closes without waiting for the change, as onConfirm gives back nothing to wait for.
    props.onClose();
  };
  return (
    <Modal label={props.title} onDismiss={props.onClose} className={styles.dialog}>
      <h2 className={styles.title}>{props.title}</h2>
      <TextField
        label={t("Project name")}
        placeholder={t("Project name")}
        value={name}
        selectOnOpen
        onChange={setName}
        onEnter={confirm}
      />
      <div className={styles.buttons}>
        <Button onClick={props.onClose}>{t("Cancel")}</Button>
        <Button look="primary" disabled={isEmpty} onClick={confirm}>
          {props.confirmTitle}
        </Button>
      </div>
    </Modal>
  );
}
