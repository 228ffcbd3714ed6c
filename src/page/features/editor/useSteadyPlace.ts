import { type RefObject, useEffect } from "react";

/** Banners come and go above the area. What it shows stays where it is in the window. */
export function useSteadyPlace(area: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const element = area.current;
    if (!element) return undefined;
    let { top } = element.getBoundingClientRect();
    const observer = new ResizeObserver(() => {
      const moved = element.getBoundingClientRect().top - top;
      if (moved === 0) return;
      top += moved;
      scrollTo(element, element.scrollTop + moved);
    });
    observer.observe(element, { box: "border-box" });
    return () => observer.disconnect();
  }, [area]);
}

/** With room below the content where it is too short to be scrolled that far. */
function scrollTo(element: HTMLElement, scrollTop: number): void {
  const shown = element.getBoundingClientRect().top - element.scrollTop;
  const end = element.lastElementChild?.getBoundingClientRect().bottom ?? shown;
  const room = Math.max(0, scrollTop + element.clientHeight - (end - shown));
  element.style.paddingBlockEnd = scrollTop > 0 ? `${room}px` : "";
  element.scrollTop = scrollTop;
}
