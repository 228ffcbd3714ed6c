/**
 * A stand-in of App Store Connect whose upload port takes only so many bytes in a second. It is a
 * program of its own, so that its work doesn't count as the application's: `StoreBehindLine.start`
 * forks it.
 */
import { fork } from "node:child_process";
import { once } from "node:events";
import { type AddressInfo, connect, createServer } from "node:net";
import { setTimeout as sleep } from "node:timers/promises";
import { fileURLToPath } from "node:url";
import { type AppIds, AppStoreConnectStandIn } from "#test/stores/AppStoreConnectStandIn.ts";

export interface StoreBehindLine extends AppIds {
  readonly url: string;
  readonly uploadUrl: string;
  readonly credentials: AppStoreConnectStandIn["credentials"];
}

/** The line may make up for this much idle time: timers are never exact. */
const SLACK_MS = 50;

/** The store has one app with texts in these languages. */
export async function startStoreBehindLine(
  bytesPerSecond: number,
  languages: readonly string[],
): Promise<StoreBehindLine & { stop: () => void }> {
  const program = fork(fileURLToPath(import.meta.url), [`${bytesPerSecond}`, ...languages]);
  const [facts] = (await once(program, "message")) as [StoreBehindLine];
  return { ...facts, stop: () => program.kill() };
}

if (process.send) {
  const [bytesPerSecond, ...languages] = process.argv.slice(2);
  const store = await AppStoreConnectStandIn.start();
  // How long a store works on the pictures is its own affair.
  store.readsUntilDelivered = 0;
  const line = await openLine(Number(new URL(store.uploadUrl).port), Number(bytesPerSecond));
  store.uploadUrl = `http://127.0.0.1:${line}`;
  // It would keep every picture, and the memory's upkeep would slow the store down.
  setInterval(() => {
    store.journal.length = 0;
  }, 100);
  const { url, uploadUrl, credentials } = store;
  process.send({ url, uploadUrl, credentials, ...store.addApp("Notes", languages) });
}

/** Leads to another port; its own port's number. */
async function openLine(port: number, bytesPerSecond: number): Promise<number> {
  let freeAt = 0;
  const server = createServer((client) => {
    const target = connect(port, "127.0.0.1");
    const end = () => {
      client.destroy();
      target.destroy();
    };
    client.on("error", end);
    target.on("error", end);
    target.pipe(client);
    void (async () => {
      for await (const chunk of client) {
        const part = chunk as Buffer;
        const now = performance.now();
        freeAt = Math.max(freeAt, now - SLACK_MS) + (part.length / bytesPerSecond) * 1000;
        if (freeAt > now + 1) await sleep(freeAt - now);
        target.write(part);
      }
      target.end();
    })().catch(end);
  });
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  return (server.address() as AddressInfo).port;
}
