/*
 * Wraps a WebSocket to the page's own host, with POST requests beside it for larger bodies or
 * others that the caller sends so. The signal `lost` ties the two together: a closed socket, a
 * failed opening or a call of `lose` aborts it, and with it the posts under way. It never
 * recovers, so a new connection needs a new object.
 */
import {
  joinMessage,
  type PackedMessage,
  splitMessage,
  unpackMessage,
} from "#shared/messageBytes.ts";
import { BRIDGE_PATH, BRIDGE_PROTOCOL, SECRET_HEADER } from "../wire.ts";

const LONGEST_OPENING_MS = 5000;

/** One connection to the host. Others follow it when it breaks. */
export class Connection {
  readonly #secret: string;
  readonly #socket: WebSocket;
  readonly #lost = new AbortController();

  static async open(secret: string, hear: (message: unknown) => void): Promise<Connection> {
    const connection = new Connection(secret, hear);
    // Whichever comes first decides. The timer isn't cleared, but its late call changes nothing in
    // a settled promise.
    await new Promise((resolve, reject) => {
      connection.#socket.addEventListener("open", resolve);
      connection.lost.addEventListener("abort", reject);
      setTimeout(reject, LONGEST_OPENING_MS);
    }).catch(() => {
      connection.lose();
      throw new Error("The host can't be reached");
    });
    return connection;
  }

  private constructor(secret: string, hear: (message: unknown) => void) {
    this.#secret = secret;
    // A page can't set headers on a WebSocket, so the secret travels as a second protocol name.
    this.#socket = new WebSocket(`ws://${location.host}${BRIDGE_PATH}`, [BRIDGE_PROTOCOL, secret]);
    this.#socket.binaryType = "arraybuffer";
    this.#socket.addEventListener("message", ({ data }: MessageEvent<string | ArrayBuffer>) => {
      // Text holds a whole message; binary data is one that has parts, as `send` makes them.
      hear(typeof data === "string" ? unpackMessage(data) : splitMessage(new Uint8Array(data)));
    });
    this.#socket.addEventListener("close", this.lose);
  }

  get lost(): AbortSignal {
    return this.#lost.signal;
  }

  /**
   * An arrow function, so that it can be handed over as a listener. The close event calls it
   * again, which does no harm: a second abort or close has no effect.
   */
  lose = (): void => {
    this.#lost.abort();
    this.#socket.close();
  };

  send = (message: PackedMessage): void => {
    this.#socket.send(message.parts.length === 0 ? message.text : new Blob(joinMessage(message)));
  };

  /** Whether the host has taken it. */
  async post(body: Blob): Promise<boolean> {
    const headers = { [SECRET_HEADER]: this.#secret };
    const options = { method: "POST", headers, body, signal: this.lost };
    const response = await fetch(BRIDGE_PATH, options).catch(() => undefined);
    return response?.ok ?? false;
  }
}
