import { createServer } from "node:net";

/** Systems give the ports above them to whoever opens a connection. */
const FIRST = 10_000;
const END = 32_000;

/** A port of the loopback interface that nobody listens on, nor is likely to take soon. */
export async function freePort(): Promise<number> {
  const port = FIRST + Math.floor(Math.random() * (END - FIRST));
  const server = createServer();
  const isFree = await new Promise<boolean>((resolve) => {
    server.once("error", () => resolve(false)).listen(port, "127.0.0.1", () => resolve(true));
  });
  if (!isFree) return await freePort();
  await new Promise((resolve) => server.close(resolve));
  return port;
}
