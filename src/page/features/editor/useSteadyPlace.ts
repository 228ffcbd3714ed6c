import { type RefObject, useEffect } from "react";
import { heldPress } from "#page/lib/heldPress.ts";

/**
 * Banners come and go above the area. What one has scrolled to, or is just dragging, stays where it is
 * in the window; at its top the area moves, so that its first row's header is never covered.
 */
export function useSteadyPlace(area: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const element = area.current;
    if (!element) return undefined;
    let { top } = element.getBoundingClientRect();
    const observer = new ResizeObserver(() => {
      const moved = element.getBoundingClientRect().top - top;
      top += moved;
      if (element.scrollTop > 0 || heldPress() !== undefined) element.scrollBy(0, moved);
    });
    observer.observe(element);
    return () => observer.disconnect();
  }, [area]);
}
