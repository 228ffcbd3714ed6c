import type { HostLine } from "#shared/createBridge.ts";
import {
  joinMessage,
  type PackedMessage,
  packMessage,
  splitMessage,
  unpackMessage,
} from "#shared/messageBytes.ts";
import { BRIDGE_PATH, BRIDGE_PROTOCOL, type HostMessage, SECRET_HEADER } from "../wire.ts";

/** Messages with more bytes than this are posted: that spares copies, and small ones pass them. */
const LARGEST_SOCKET_MESSAGE = 256 * 1024;

const MUCH_AT_ONCE = 256 * 1024 * 1024;
const ROOM_TRIES = 6;
const ROOM_RETRY_MS = 3000;

interface Asked {
  resolve(answer: unknown): void;
  reject(error: Error): void;
}

interface OpenLine {
  readonly secret: string;
  readonly socket: WebSocket;
}

/**
 * The page's end of the line. What is sent before the line is open waits for it. A line that is lost
 * is opened anew; requests that were under way then fail, since nobody knows how they ended.
 */
export function connectToHost(askForSecret: () => Promise<string>): HostLine {
  const asked = new Map<number, Asked>();
  const subscribers = new Map<string, Set<(value: unknown) => void>>();
  let lastNumber = 0;

  const hear = (message: HostMessage): void => {
    const [number, name, value] = message;
    if (number === 0) {
      const listeners = new Set(subscribers.get(name));
      for (const listener of listeners) listener(value);
      return;
    }
    const waiting = asked.get(number);
    asked.delete(number);
    if (name === "answer") waiting?.resolve(value);
    else waiting?.reject(new Error(String(value)));
  };

  const connect = async (): Promise<OpenLine> => {
    const secret = await askForSecret();
    const socket = await openSocket(secret, hear);
    socket.addEventListener("close", () => {
      const lost = [...asked.values()];
      asked.clear();
      for (const { reject } of lost) reject(new Error("The connection to the host was lost"));
      line = connect();
    });
    return { secret, socket };
  };
  let line = connect();

  const send = async (message: PackedMessage): Promise<void> => {
    const size = message.parts.reduce((sum, part) => sum + part.byteLength, 0);
    const { secret, socket } = await line;
    if (size > LARGEST_SOCKET_MESSAGE) {
      const answer = await post(message, secret);
      if (answer) hear(answer);
    } else {
      const data = size === 0 ? message.text : new Blob(joinMessage(message));
      socket.send(data);
    }
  };

  return {
    request: (name, values) =>
      new Promise((resolve, reject) => {
        const number = ++lastNumber;
        const message = packMessage([number, name, values]);
        asked.set(number, { resolve, reject });
        send(message).catch((error: unknown) => {
          asked.delete(number);
          reject(error instanceof Error ? error : new Error(String(error)));
        });
      }),
    notify: (name, values) => {
      send(packMessage([0, name, values])).catch((error: unknown) => {
        console.error("The host can't be reached", error);
      });
    },
    subscribe: (name, listener) => {
      const listeners = subscribers.get(name) ?? new Set();
      subscribers.set(name, listeners.add(listener));
      return () => listeners.delete(listener);
    },
  };
}

async function openSocket(
  secret: string,
  hear: (message: HostMessage) => void,
): Promise<WebSocket> {
  const socket = new WebSocket(`ws://${location.host}${BRIDGE_PATH}`, [BRIDGE_PROTOCOL, secret]);
  socket.binaryType = "arraybuffer";
  socket.addEventListener("message", ({ data }: MessageEvent<string | ArrayBuffer>) => {
    const message =
      typeof data === "string" ? unpackMessage(data) : splitMessage(new Uint8Array(data));
    hear(message as HostMessage);
  });
  await new Promise((resolve, reject) => {
    socket.addEventListener("open", resolve);
    socket.addEventListener("error", () => {
      reject(new Error("The host can't be reached"));
    });
  });
  return socket;
}

async function post(message: PackedMessage, secret: string): Promise<HostMessage | undefined> {
  const response = await postWithRoom(() => new Blob(joinMessage(message)), secret);
  if (!response.ok) throw new Error("The host can't be reached");
  const answer = new Uint8Array(await response.arrayBuffer());
  return answer.length > 0 ? (splitMessage(answer) as HostMessage) : undefined;
}

/**
 * In its first seconds a browser refuses to send very much at once: only later, and only when it is
 * left in peace, does it find out how much room this machine has. What it refused stays refused, so
 * each try makes its bytes anew.
 */
async function postWithRoom(makeBody: () => Blob, secret: string): Promise<Response> {
  for (let triesLeft = ROOM_TRIES; ; triesLeft -= 1) {
    const body = makeBody();
    try {
      return await fetch(BRIDGE_PATH, {
        method: "POST",
        headers: { [SECRET_HEADER]: secret },
        body,
      });
    } catch (error) {
      if (body.size < MUCH_AT_ONCE || triesLeft === 1) throw error;
      await new Promise((resolve) => setTimeout(resolve, ROOM_RETRY_MS));
    }
  }
}
