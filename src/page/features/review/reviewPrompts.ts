/** Asks for a rating now and then where the application came from the Microsoft Store. */
import { createStore } from "zustand/vanilla";
import { ReferenceDate } from "#domain/core/ReferenceDate.ts";
import { isTextEntry, modalOpen } from "#page/ui/keyboardOwnership.ts";
import {
  createReviewPromptScheduler,
  type ReviewPromptScheduler,
} from "./createReviewPromptScheduler.ts";
import { readReviewState, writeReviewState } from "./reviewState.ts";

export const reviewPrompt = createStore(() => ({ presented: false }));

let prepared: Promise<ReviewPromptScheduler | undefined> | undefined;

/** The page's one scheduler; undefined where there is nothing to rate. */
function prepare(): Promise<ReviewPromptScheduler | undefined> {
  prepared ??= createScheduler().catch((error: unknown) => {
    console.error("Whether the application can be rated is unknown", error);
    return undefined;
  });
  return prepared;
}

async function createScheduler(): Promise<ReviewPromptScheduler | undefined> {
  const { available, version } = await host.reviewAvailability();
  if (!available) return undefined;
  return createReviewPromptScheduler({
    version,
    now: ReferenceDate.now,
    read: readReviewState,
    write: writeReviewState,
    isClearToAsk: () =>
      document.visibilityState === "visible" &&
      document.hasFocus() &&
      !modalOpen() &&
      !isTextEntry(document.activeElement),
    present: () => reviewPrompt.setState({ presented: true }),
  });
}

/** Counts a success of the user's: an export, a saved picture, an upload. Never fails. */
export function recordReviewSuccess(): void {
  void prepare().then((scheduler) => scheduler?.recordSuccess());
}

/** Tells the scheduler of everything that moves in the window. Returns what ends it. */
export function followReviewPrompts(): () => void {
  const controller = new AbortController();
  void prepare().then((scheduler) => {
    if (scheduler && !controller.signal.aborted) follow(scheduler, controller.signal);
  });
  return () => controller.abort();
}

function follow(scheduler: ReviewPromptScheduler, signal: AbortSignal): void {
  const { resume, cancel } = scheduler;
  const changes = new MutationObserver(resume);
  changes.observe(document.body, {
    childList: true,
    subtree: true,
    // What a dialog, menu or popover changes as it opens and closes.
    attributeFilter: ["data-open", "aria-expanded"],
  });
  window.addEventListener("focus", resume, { signal });
  document.addEventListener("focusin", resume, { signal });
  document.addEventListener("visibilitychange", resume, { signal });
  signal.addEventListener("abort", () => {
    changes.disconnect();
    cancel();
  });
}
