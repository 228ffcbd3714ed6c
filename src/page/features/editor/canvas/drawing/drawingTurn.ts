import { takeOut } from "#domain/core/takeOut.ts";
import { partInView } from "#page/lib/partInView.ts";
import { isEmpty } from "./restingCanvases.ts";

/** The browser paints what was drawn in between two frames: more would hold up the next one. */
const MOST_PER_FRAME = 10;

/** The milliseconds after which no further drawing begins before the next frame. */
const TIME_PER_FRAME = 9;

/** Lets the screenshot that waits for its turn be drawn, by its canvas. */
const waiting = new Map<HTMLCanvasElement, () => void>();
let isGivingTurns = false;

/**
 * Lets the screenshots that come into view or change their size be drawn over several frames: first
 * those in view that show nothing yet, then those that show an old picture, then the rest. A canvas
 * that asks again gives up its earlier turn.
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
  const seen = [...waiting.keys()].filter(partInView);
  const emptyFirst = [...seen.filter(isEmpty), ...seen.filter((canvas) => !isEmpty(canvas))];
  const inTurn = seen.length > 0 ? emptyFirst : [...waiting.keys()];
  for (const canvas of inTurn.slice(0, MOST_PER_FRAME)) {
    takeOut(waiting, canvas)?.();
    // Whoever waited for the turn draws first.
    await Promise.resolve();
    if (performance.now() > end) break;
  }
  isGivingTurns = waiting.size > 0;
  if (isGivingTurns) requestAnimationFrame(() => void giveTurns());
}
