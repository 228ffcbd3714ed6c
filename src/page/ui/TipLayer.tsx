import { Tooltip } from "@base-ui/react/tooltip";
import { type ReactElement, useEffect, useState } from "react";
import { arrange } from "../lib/interfaceLanguage.ts";
import { INSIDE_PAGE } from "./menus/insidePage.ts";
import styles from "./TipLayer.module.css";

/** How long the pointer rests on a control before its tooltip opens, the same in the whole window. */
export const TIP_DELAY_MS = 500;

/** Its tooltip would lie over what it has opened. */
const WITH_OPEN_POPUP = "[aria-haspopup][aria-expanded=true]";

interface ShownTip {
  readonly anchor: HTMLElement;
  readonly label: string | undefined;
}

/** The tooltip of the control on which the mouse rests. */
export function TipLayer(): ReactElement {
  const [isOpen, setIsOpen] = useState(false);
  const [tip, setTip] = useState<ShownTip>();
  useEffect(
    () =>
      watchRest(
        (anchor) => {
          setTip({ anchor, label: anchor.dataset["tip"] });
          setIsOpen(true);
        },
        () => setIsOpen(false),
      ),
    [],
  );
  return (
    <Tooltip.Root open={isOpen}>
      <Tooltip.Portal>
        <Tooltip.Positioner
          anchor={tip?.anchor}
          className={styles.positioner}
          sideOffset={6}
          {...INSIDE_PAGE}
        >
          <Tooltip.Popup className={styles.popup}>{tip?.label && arrange(tip.label)}</Tooltip.Popup>
        </Tooltip.Positioner>
      </Tooltip.Portal>
    </Tooltip.Root>
  );
}

/** Tells of each control with a tooltip on which the mouse rests, and when it leaves or works. */
function watchRest(onRest: (control: HTMLElement) => void, onEnd: () => void): () => void {
  const listening = new AbortController();
  const { signal } = listening;
  let control: HTMLElement | null = null;
  let timer: number | undefined;
  let at: string | undefined;

  const end = () => {
    window.clearTimeout(timer);
    timer = undefined;
    onEnd();
  };
  const onPointer = (event: PointerEvent) => {
    const place = `${event.clientX} ${event.clientY}`;
    const isResting = place === at;
    at = place;
    const over = event.pointerType === "mouse" ? controlUnder(event) : null;
    // A control that the page has brought under the resting mouse wasn't looked for.
    const under = isResting && over !== control ? null : over;
    // Once it has opened, or a press has ended it, only another control brings the next one.
    if (under === control && timer === undefined) return;
    if (under !== control) end();
    control = under;
    window.clearTimeout(timer);
    timer = under ? window.setTimeout(open, TIP_DELAY_MS, under) : undefined;
  };
  const open = (under: HTMLElement) => {
    timer = undefined;
    if (under.isConnected && !under.matches(WITH_OPEN_POPUP)) onRest(under);
  };

  document.addEventListener("pointerover", onPointer, { signal, capture: true });
  document.addEventListener("pointermove", onPointer, { signal, capture: true });
  document.addEventListener("pointerdown", end, { signal, capture: true });
  document.addEventListener("keydown", end, { signal, capture: true });
  document.documentElement.addEventListener(
    "pointerleave",
    () => {
      control = null;
      end();
    },
    { signal },
  );
  return () => {
    window.clearTimeout(timer);
    listening.abort();
  };
}

/** A disabled control lets the mouse through to what it lies in, and says what it is all the same. */
function controlUnder({ target, clientX: x, clientY: y }: PointerEvent): HTMLElement | null {
  if (!(target instanceof Element)) return null;
  for (const disabled of target.querySelectorAll<HTMLElement>(":scope > [data-tip]:disabled")) {
    const { left, right, top, bottom } = disabled.getBoundingClientRect();
    if (x >= left && x < right && y >= top && y < bottom) return disabled;
  }
  return target.closest<HTMLElement>("[data-tip]");
}
