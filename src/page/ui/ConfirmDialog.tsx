/*
 * Draws an alert that is open for as long as its owner renders it. Escape, the cancel button and
 * the confirm button all end in `onClose`, upon which the owner has to stop rendering it. Its own
 * open state never changes.
 */
import { AlertDialog } from "@base-ui/react/alert-dialog";
import { type ReactElement, useRef, useState } from "react";
import { useOwnPresses } from "../lib/presses.ts";
import { t } from "../lib/interfaceLanguage.ts";
import { Button } from "./Button.tsx";
import { classes } from "./classes.ts";
import { isArea, leaveFocus } from "./keepFocus.ts";
import { Sentence } from "./Sentence.tsx";
import styles from "./dialogs.module.css";

interface ConfirmDialogProps {
  readonly title: string;
  readonly message: string;
  /** Why the last answer came to nothing. */
  readonly failure?: string | undefined;
  readonly confirmLabel: string;
  /** Stands in place of "Cancel". */
  readonly cancelLabel?: string;
  readonly onConfirm: () => void;
  /** Called whenever the alert closes, after `onConfirm` too. */
  readonly onClose: () => void;
}

/** The alert before a destructive action. It opens on "Cancel", so Enter right away cancels. */
export function ConfirmDialog(props: ConfirmDialogProps): ReactElement {
  const cancel = useRef<HTMLButtonElement>(null);
  useOwnPresses();
  // Asked once, in the state initializer, before the alert takes the focus; later the active
  // element would be one of its own buttons. If the focus came from an area, `finalFocus` is false
  // and the focus isn't moved back on closing.
  const [isFromArea] = useState(() => isArea(document.activeElement));
  const confirm = () => {
    // The action runs before the owner is told to close. If it throws, `onClose` isn't called.
    props.onConfirm();
    props.onClose();
  };
  return (
    <AlertDialog.Root
      open
      onOpenChange={(_, details) => {
        // `open` is fixed, so the change is cancelled here and the owner decides by way of
        // `onClose`.
        details.cancel();
        props.onClose();
      }}
    >
      <AlertDialog.Portal>
        <AlertDialog.Backdrop forceRender className={styles.backdrop} onMouseDown={leaveFocus} />
        <AlertDialog.Popup
          data-takes-keys
          className={classes(styles.popup, styles.alert)}
          initialFocus={cancel}
          finalFocus={!isFromArea}
        >
          <AlertDialog.Title className={styles.title}>{props.title}</AlertDialog.Title>
          <AlertDialog.Description className={styles.message}>
            <Sentence text={props.message} />
          </AlertDialog.Description>
          {props.failure !== undefined && (
            <p role="alert" className={styles.failure}>
              {props.failure}
            </p>
          )}
          <div className={styles.buttons}>
            <Button ref={cancel} onClick={props.onClose}>
              {props.cancelLabel ?? t("Cancel")}
            </Button>
            <Button look="destructive" onClick={confirm}>
              {props.confirmLabel}
            </Button>
          </div>
        </AlertDialog.Popup>
      </AlertDialog.Portal>
    </AlertDialog.Root>
  );
}
