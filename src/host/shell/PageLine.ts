import { randomBytes } from "node:crypto";
import { once } from "node:events";
import { setTimeout as sleep } from "node:timers/promises";
import type { WebSocket } from "ws";
import { failureText } from "#domain/core/failureText.ts";
import { takeOut } from "#domain/core/takeOut.ts";
import {
  joinMessage,
  type PackedMessage,
  packMessage,
  splitMessage,
  unpackMessage,
} from "#shared/messageBytes.ts";
import { LineEnd } from "#shared/LineEnd.ts";
import type { HostMessage, PageMessage, PostedMessage } from "./wire.ts";

/** A browser answers within a few milliseconds. */
const PONG_MS = 1000;

export interface PageLineListener {
  /** A page has connected: one that knows nothing yet, or the same one once more. */
  opened(): void;
  answer(name: string, values: readonly unknown[]): Promise<unknown>;
  take(name: string, values: readonly unknown[]): void;
}

/** The host's end of the line to a window's page. */
export class PageLine {
  readonly #listener: PageLineListener;
  #secret = "";
  #socket: WebSocket | undefined;
  /** The page that is there, or else the next one. */
  #page = unknownPage();

  constructor(listener: PageLineListener) {
    this.#listener = listener;
  }

  /** The secret with which the page can connect now, once. */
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

  /** Whether the browser at the other end can be reached now. A page that hangs doesn't matter. */
  async isStanding(): Promise<boolean> {
    const socket = this.#socket;
    if (!socket) return false;
    socket.ping();
    const answered = once(socket, "pong").then(
      () => true,
      () => false,
    );
    return await Promise.race([answered, sleep(PONG_MS, false, { ref: false })]);
  }

  open(socket: WebSocket): void {
    this.#socket = socket;
    socket.on("message", (data, isBinary) => {
      this.#hear(data as Buffer, isBinary);
    });
    socket.on("error", (error) => {
      console.warn("The line to the page broke", error);
    });
    socket.on("close", () => {
      if (this.#socket === socket) this.close();
    });
    this.#page.end.connect((message) => {
      send(socket, message);
    });
    this.#listener.opened();
  }

  #hear(bytes: Buffer, isBinary: boolean): void {
    try {
      const message = isBinary ? splitMessage(bytes) : unpackMessage(bytes.toString());
      const heard = this.#page.end.hear(message) as PageMessage | PostedMessage | undefined;
      if (heard) this.#take(heard);
    } catch (error) {
      console.error("The page sent what can't be read", error);
    }
  }

  #take(heard: PageMessage | PostedMessage): void {
    const [number] = heard;
    const message = heard.length === 1 ? takeOut(this.#page.posted, number) : heard;
    if (!message) throw new Error("A message that was posted is missing");
    const [, name, values] = message;
    if (number < 0) this.#listener.take(name, values);
    else void this.#answer(this.#page.end, message);
  }

  async #answer(end: LineEnd, [number, name, values]: PageMessage): Promise<void> {
    const reply = (outcome: HostMessage): void => {
      end.send(packMessage(outcome));
    };
    try {
      reply([number, "answer", await this.#listener.answer(name, values)]);
    } catch (error) {
      reply([number, "failure", failureText(error)]);
    }
  }

  /** Keeps a large message, which comes beside the line, until the line names it. */
  receive(message: unknown): void {
    const posted = message as PageMessage;
    this.#page.posted.set(posted[0], posted);
  }

  /** Reaches the page as soon as it listens. */
  notify(name: string, value: unknown): void {
    this.#page.end.send(packMessage([0, name, value] satisfies HostMessage));
  }

  /** The page is gone: what is sent from now on is for the next one. */
  leavePage(): void {
    this.close();
    this.#page = unknownPage();
  }

  /** Closes the line until the page connects anew. */
  close(): void {
    this.#secret = "";
    this.#page.end.disconnect();
    this.#socket?.terminate();
    this.#socket = undefined;
  }
}

function unknownPage() {
  return {
    end: new LineEnd(),
    /** What came by post, until the line names it. */
    posted: new Map<number, PageMessage>(),
  };
}

function send(socket: WebSocket, message: PackedMessage): void {
  if (message.parts.length === 0) socket.send(message.text);
  else socket.send(Buffer.concat(joinMessage(message)));
}
