import { createSerialQueue } from "#domain/core/createSerialQueue.ts";
import { heldPress } from "#page/lib/heldPress.ts";
import type { RenderResources } from "#render/RenderResources.ts";

/** The work of one call waits this long for the user's drags, all in all. */
const LONGEST_WAIT_MS = 10_000;
/** A window that nobody sees draws no frames. */
const FRAME_TIMEOUT_MS = 50;

/**
 * The same resources for drawing that no user asked for. A screenshot takes longer than a frame: each
 * waits until the window has drawn one, and no drag is under way that would stutter.
 */
export function givingWay<Resources extends RenderResources>(resources: Resources): Resources {
  const dragsEnd = createDragWait();
  return {
    ...resources,
    load: async (requests) => {
      await resources.load(requests);
      await nextFrame();
      await dragsEnd();
    },
  };
}

/** Waits for the end of a drag. Waits that come together count once: one comes after another. */
export function createDragWait(): () => Promise<void> {
  const inTurn = createSerialQueue();
  let patience = LONGEST_WAIT_MS;
  return () =>
    inTurn(async () => {
      const start = performance.now();
      while (heldPress() !== undefined && performance.now() - start < patience) await nextFrame();
      patience -= performance.now() - start;
    });
}

function nextFrame(): Promise<void> {
  return new Promise((resolve) => {
    const timer = setTimeout(resolve, FRAME_TIMEOUT_MS);
    requestAnimationFrame(() => {
      clearTimeout(timer);
      // The next work begins behind the frame, not within it.
      setTimeout(resolve);
    });
  });
}
