import { ReviewPromptPolicy, type ReviewState } from "./ReviewPromptPolicy.ts";

interface ReviewPromptOptions {
  readonly version: string;
  /** The seconds since 2001. */
  readonly now: () => number;
  readonly read: () => ReviewState;
  readonly write: (state: ReviewState) => void;
  /** Whether the user is at rest. */
  readonly isClearToAsk: () => boolean;
  readonly present: () => void;
}

export type ReviewPromptScheduler = ReturnType<typeof createReviewPromptScheduler>;

const QUIET_MS = 2500;
/** The seconds after which the success is forgotten: a prompt would come out of nowhere. */
const GIVEN_UP_AFTER = 600;

/** Finds a quiet moment for a prompt that a success has made due. */
export function createReviewPromptScheduler(options: ReviewPromptOptions) {
  const { version, now, read, write, isClearToAsk, present } = options;
  /** When the prompt became due. */
  let pending: number | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const cancel = (): void => {
    clearTimeout(timer);
    pending = undefined;
  };
  const resume = (): void => {
    if (pending === undefined) return;
    clearTimeout(timer);
    timer = setTimeout(ask, QUIET_MS);
  };
  const ask = (): void => {
    if (pending === undefined) return;
    const time = now();
    const state = read();
    const isLate = time - pending >= GIVEN_UP_AFTER;
    if (isLate || !ReviewPromptPolicy.isPromptDue(state, version, time)) {
      cancel();
      return;
    }
    if (!isClearToAsk()) return;
    pending = undefined;
    write(ReviewPromptPolicy.markPrompted(state, version, time));
    present();
  };

  return {
    recordSuccess(): void {
      const time = now();
      const state = ReviewPromptPolicy.recordSuccess(read(), time);
      write(state);
      if (!ReviewPromptPolicy.isPromptDue(state, version, time)) return;
      pending = time;
      resume();
    },
    /** The window has changed: the quiet begins anew. */
    resume,
    cancel,
  };
}
