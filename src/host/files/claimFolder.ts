import { createHash } from "node:crypto";
import { once } from "node:events";
import { closeSync, openSync, rmSync, statSync } from "node:fs";
import { mkdir } from "node:fs/promises";
import { connect, createServer, type Server } from "node:net";
import path from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { hasCode } from "./hasCode.ts";
import { runtimeFolder } from "./runtimeFolder.ts";

/** The longest address of a local socket that every system takes, in bytes. */
const LONGEST_ADDRESS = 100;
/** A run that begins at this very moment answers after it. */
const SECOND_LOOK_MS = 100;
/** Removing takes far less: whoever began it was killed. */
const LONGEST_REMOVAL_MS = 2000;

/**
 * Takes the folder for this run of the application. When another run has it, that one hears of
 * this start, and the answer is undefined.
 */
export async function claimFolder(
  folder: string,
  onOtherStart: () => void,
): Promise<Server | undefined> {
  await mkdir(folder, { recursive: true });
  const address = path.join(folder, "running");
  const isUsable = process.platform !== "win32" && Buffer.byteLength(address) <= LONGEST_ADDRESS;
  return await claim(isUsable ? address : await addressOf(folder), onOtherStart);
}

/** The same for a folder that other machines may share, whose runs can't hear of each other. */
export async function claimSharedFolder(
  folder: string,
  onOtherStart: () => void,
): Promise<Server | undefined> {
  return await claim(await addressOf(`shared ${folder}`), onOtherStart);
}

async function addressOf(name: string): Promise<string> {
  const digest = createHash("sha256").update(name).digest("hex").slice(0, 16);
  return process.platform === "win32"
    ? `\\\\.\\pipe\\zentarro-${digest}`
    : path.join(await runtimeFolder(), `zentarro-${digest}`);
}

async function claim(address: string, onOtherStart: () => void): Promise<Server | undefined> {
  const server = createServer((socket) => {
    socket.on("error", () => undefined).end();
    onOtherStart();
  });
  for (;;) {
    if (await listens(server, address)) return server;
    const found = identityOf(address);
    if (await isAnswered(address)) return undefined;
    await sleep(SECOND_LOOK_MS);
    if (await isAnswered(address)) return undefined;
    removeDead(address, found);
  }
}

async function listens(server: Server, address: string): Promise<boolean> {
  try {
    await once(server.listen(address), "listening");
    return true;
  } catch (error) {
    if (hasCode(error, "EADDRINUSE")) return false;
    throw error;
  }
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

/**
 * Removes what a killed run left behind, but not what another start has put in its place since. Only
 * one start at a time looks and removes, and does so without a pause.
 */
function removeDead(address: string, found: string): void {
  const lock = `${address}.lock`;
  try {
    closeSync(openSync(lock, "wx"));
  } catch (error) {
    if (!hasCode(error, "EEXIST")) throw error;
    const since = statSync(lock, { throwIfNoEntry: false })?.mtimeMs ?? Infinity;
    if (Date.now() - since > LONGEST_REMOVAL_MS) rmSync(lock, { force: true });
    return;
  }
  try {
    if (identityOf(address) === found) rmSync(address, { force: true });
  } finally {
    rmSync(lock, { force: true });
  }
}

/** Another one for each socket that was ever at the address. */
function identityOf(address: string): string {
  const facts = statSync(address, { bigint: true, throwIfNoEntry: false });
  return `${facts?.ino} ${facts?.ctimeNs}`;
}
