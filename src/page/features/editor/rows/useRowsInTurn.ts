import { startTransition, useEffect, useState } from "react";

/** More than a window shows when a project opens. */
const FIRST_ROWS = 2;

/**
 * How many of a project's rows to show: those at the top first, so that their screenshots stand at
 * once, and all as soon as that is painted.
 */
export function useRowsInTurn(count: number): number {
  const [showsAll, setShowsAll] = useState(count <= FIRST_ROWS);
  useEffect(() => {
    if (showsAll) return undefined;
    // The first frame is painted between the two.
    let frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => startTransition(() => setShowsAll(true)));
    });
    return () => cancelAnimationFrame(frame);
  }, [showsAll]);
  return showsAll ? count : FIRST_ROWS;
}
