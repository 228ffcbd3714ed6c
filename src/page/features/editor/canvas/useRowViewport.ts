import { type RefObject, useEffect } from "react";
import type { EditorStore } from "../store/EditorStore.ts";
import type { RowViewport } from "../store/RowViewport.ts";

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
    const viewport: RowViewport = {
      visibleCenterX: () => {
        if (!scroller.current || !strip.current) return 0;
        const view = scroller.current.getBoundingClientRect();
        const canvas = strip.current.getBoundingClientRect();
        const left = Math.max(view.left, canvas.left);
        const right = Math.min(view.right, canvas.right);
        return ((left + right) / 2 - canvas.left) / displayScale;
      },
      scrollToTemplate: (index) => {
        if (!scroller.current || !strip.current) return;
        const section = scroller.current.closest("[data-row-id]");
        section?.scrollIntoView({ block: "center", inline: "nearest" });
        const view = scroller.current.getBoundingClientRect();
        const center = strip.current.getBoundingClientRect().left + (index + 0.5) * templateWidth;
        scroller.current.scrollLeft += center - (view.left + view.right) / 2;
      },
    };
    setRowViewport(rowId, viewport);
    return () => setRowViewport(rowId, undefined);
  }, [store, rowId, displayScale, templateWidth, scroller, strip]);
}
