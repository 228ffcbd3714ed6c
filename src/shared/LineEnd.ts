import type { PackedMessage } from "./messageBytes.ts";

/** Each message tells what its sender has heard. Without one to send, that goes alone after this. */
const CONFIRM_MS = 1000;

type Numbered = readonly [number: number, heard: number, content?: unknown];

/**
 * One end of the line between page and host, which outlives its connections: what the other end may
 * have missed when one broke is sent again by the next, and what arrives twice is heard once.
 */
export class LineEnd {
  readonly #unheard = new Map<number, PackedMessage>();
  #lastNumber = 0;
  /** The number of the last message that arrived. */
  #heard = 0;
  #carry: ((message: PackedMessage) => void) | undefined;
  #confirming: ReturnType<typeof setTimeout> | undefined;

  /** Whether the other end hasn't confirmed yet all that was sent. */
  get hasUnheard(): boolean {
    return this.#unheard.size > 0;
  }

  connect(carry: (message: PackedMessage) => void): void {
    this.#carry = carry;
    for (const message of this.#unheard.values()) carry(message);
  }

  disconnect(): void {
    this.#carry = undefined;
    clearTimeout(this.#confirming);
    this.#confirming = undefined;
  }

  send({ text, parts }: PackedMessage): void {
    const number = ++this.#lastNumber;
    const message = { text: `[${number},${this.#heard},${text}]`, parts };
    this.#unheard.set(number, message);
    this.#carry?.(message);
  }

  /** What the message says; undefined when that was heard before. */
  hear(message: unknown): unknown {
    const [number, heard, content] = message as Numbered;
    for (const sent of this.#unheard.keys()) {
      if (sent > heard) break;
      this.#unheard.delete(sent);
    }
    // Nobody confirms a confirmation.
    if (number === 0) return undefined;
    this.#confirming ??= setTimeout(this.#confirm, CONFIRM_MS);
    if (number !== this.#heard + 1) return undefined;
    this.#heard = number;
    return content;
  }

  #confirm = (): void => {
    this.#confirming = undefined;
    this.#carry?.({ text: `[0,${this.#heard}]`, parts: [] });
  };
}
