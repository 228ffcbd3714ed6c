import { type RefObject, useEffect } from "react";

/** Banners come and go above the area. What it shows stays where it is in the window. */
export function useSteadyPlace(area: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const element = area.current;
    if (!element) return undefined;
    let { top } = element.getBoundingClientRect();
    const observer = new ResizeObserver(() => {
      const moved = element.getBoundingClientRect().top - top;
      top += moved;
      element.scrollBy(0, moved);
    });
    observer.observe(element);
    return () => observer.disconnect();
  }, [area]);
}
