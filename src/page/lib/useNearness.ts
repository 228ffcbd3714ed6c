import { type RefObject, useLayoutEffect, useState } from "react";
import { isInWindow } from "./isInWindow.ts";

interface NearnessOptions {
  /** Counts what scrolling would bring into view that soon, in pixels. */
  readonly scrollMargin?: number;
  /** Tells of what appears in the window before that is painted, not a frame later. */
  readonly atOnce?: boolean;
}

/** Whether a part of the element can be seen, or lies as near as the margin. */
export function useNearness(
  element: RefObject<Element | null>,
  margin: number,
  { scrollMargin = 0, atOnce = false }: NearnessOptions = {},
): boolean {
  const [isNear, setIsNear] = useState(false);
  useLayoutEffect(() => {
    const observed = element.current;
    if (!observed) return undefined;
    return watch(observed, { margin, scrollMargin, atOnce }, setIsNear);
  }, [element, margin, scrollMargin, atOnce]);
  return isNear;
}

function watch(
  element: Element,
  { margin, scrollMargin, atOnce }: Required<NearnessOptions> & { readonly margin: number },
  onChange: (isNear: boolean) => void,
): () => void {
  if (atOnce && isInWindow(element)) onChange(true);
  const observer = new IntersectionObserver(
    (entries) => onChange(entries.at(-1)?.isIntersecting === true),
    { rootMargin: `${margin}px`, scrollMargin: `${scrollMargin}px` },
  );
  observer.observe(element);
  return () => observer.disconnect();
}
