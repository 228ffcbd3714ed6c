import { nextTurn } from "#render/nextTurn.ts";

/** Less than a frame, so that the window still draws each. */
const LONGEST_STRETCH_MS = 10;

/** For long work on the page's own thread: lets the page answer its user whenever it is time. */
export function createPause(): () => Promise<void> {
  let resumed = performance.now();
  return async () => {
    if (performance.now() - resumed < LONGEST_STRETCH_MS) return;
    await nextTurn();
    resumed = performance.now();
  };
}
