import { Dialog } from "@base-ui/react/dialog";
import { type ReactElement, type ReactNode, useContext, useState } from "react";
import { classes } from "./classes.ts";
import { DialogTurn } from "./DialogTurn.ts";
import { FocusHome, NO_FOCUS_HOME, useFocusHome } from "./menus/FocusHome.ts";
import { leaveFocus } from "./keepFocus.ts";
import styles from "./dialogs.module.css";

interface ModalProps {
  /** The panel's name for assistive technology; it shows no title of its own. */
  readonly label: string;
  /** Called on Escape; without it Escape does nothing. */
  readonly onDismiss?: (() => void) | undefined;
  readonly className?: string | undefined;
  readonly backdropClassName?: string | undefined;
  readonly children: ReactNode;
}

/** A modal panel, open for as long as its owner shows it. Closing is always the owner's act. */
export function Modal(props: ModalProps): ReactElement {
  // The panel that opened last is on top.
  return <Panel key={useContext(DialogTurn)} {...props} />;
}

function Panel(props: ModalProps): ReactElement {
  // Asked before the panel is on the page: a field inside may take the focus as it appears.
  const [before] = useState(() => document.activeElement);
  const home = useFocusHome();
  return (
    <Dialog.Root
      open
      disablePointerDismissal
      onOpenChange={(_, details) => {
        details.cancel();
        if (details.reason === "escape-key") props.onDismiss?.();
      }}
    >
      <Dialog.Portal>
        <Dialog.Backdrop
          forceRender
          className={props.backdropClassName ?? styles.backdrop}
          onMouseDown={leaveFocus}
        />
        <Dialog.Popup
          aria-label={props.label}
          data-takes-keys
          className={classes(styles.popup, props.className)}
          finalFocus={() => focusAfter(before, home)}
        >
          <FocusHome value={NO_FOCUS_HOME}>{props.children}</FocusHome>
        </Dialog.Popup>
      </Dialog.Portal>
    </Dialog.Root>
  );
}

/** Where the focus was, if it was anywhere. An entry of a menu is gone by then. */
function focusAfter(
  before: Element | null,
  home: () => HTMLElement | null,
): HTMLElement | false | null {
  if (!(before instanceof HTMLElement) || before === document.body) return false;
  return before.isConnected ? before : home();
}
