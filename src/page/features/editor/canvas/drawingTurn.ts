import { isInWindow } from "#page/lib/isInWindow.ts";

/** The browser paints what was drawn in between two frames: more would hold up the next one. */
const DRAWN_PER_FRAME = 5;

/** By canvas: lets the screenshot that waits for its turn be drawn. */
const waiting = new Map<HTMLCanvasElement, () => void>();

/**
 * Lets the screenshots that come into view or change their size be drawn over several frames, those
 * in the window first. A canvas that asks again gives up its earlier turn.
 */
export function drawingTurn(canvas: HTMLCanvasElement): Promise<void> {
  return new Promise((resolve) => {
    if (waiting.size === 0) requestAnimationFrame(giveTurns);
    waiting.set(canvas, resolve);
  });
}

function giveTurns(): void {
  const inTurn = [...waiting.keys()].toSorted(
    (a, b) => Number(isInWindow(b)) - Number(isInWindow(a)),
  );
  for (const canvas of inTurn.slice(0, DRAWN_PER_FRAME)) {
    waiting.get(canvas)?.();
    waiting.delete(canvas);
  }
  if (waiting.size > 0) requestAnimationFrame(giveTurns);
}
