import { type RefObject, useState } from "react";
import { useNearness } from "#page/lib/useNearness.ts";

/** In pixels. */
const MARGIN = 200;

/**
 * Whether the element has almost been in sight since it appeared. What waits for that is drawn shortly
 * before it is scrolled into view: all languages of all rows are too much to wait for.
 */
export function useWasNear(element: RefObject<Element | null>): boolean {
  const isNear = useNearness(element, MARGIN, MARGIN);
  const [wasNear, setWasNear] = useState(false);
  if (isNear && !wasNear) setWasNear(true);
  return wasNear;
}
