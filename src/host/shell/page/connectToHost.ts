import { takeOut } from "#domain/core/takeOut.ts";
import type { HostLine } from "#shared/createBridge.ts";
import { joinMessage, type PackedMessage, packMessage } from "#shared/messageBytes.ts";
import { LineEnd } from "#shared/LineEnd.ts";
import type { HostMessage, PageMessage, PostedMessage } from "../wire.ts";
import { Connection } from "./Connection.ts";

/** Messages with more bytes than this are posted: that spares copies, and small ones pass them. */
const LARGEST_SOCKET_MESSAGE = 256 * 1024;

const POST_TRIES = 6;
const POST_RETRY_MS = 3000;

const CONNECT_RETRY_MS = 500;
/** The host confirms within a second what it hears. A connection that says nothing for so long is dead. */
const SILENCE_MS = 5000;

interface Asked {
  resolve(answer: unknown): void;
  reject(error: Error): void;
}

/**
 * The page's end of the line. It stands for as long as the page: whenever the connection breaks, it
 * finds another, and nothing is lost meanwhile.
 */
export function connectToHost(askForSecret: () => Promise<string>): HostLine {
  const end = new LineEnd();
  const asked = new Map<number, Asked>();
  const subscribers = new Map<string, Set<(value: unknown) => void>>();
  let lastNumber = 0;
  let isSilent = false;

  const take = ([number, name, value]: HostMessage): void => {
    if (number === 0) {
      const listeners = new Set(subscribers.get(name));
      for (const listener of listeners) listener(value);
      return;
    }
    const waiting = takeOut(asked, number);
    if (name === "answer") waiting?.resolve(value);
    else waiting?.reject(new Error(String(value)));
  };
  const hear = (message: unknown): void => {
    isSilent = false;
    const heard = end.hear(message) as HostMessage | undefined;
    if (heard) take(heard);
  };

  const connect = async (): Promise<Connection> => {
    for (;;) {
      try {
        const opened = await Connection.open(await askForSecret(), hear);
        let isWaiting = false;
        const watch = setInterval(() => {
          if (isSilent && isWaiting) {
            opened.lose();
            return;
          }
          // An answer may take its time: a sign of life doesn't.
          if (isSilent && asked.size > 0) end.send(packMessage(undefined));
          isWaiting = end.hasUnheard;
          isSilent = true;
        }, SILENCE_MS);
        opened.lost.addEventListener("abort", () => {
          clearInterval(watch);
          end.disconnect();
          connection = connect();
        });
        end.connect(opened.send);
        return opened;
      } catch (error) {
        console.warn("The host will be asked again", error);
        await pause(CONNECT_RETRY_MS);
      }
    }
  };
  let connection = connect();

  /**
   * In its first seconds a browser refuses to send very much at once: only later, and only when it is
   * left in peace, does it find out how much room this machine has. What it refused stays refused, so
   * each try makes its bytes anew.
   */
  const post = async (message: PackedMessage): Promise<void> => {
    for (let triesLeft = POST_TRIES; triesLeft > 0;) {
      const current = await connection;
      if (await current.post(new Blob(joinMessage(message)))) return;
      if (!current.lost.aborted) triesLeft -= 1;
      await pause(POST_RETRY_MS);
    }
    throw new Error("The host can't be reached");
  };

  const send = async (message: PageMessage): Promise<void> => {
    const packed = packMessage(message);
    const size = packed.parts.reduce((sum, part) => sum + part.byteLength, 0);
    if (size > LARGEST_SOCKET_MESSAGE) {
      await post(packed);
      end.send(packMessage([message[0]] satisfies PostedMessage));
    } else {
      end.send(packed);
    }
  };

  return {
    request: (name, values) =>
      new Promise((resolve, reject) => {
        const number = ++lastNumber;
        asked.set(number, { resolve, reject });
        send([number, name, values]).catch((error: unknown) => {
          asked.delete(number);
          reject(error instanceof Error ? error : new Error(String(error)));
        });
      }),
    notify: (name, values) => {
      send([-++lastNumber, name, values]).catch((error: unknown) => {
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

async function pause(milliseconds: number): Promise<void> {
  await new Promise((resolve) => setTimeout(resolve, milliseconds));
}
