/*
 * Turns two byte streams into questions with promised answers and a flow of events. Each question
 * gets a number and waits in one map. Incoming bytes are cut at zero bytes and parsed; a message
 * with a method goes to the listener, any other settles the question of its number. When the
 * reading stream closes, whatever still waits is rejected.
 */
import type { Readable, Writable } from "node:stream";
import { takeOut } from "#domain/core/takeOut.ts";

/** Something that the browser tells; the session names the page that it is about. */
export interface DevToolsEvent {
  readonly method: string;
  readonly params: Readonly<Record<string, unknown>>;
  readonly sessionId?: string;
}

interface Answer {
  readonly id: number;
  readonly result?: unknown;
  readonly error?: { readonly message: string };
}

interface Asked {
  readonly method: string;
  resolve(result: unknown): void;
  reject(error: Error): void;
}

/** The browser's DevTools protocol over its pipe: JSON texts, each ended by a zero byte. */
export class DevTools {
  readonly #toBrowser: Writable;
  readonly #listener: (event: DevToolsEvent) => void;
  readonly #asked = new Map<number, Asked>();
  #lastId = 0;
  /**
   * Bytes of a message whose zero byte hasn't come yet. They stay undecoded, since a chunk may end
   * in the middle of a character.
   */
  #rest: Buffer[] = [];

  constructor(
    toBrowser: Writable,
    fromBrowser: Readable,
    listener: (event: DevToolsEvent) => void,
  ) {
    this.#toBrowser = toBrowser;
    this.#listener = listener;
    fromBrowser.on("data", (chunk: Buffer) => {
      this.#read(chunk);
    });
    fromBrowser.on("close", () => {
      for (const { method, reject } of this.#asked.values()) {
        reject(new Error(`The browser ended before it answered ${method}`));
      }
      this.#asked.clear();
    });
    // The browser may end while something is written to it; its answers' ends tell.
    toBrowser.on("error", () => undefined);
  }

  async ask<Result = unknown>(method: string, params: object = {}, sessionId?: string) {
    const id = ++this.#lastId;
    return await new Promise<Result>((resolve, reject) => {
      // Noted before the write, so that the answer finds its entry however soon it comes.
      this.#asked.set(id, { method, resolve, reject });
      this.#toBrowser.write(`${JSON.stringify({ id, method, params, sessionId })}\0`);
    });
  }

  #read(chunk: Buffer): void {
    let start = 0;
    // In a chunk of 10 bytes with a zero at 6, bytes 0 to 5 complete a message and bytes 7 to 9
    // are kept.
    for (let end = chunk.indexOf(0); end >= 0; end = chunk.indexOf(0, start)) {
      const text = Buffer.concat([...this.#rest, chunk.subarray(start, end)]).toString();
      this.#rest = [];
      start = end + 1;
      this.#take(JSON.parse(text));
    }
    if (start < chunk.length) this.#rest.push(chunk.subarray(start));
  }

  #take(message: Answer | DevToolsEvent): void {
    if ("method" in message) {
      this.#listener(message);
      return;
    }
    const asked = takeOut(this.#asked, message.id);
    if (message.error) asked?.reject(new Error(`${asked.method}: ${message.error.message}`));
    else asked?.resolve(message.result);
  }
}
