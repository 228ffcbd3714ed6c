import { type RefObject, useLayoutEffect, useState } from "react";

/**
 * Whether a part of the element can be seen, or almost. `scrollMargin` counts what scrolling would
 * bring into view that soon.
 */
export function useNearness(
  element: RefObject<Element | null>,
  margin: number,
  scrollMargin = 0,
): boolean {
  const [isNear, setIsNear] = useState(false);
  useLayoutEffect(() => {
    const observed = element.current;
    if (!observed) return undefined;
    const observer = new IntersectionObserver(
      (entries) => setIsNear(entries.at(-1)?.isIntersecting === true),
      { rootMargin: `${margin}px`, scrollMargin: `${scrollMargin}px` },
    );
    observer.observe(observed);
    return () => observer.disconnect();
  }, [element, margin, scrollMargin]);
  return isNear;
}
