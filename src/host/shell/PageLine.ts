import { randomBytes } from "node:crypto";
import type { WebSocket } from "ws";
import { failureText } from "#domain/core/failureText.ts";
import {
  joinMessage,
  type PackedMessage,
  packMessage,
  splitMessage,
  unpackMessage,
} from "#shared/messageBytes.ts";
import type { HostMessage, PageMessage } from "./wire.ts";

export interface PageLineListener {
  /** A page has opened the line: it knows nothing yet. */
  opened(): void;
  answer(name: string, values: readonly unknown[]): Promise<unknown>;
  take(name: string, values: readonly unknown[]): void;
}

/** The host's end of the line to a window's page. Each load of the page opens it anew. */
export class PageLine {
  readonly #listener: PageLineListener;
  #secret = "";
  #socket: WebSocket | undefined;
  #waiting: PackedMessage[] = [];

  constructor(listener: PageLineListener) {
    this.#listener = listener;
  }

  /** The secret with which the page that loads now can open the line, once. */
  renew(): string {
    this.close();
    this.#secret = randomBytes(32).toString("base64url");
    return this.#secret;
  }

  /** Whether the secret opens the line now. */
  admits(secret: string): boolean {
    return !this.#socket && this.#secret !== "" && secret === this.#secret;
  }

  /** Whether the secret is that of the page at the other end. */
  isOpenedWith(secret: unknown): boolean {
    return this.#socket !== undefined && secret === this.#secret;
  }

  open(socket: WebSocket): void {
    this.#socket = socket;
    socket.on("message", (data, isBinary) => {
      void this.#hear(socket, data as Buffer, isBinary);
    });
    socket.on("error", (error) => {
      console.warn("The line to the page broke", error);
    });
    socket.on("close", () => {
      if (this.#socket === socket) this.close();
    });
    this.#listener.opened();
    for (const message of this.#waiting) send(socket, message);
    this.#waiting = [];
  }

  async #hear(socket: WebSocket, bytes: Buffer, isBinary: boolean): Promise<void> {
    try {
      const message = isBinary ? splitMessage(bytes) : unpackMessage(bytes.toString());
      const answer = await this.receive(message);
      if (answer) send(socket, answer);
    } catch (error) {
      console.error("The page sent what can't be read", error);
      socket.terminate();
    }
  }

  /** The answer to a request; nothing for a notice. */
  async receive(message: unknown): Promise<PackedMessage | undefined> {
    const [number, name, values] = message as PageMessage;
    if (number === 0) {
      this.#listener.take(name, values);
      return undefined;
    }
    const packed = (outcome: HostMessage): PackedMessage => packMessage(outcome);
    try {
      return packed([number, "answer", await this.#listener.answer(name, values)]);
    } catch (error) {
      return packed([number, "failure", failureText(error)]);
    }
  }

  /** Reaches the page as soon as it listens. */
  notify(name: string, value: unknown): void {
    const message = packMessage([0, name, value] satisfies HostMessage);
    if (this.#socket) send(this.#socket, message);
    else this.#waiting.push(message);
  }

  /** Closes it, and forgets what waits for a next page: after a crash nobody expects that any more. */
  abandon(): void {
    this.#waiting = [];
    this.close();
  }

  close(): void {
    this.#secret = "";
    this.#socket?.terminate();
    this.#socket = undefined;
  }
}

function send(socket: WebSocket, message: PackedMessage): void {
  if (message.parts.length === 0) socket.send(message.text);
  else socket.send(Buffer.concat(joinMessage(message)));
}
