import { type RefObject, useEffect } from "react";
import type { EditorStore } from "../store/EditorStore.ts";
import type { RowViewport } from "../store/selectionActions.ts";

interface RowViewportOptions {
  readonly store: EditorStore;
  readonly rowId: string;
  readonly displayScale: number;
  /** Of one screenshot, in screen pixels. */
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
        const { scrollLeft, clientWidth } = scroller.current;
        const right = Math.min(scrollLeft + clientWidth, strip.current.offsetWidth);
        return (scrollLeft + right) / 2 / displayScale;
      },
      scrollToTemplate: (index) => {
        const element = scroller.current;
        if (!element) return;
        element.closest("[data-row-id]")?.scrollIntoView({ block: "center", inline: "nearest" });
        element.scrollLeft = (index + 0.5) * templateWidth - element.clientWidth / 2;
      },
    };
    setRowViewport(rowId, viewport);
    return () => setRowViewport(rowId, undefined);
  }, [store, rowId, displayScale, templateWidth, scroller, strip]);
}
