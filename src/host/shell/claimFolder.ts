import { createHash } from "node:crypto";
import { mkdir, rm } from "node:fs/promises";
import { connect, createServer, type Server } from "node:net";
import { tmpdir } from "node:os";
import path from "node:path";

/** The longest address of a local socket that every system takes. */
const LONGEST_ADDRESS = 100;

/**
 * Takes the folder for this run of the application. When another run has it, that one hears of
 * this start, and the answer is undefined.
 */
export async function claimFolder(
  folder: string,
  onOtherStart: () => void,
): Promise<Server | undefined> {
  await mkdir(folder, { recursive: true });
  const address = socketAddress(folder);
  const claim = createServer((socket) => {
    socket.on("error", () => undefined).end();
    onOtherStart();
  });
  if (await listens(claim, address)) return claim;
  if (await isAnswered(address)) return undefined;
  // Left behind by a run that was killed.
  await rm(address, { force: true });
  return (await listens(claim, address)) ? claim : undefined;
}

function socketAddress(folder: string): string {
  const name = createHash("sha256").update(folder).digest("hex").slice(0, 16);
  if (process.platform === "win32") return `\\\\.\\pipe\\zentarro-${name}`;
  const address = path.join(folder, "running");
  return address.length <= LONGEST_ADDRESS ? address : path.join(tmpdir(), `zentarro-${name}`);
}

async function listens(server: Server, address: string): Promise<boolean> {
  return await new Promise((resolve, reject) => {
    const failed = (error: NodeJS.ErrnoException): void => {
      if (error.code === "EADDRINUSE") resolve(false);
      else reject(error);
    };
    server.once("error", failed);
    server.listen(address, () => {
      server.off("error", failed);
      resolve(true);
    });
  });
}

async function isAnswered(address: string): Promise<boolean> {
  return await new Promise((resolve) => {
    const socket = connect(address, () => {
      socket.end();
      resolve(true);
    });
    socket.once("error", () => {
      resolve(false);
    });
  });
}
