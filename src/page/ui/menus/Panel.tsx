import { Popover } from "@base-ui/react/popover";
import { type ReactElement, type ReactNode, useEffect, useRef, useState } from "react";
import { FocusHome, NO_FOCUS_HOME } from "./FocusHome.ts";
import { GAP, INSIDE_PAGE } from "./insidePage.ts";
import styles from "./Panel.module.css";

/** The mark of a trailing sidebar: a panel opened from inside it opens on its left. */
export const SIDEBAR = { "data-sidebar": "" } as const;
const PANEL = { "data-panel": "" } as const;

interface Placement {
  readonly trigger: Element | null;
  /** The trigger's width as the panel opens: it may show what is chosen there, at any length. */
  readonly width: number;
  readonly side: "top" | "left" | "right";
  readonly align: "center" | "end";
  /** The panel or sidebar beside which this panel stands. */
  readonly reference: Element | null;
}

const ABOVE = { side: "top", align: "center", reference: null } as const;

interface PanelProps {
  readonly trigger: ReactElement;
  readonly title: string;
  readonly width: number;
  /** Whether it opens from another panel, and stands next to that. */
  readonly beside?: boolean;
  readonly children: ReactNode | ((close: () => void) => ReactNode);
}

/** A popover of controls. It never takes the focus, so the editor's shortcuts go on working. */
export function Panel(props: PanelProps): ReactElement {
  const [trigger, setTrigger] = useState<HTMLElement | null>(null);
  const [open, setOpen] = useState(false);
  const [placement, setPlacement] = useState(() => placementFor(null, false));
  const { isInside, onPointerDownCapture } = usePressOrigin(open);

  const close = () => {
    setOpen(false);
    // This doesn't wait until the panel has faded: the next key may come before.
    if (isInPanel(document.activeElement)) trigger?.focus({ preventScroll: true });
  };
  const change = (next: boolean, { reason, cancel }: Popover.Root.ChangeEventDetails) => {
    // Who selects a text in an inner panel may let go outside.
    if (reason === "outside-press" && isInside()) {
      cancel();
      return;
    }
    if (reason === "escape-key") {
      close();
      return;
    }
    if (next) setPlacement(placementFor(trigger, props.beside ?? false));
    setOpen(next);
  };
  const anchor = {
    getBoundingClientRect: () => anchorRect(placement),
    ...(placement.trigger && { contextElement: placement.trigger }),
  };

  return (
    <Popover.Root open={open} onOpenChange={change}>
      <Popover.Trigger ref={setTrigger} render={props.trigger} />
      <Popover.Portal>
        <Popover.Positioner
          className={styles.positioner}
          anchor={anchor}
          side={placement.side}
          align={placement.align}
          sideOffset={GAP}
          {...INSIDE_PAGE}
          sticky
        >
          <Popover.Popup
            {...PANEL}
            aria-label={props.title}
            className={styles.popup}
            style={{ width: props.width }}
            initialFocus={false}
            onPointerDownCapture={onPointerDownCapture}
          >
            {/* It would close if a menu inside gave the focus away. */}
            <FocusHome value={NO_FOCUS_HOME}>
              {typeof props.children === "function" ? props.children(close) : props.children}
            </FocusHome>
          </Popover.Popup>
        </Popover.Positioner>
      </Popover.Portal>
    </Popover.Root>
  );
}

function isInPanel(element: Element | null): boolean {
  return element === document.body || Boolean(element?.closest("[data-panel]"));
}

interface PressOrigin {
  /** Whether the last press began in the panel or in one opened from it. */
  readonly isInside: () => boolean;
  /** Belongs on the panel's element. */
  readonly onPointerDownCapture: () => void;
}

function usePressOrigin(isOpen: boolean): PressOrigin {
  const inside = useRef(false);
  useEffect(() => {
    if (!isOpen) return undefined;
    // The page hears of each press before the panel does.
    const forget = () => {
      inside.current = false;
    };
    document.addEventListener("pointerdown", forget, true);
    return () => document.removeEventListener("pointerdown", forget, true);
  }, [isOpen]);
  return {
    isInside: () => inside.current,
    onPointerDownCapture: () => {
      inside.current = true;
    },
  };
}

function placementFor(trigger: Element | null, beside: boolean): Placement {
  const width = trigger?.getBoundingClientRect().width ?? 0;
  const parent = beside ? (trigger?.closest("[data-panel]") ?? null) : null;
  if (parent) {
    const onLeft = parent.getAttribute("data-side") === "left";
    return { trigger, width, side: onLeft ? "left" : "right", align: "end", reference: parent };
  }
  const sidebar = trigger?.closest("[data-sidebar]") ?? null;
  return sidebar
    ? { trigger, width, side: "left", align: "center", reference: sidebar }
    : { trigger, width, ...ABOVE };
}

/** The place beside a panel or sidebar: as wide as the whole of it, level with the trigger. */
function anchorRect({ trigger, width, reference }: Placement): DOMRect {
  const own = trigger?.getBoundingClientRect() ?? new DOMRect();
  if (!reference?.isConnected) {
    const start = document.documentElement.dir === "rtl" ? own.right - width : own.left;
    return new DOMRect(start, own.top, width, own.height);
  }
  const beside = reference.getBoundingClientRect();
  return new DOMRect(beside.left, own.top, beside.width, own.height);
}
