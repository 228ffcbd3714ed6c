import { nextTurn } from "#render/nextTurn.ts";

/** Less than a frame, so that the window still draws each. */
const FIRST_STRETCH_MS = 10;
const GROWTH = 1.03;

/**
 * Lets the page answer its user during long work on its own thread, whenever it is time. What he
 * edits then makes the work begin anew, so its stretches grow until it comes to an end.
 */
export function createPause(): () => Promise<void> {
  let stretch = FIRST_STRETCH_MS;
  let resumed = performance.now();
  return async () => {
    if (performance.now() - resumed < stretch) return;
    stretch *= GROWTH;
    await nextTurn();
    resumed = performance.now();
  };
}
