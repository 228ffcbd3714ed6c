import { failureText } from "./failureText.ts";
import { type ComposedWording, Wording } from "./Wording.ts";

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
export function failureWording(error: unknown): ComposedWording {
  const reason = error instanceof WordedError ? error.wording : failureText(error);
  return typeof reason === "string" ? { text: reason, values: [] } : reason;
}
