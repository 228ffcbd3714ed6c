import { type RefObject, useLayoutEffect, useState } from "react";

/** What is so many pixels from sight is drawn. */
const MARGIN = 200;

/**
 * The height that an element keeps while it is out of sight, with nothing in it; none while it is to be
 * drawn. What has the focus stays.
 */
export function useAwayHeight(
  element: RefObject<Element | null>,
  firstHeight: number,
): number | undefined {
  const [height, setHeight] = useState<number | undefined>(firstHeight);
  useLayoutEffect(() => {
    const observed = element.current;
    if (!observed) return undefined;
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.at(-1)?.isIntersecting) setHeight(undefined);
        else if (!observed.contains(document.activeElement)) {
          setHeight(observed.getBoundingClientRect().height);
        }
      },
      { rootMargin: `${MARGIN}px`, scrollMargin: `${MARGIN}px` },
    );
    observer.observe(observed);
    return () => observer.disconnect();
  }, [element]);
  return height;
}
