import { Menu as Base } from "@base-ui/react/menu";
import {
  type ReactElement,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { createPortal } from "react-dom";
import { endPress } from "#page/lib/presses.ts";
import { Button } from "../Button.tsx";
import { Chevron } from "./Chevron.tsx";
import { useFocusHome } from "./FocusHome.ts";
import { INSIDE_PAGE } from "./insidePage.ts";
import { TextMenuItem } from "./MenuItems.tsx";
import styles from "./Menu.module.css";
import { useClosingAtOnce } from "./useClosingAtOnce.ts";

interface MenuProps {
  readonly label: string;
  readonly trigger: ReactElement;
  /** Longer entries, as some languages have them, widen the menu. */
  readonly width?: number;
  readonly placement?: "below" | "above";
  readonly align?: "center" | "start" | "end";
  readonly disabled?: boolean;
  readonly children: ReactNode;
}

/** A menu that its trigger opens. Choosing an entry closes it. */
export function Menu(props: MenuProps): ReactElement {
  const home = useFocusHome();
  const trigger = useRef<HTMLButtonElement>(null);
  return (
    <Base.Root disabled={props.disabled ?? false} modal={false} {...useClosingAtOnce()}>
      <Base.Trigger ref={trigger} render={props.trigger} />
      <Base.Portal>
        <Base.Positioner
          className={styles.positioner}
          side={props.placement === "above" ? "top" : "bottom"}
          align={props.align ?? "center"}
          sideOffset={4}
          // A banner that comes above its button must not put another entry under the pointer.
          disableAnchorTracking
          // Measured once, it must be in the window: the page begins below the menu bar.
          positionMethod="fixed"
          {...INSIDE_PAGE}
        >
          <Base.Popup
            data-takes-keys
            // The trigger's text names the menu unless its own name is taken away.
            aria-labelledby={undefined}
            aria-label={props.label}
            className={styles.popup}
            style={{ minWidth: props.width }}
            onClick={endPress}
            finalFocus={(closedBy) => {
              leaveTo(home(closedBy) ?? trigger.current);
              return false;
            }}
          >
            <Entries>{props.children}</Entries>
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  );
}

/** Gives the focus back once the menu is gone, unless what an entry opened has taken it. */
function leaveTo(next: Element | null): void {
  queueMicrotask(() => {
    if (document.activeElement !== document.body) return;
    if (next instanceof HTMLElement) next.focus({ preventScroll: true });
  });
}

interface PointMenuProps {
  readonly label: string;
  /** A point of the window. */
  readonly at: { readonly x: number; readonly y: number };
  readonly width?: number;
  readonly onClose: () => void;
  readonly children: ReactNode;
}

/** A menu at a point, open for as long as its owner shows it. */
export function PointMenu(props: PointMenuProps): ReactElement {
  // Fixed at the top of the page: a dialog that is moved or scaled would carry the point with it.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const home = useFocusHome();
  const [before] = useState(() => document.activeElement);
  const leave = useEffectEvent(() => leaveTo(home() ?? before));
  useLayoutEffect(() => () => leave(), []);
  return (
    <>
      {createPortal(
        <span
          ref={setAnchor}
          aria-hidden
          className={styles.anchor}
          style={{ left: props.at.x, top: props.at.y }}
        />,
        document.body,
      )}
      <Base.Root
        open={anchor !== null}
        modal={false}
        onOpenChange={(open) => {
          if (!open) props.onClose();
        }}
      >
        <Base.Portal>
          <Base.Positioner
            className={styles.positioner}
            anchor={anchor}
            side="bottom"
            align="start"
            {...INSIDE_PAGE}
            collisionAvoidance={{ side: "shift", align: "shift", fallbackAxisSide: "none" }}
          >
            <Base.Popup
              data-takes-keys
              aria-label={props.label}
              className={styles.popup}
              style={{ minWidth: props.width }}
              onClick={endPress}
              finalFocus={false}
              onKeyDown={(event) => {
                if (event.key !== "Tab") return;
                // The next control may be far off: the focus goes back as after Escape.
                event.preventDefault();
                props.onClose();
              }}
            >
              <Entries>{props.children}</Entries>
            </Base.Popup>
          </Base.Positioner>
        </Base.Portal>
      </Base.Root>
    </>
  );
}

/** What the menu is about stays under it, for as long as these are shown. */
function Entries({ children }: { readonly children: ReactNode }): ReactNode {
  useEffect(keepScrolled, []);
  return children;
}

/** The wheel scrolls menus alone. Returns what ends that. */
function keepScrolled(): () => void {
  const turn = (event: WheelEvent) => {
    if (event.target instanceof Element && event.target.closest('[role="menu"]')) return;
    event.preventDefault();
    event.stopPropagation();
  };
  const options = { capture: true, passive: false };
  window.addEventListener("wheel", turn, options);
  return () => window.removeEventListener("wheel", turn, options);
}

interface PresetMenuProps<Value extends string | number> {
  readonly label: string;
  readonly options: readonly Value[];
  readonly format?: (value: Value) => string;
  readonly onPick: (value: Value) => void;
  readonly disabled?: boolean;
}

/** A chevron beside a field that lists values to pick. */
export function PresetMenu<Value extends string | number>(
  props: PresetMenuProps<Value>,
): ReactElement {
  const format = props.format ?? String;
  return (
    <Menu
      label={props.label}
      width={88}
      placement="above"
      disabled={props.disabled ?? false}
      trigger={
        <Button look="ghost" size="tiny" aria-label={props.label} className={styles.presetTrigger}>
          <Chevron />
        </Button>
      }
    >
      {props.options.map((value) => (
        <TextMenuItem key={value} onClick={() => props.onPick(value)}>
          <span className={styles.figures}>{format(value)}</span>
        </TextMenuItem>
      ))}
    </Menu>
  );
}
