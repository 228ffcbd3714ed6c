import { type RefObject, useEffect } from "react";
import type { EditorStore } from "../store/EditorStore.ts";
import type { RowViewport } from "../store/RowViewport.ts";
import { KNOB_STEM } from "./overlay/handles.ts";

/** How far handles stand out from their shape, in screen pixels. */
const HANDLES_REACH = KNOB_STEM + 12;

interface RowViewportOptions {
  readonly store: EditorStore;
  readonly rowId: string;
  readonly displayScale: number;
  /** The width of one screenshot, in screen pixels. */
  readonly templateWidth: number;
  /** What scrolls the row sideways, and the canvas in it. Absent while the row shows none. */
  readonly scroller: RefObject<HTMLElement | null>;
  readonly strip: RefObject<HTMLElement | null>;
}

/** Tells the store what is visible of the row, and lets it scroll there. */
export function useRowViewport(options: RowViewportOptions): void {
  const { store, rowId, displayScale, templateWidth, scroller, strip } = options;
  useEffect(() => {
    const { setRowViewport } = store.getState();
    /** From where to where the row is visible, in its own units. */
    const visible = (): readonly [number, number] => {
      if (!scroller.current || !strip.current) return [0, 0];
      const view = scroller.current.getBoundingClientRect();
      const canvas = strip.current.getBoundingClientRect();
      const left = Math.max(view.left, canvas.left) - canvas.left;
      const right = Math.min(view.right, canvas.right) - canvas.left;
      return [left / displayScale, right / displayScale];
    };
    const viewport: RowViewport = {
      visibleCenterX: () => {
        const [left, right] = visible();
        return (left + right) / 2;
      },
      shows: (x) => {
        const [left, right] = visible();
        return left <= x && x <= right;
      },
      scrollToTemplate: (index) => {
        if (!scroller.current || !strip.current) return;
        const section = scroller.current.closest("[data-row-id]");
        section?.scrollIntoView({ block: "center", inline: "nearest" });
        const view = scroller.current.getBoundingClientRect();
        const center = strip.current.getBoundingClientRect().left + (index + 0.5) * templateWidth;
        scroller.current.scrollLeft += center - (view.left + view.right) / 2;
      },
      reveal: ({ x, y, width, height }) => {
        const mark = document.createElement("div");
        mark.style.position = "absolute";
        mark.style.left = `${x * displayScale}px`;
        mark.style.top = `${y * displayScale}px`;
        mark.style.width = `${width * displayScale}px`;
        mark.style.height = `${height * displayScale}px`;
        mark.style.scrollMargin = `${HANDLES_REACH}px`;
        strip.current?.append(mark);
        mark.scrollIntoView({ block: "nearest", inline: "nearest" });
        mark.remove();
      },
    };
    setRowViewport(rowId, viewport);
    return () => setRowViewport(rowId, undefined);
  }, [store, rowId, displayScale, templateWidth, scroller, strip]);
}
