import {
  type RefObject,
  type UIEvent,
  useCallback,
  useEffect,
  useLayoutEffect,
  useRef,
} from "react";
import { endPress } from "#page/lib/presses.ts";

interface RowPlaceOptions {
  readonly section: RefObject<HTMLElement | null>;
  /** What scrolls the row sideways: another element for each way to show it, and none at times. */
  readonly scroller: RefObject<HTMLElement | null>;
  /** The way from one screenshot to the next, in screen pixels. */
  readonly pitch: number;
  /** Where the row is among the others, and how it is shown. */
  readonly index: number;
  readonly isCollapsed: boolean;
  readonly isPreviewing: boolean;
  readonly isSelected: boolean;
  readonly templateCount: number;
}

/** Keeps a row where the user has it, however it is shown, and brings a new one into view. */
export function useRowPlace(options: RowPlaceOptions) {
  const { section, scroller, pitch, index, isCollapsed, isPreviewing, templateCount } = options;
  /** How many screenshots lie before those in view. */
  const place = useRef(0);
  /** How far the page could return there. */
  const returned = useRef(0);
  const release = useRef<() => void>(undefined);
  const latestPitch = useRef(pitch);
  useLayoutEffect(() => {
    latestPitch.current = pitch;
  }, [pitch]);

  // An element that is new, or has another place on the page, is scrolled to its start.
  useLayoutEffect(() => {
    if (!scroller.current) return;
    scroller.current.scrollTo({ left: place.current * latestPitch.current });
    returned.current = scroller.current.scrollLeft;
  }, [scroller, index, isCollapsed, isPreviewing]);

  useLayoutEffect(() => {
    release.current?.();
    release.current = undefined;
  }, [index, templateCount]);

  // Only a row that was just made comes selected.
  const isNew = useRef(options.isSelected);
  useEffect(() => {
    if (!isNew.current) return;
    // The rest of a double-click would meet what comes under the pointer.
    endPress();
    section.current?.scrollIntoView({ block: "nearest", inline: "nearest" });
  }, [section]);

  /** Keeps a part of the row in its place in the window while the row moves or grows. */
  const hold = useCallback(
    (part: Element): void => {
      release.current = heldInWindow(part, scroller);
    },
    [scroller],
  );

  return {
    onScroll: ({ currentTarget: { scrollLeft } }: UIEvent): void => {
      if (scrollLeft === returned.current) return;
      place.current = scrollLeft / pitch;
      returned.current = scrollLeft;
    },
    hold,
  };
}

/** The result scrolls the element back to where it is now. */
function heldInWindow(part: Element, scroller: RefObject<HTMLElement | null>): () => void {
  const before = part.getBoundingClientRect();
  return () => {
    const after = part.getBoundingClientRect();
    const main = part.closest("main");
    if (main) main.scrollTop += after.top - before.top;
    if (scroller.current) scroller.current.scrollLeft += after.left - before.left;
    // At the end of the page it can't follow: a double-click would press something else.
    const { top, left } = part.getBoundingClientRect();
    if (Math.hypot(top - before.top, left - before.left) > 2) endPress();
  };
}
