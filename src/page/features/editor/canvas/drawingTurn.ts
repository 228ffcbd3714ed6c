import { isInWindow } from "#page/lib/isInWindow.ts";

/** The browser paints what was drawn in between two frames: more would hold up the next one. */
const MOST_PER_FRAME = 10;

/** In milliseconds. Once it has passed, no further drawing begins before the next frame. */
const TIME_PER_FRAME = 9;

/** By canvas: lets the screenshot that waits for its turn be drawn. */
const waiting = new Map<HTMLCanvasElement, () => void>();
let isGivingTurns = false;

/**
 * Lets the screenshots that come into view or change their size be drawn over several frames, those
 * in the window first. A canvas that asks again gives up its earlier turn.
 */
export function drawingTurn(canvas: HTMLCanvasElement): Promise<void> {
  return new Promise((resolve) => {
    waiting.set(canvas, resolve);
    if (!isGivingTurns) requestAnimationFrame(() => void giveTurns());
    isGivingTurns = true;
  });
}

async function giveTurns(): Promise<void> {
  const end = performance.now() + TIME_PER_FRAME;
  const inTurn = [...waiting.keys()].toSorted(
    (a, b) => Number(isInWindow(b)) - Number(isInWindow(a)),
  );
  for (const canvas of inTurn.slice(0, MOST_PER_FRAME)) {
    waiting.get(canvas)?.();
    waiting.delete(canvas);
    // Whoever waited for the turn draws first.
    await Promise.resolve();
    if (performance.now() > end) break;
  }
  isGivingTurns = waiting.size > 0;
  if (isGivingTurns) requestAnimationFrame(() => void giveTurns());
}
