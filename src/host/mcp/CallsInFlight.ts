import { randomUUID } from "node:crypto";

interface Call {
  readonly name: string;
  /** Every text among the arguments, at any depth. */
  readonly texts: ReadonlySet<string>;
  /** The agent's own name for the call. Those of several agents may be the same. */
  readonly requestId: unknown;
  isGivenUp: boolean;
}

/**
 * The agents' calls that wait for their answer. The page gets only files that a call names, and only
 * while it waits.
 */
export class CallsInFlight {
  readonly #calls = new Map<unknown, Call>();

  /** Runs the call under an id of its own. */
  async run<Result>(
    name: string,
    args: unknown,
    requestId: unknown,
    answer: (callId: string) => Promise<Result>,
  ): Promise<Result> {
    const callId = randomUUID();
    this.#calls.set(callId, { name, texts: new Set(textsIn(args)), requestId, isGivenUp: false });
    try {
      return await answer(callId);
    } finally {
      this.#calls.delete(callId);
    }
  }

  /** Its agent doesn't listen any more. */
  giveUp(requestId: unknown): void {
    for (const call of this.#calls.values()) {
      if (call.requestId === requestId) call.isGivenUp = true;
    }
  }

  isGivenUp(callId: string): boolean {
    return this.#calls.get(callId)?.isGivenUp === true;
  }

  nameOf(callId: unknown): string | undefined {
    return this.#calls.get(callId)?.name;
  }

  /** Whether the call named exactly this text. */
  names(callId: unknown, text: unknown): text is string {
    return typeof text === "string" && this.#calls.get(callId)?.texts.has(text) === true;
  }
}

function* textsIn(value: unknown): Generator<string> {
  if (typeof value === "string") yield value;
  else if (typeof value === "object" && value !== null) {
    for (const member of Object.values(value)) yield* textsIn(member);
  }
}
