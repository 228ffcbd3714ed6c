import { Dialog } from "@base-ui/react/dialog";
import {
  type ReactElement,
  type ReactNode,
  type RefObject,
  useContext,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { useOwnPresses } from "#page/lib/presses.ts";
import { classes } from "./classes.ts";
import { DialogTurn } from "./DialogTurn.ts";
import { FocusHome, NO_FOCUS_HOME, useFocusHome } from "./menus/FocusHome.ts";
import { isArea, leaveFocus } from "./keepFocus.ts";
import styles from "./dialogs.module.css";

interface ModalProps {
  /** The panel's name for assistive technology; it shows no title of its own. */
  readonly label: string;
  /** What it shows, where one thing follows another in it. */
  readonly screen?: string | undefined;
  /**
   * Whether work is under way in it. No button takes the focus by itself then: the next key, meant for
   * something else, would end that.
   */
  readonly isWorking?: boolean;
  /** Called on Escape; without it Escape does nothing. */
  readonly onDismiss?: (() => void) | undefined;
  readonly className?: string | undefined;
  readonly backdropClassName?: string | undefined;
  readonly children: ReactNode;
}

/** A modal panel, open for as long as its owner shows it. Closing is always the owner's act. */
export function Modal(props: ModalProps): ReactElement {
  const isOpen = useRef(false);
  useLayoutEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  // The panel that opened last is on top.
  return <Panel key={useContext(DialogTurn)} isOpen={isOpen} {...props} />;
}

interface PanelProps extends ModalProps {
  /** Still true when this panel goes because it comes to the front as a new one. */
  readonly isOpen: RefObject<boolean>;
}

function Panel(props: PanelProps): ReactElement {
  // Asked before the panel is on the page: a field inside may take the focus as it appears.
  const [before] = useState(() => ({
    focused: document.activeElement,
    byKeyboard: document.activeElement?.matches(":focus-visible") === true,
  }));
  const home = useFocusHome();
  const popup = useRef<HTMLDivElement>(null);
  useOwnPresses(props.screen);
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
          ref={popup}
          aria-label={props.label}
          data-takes-keys
          className={classes(styles.popup, props.className)}
          initialFocus={props.isWorking ? popup : true}
          finalFocus={() => !props.isOpen.current && giveBack(focusAfter(before, home))}
        >
          <FocusHome value={NO_FOCUS_HOME}>{props.children}</FocusHome>
        </Dialog.Popup>
      </Dialog.Portal>
    </Dialog.Root>
  );
}

/** The dialog that comes in this one's place may have a field that takes the focus first. */
function giveBack(heir: HTMLElement | false | null): false | null {
  if (!heir) return heir;
  queueMicrotask(() => {
    const isTaken = document.activeElement?.closest("[data-takes-keys]");
    if (!isTaken) heir.focus({ preventScroll: true });
  });
  return false;
}

interface FocusBefore {
  readonly focused: Element | null;
  readonly byKeyboard: boolean;
}

/** Where the focus was, if it was anywhere. An entry of a menu is gone by then. */
function focusAfter(
  { focused, byKeyboard }: FocusBefore,
  home: ReturnType<typeof useFocusHome>,
): HTMLElement | false | null {
  if (!(focused instanceof HTMLElement) || focused === document.body) return false;
  if (!focused.isConnected) return home(byKeyboard ? "keyboard" : undefined);
  return !isArea(focused) && focused;
}
