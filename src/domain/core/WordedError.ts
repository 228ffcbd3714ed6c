import { failureText } from "./failureText.ts";
import { Wording } from "./Wording.ts";

/**
 * An error for the user, whose reason can be told in every language. Its message is English, and may
 * be the technical one that reports and agents need.
 */
export class WordedError extends Error {
  readonly wording: Wording;

  constructor(reason: Wording, message = Wording.english(reason)) {
    super(message);
    this.wording = reason;
  }
}

/** What to show of a failure, to be said in the interface's language. */
export function failureWording(error: unknown): Wording {
  return error instanceof WordedError ? error.wording : Wording.of(failureText(error));
}
