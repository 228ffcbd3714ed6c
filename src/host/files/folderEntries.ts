/**
 * What the names in a folder stand for. `readdir` can't be asked: in a folder of OneDrive it takes every
 * entry for a link.
 */
import { lstat, readdir } from "node:fs/promises";
import { basename, dirname, join } from "node:path";
import { unlessVanished } from "./unlessVanished.ts";

/**
 * "special" is a pipe, a device or a socket. "evicted" is a file that iCloud has taken off this
 * computer: up to macOS 13 a hidden one of another name stands in its place.
 */
export type EntryKind = "file" | "folder" | "link" | "special" | "evicted";

export interface FolderEntry {
  readonly name: string;
  readonly kind: EntryKind;
}

const PLACEHOLDER = /^\.(.+)\.icloud$/;

/** Evicted files go by their own names. What vanishes meanwhile is left out. */
export async function folderEntries(folder: string): Promise<FolderEntry[]> {
  const listed = await readdir(folder);
  const names = new Set(listed.map((name) => PLACEHOLDER.exec(name)?.[1] ?? name));
  const entries = await Promise.all(
    Array.from(names, async (name) => {
      const kind = await entryKind(join(folder, name));
      return kind ? [{ name, kind }] : [];
    }),
  );
  return entries.flat();
}

/** Undefined where nothing has the name. */
export async function entryKind(path: string): Promise<EntryKind | undefined> {
  const facts = await unlessVanished(lstat(path));
  if (!facts) return (await isEvicted(path)) ? "evicted" : undefined;
  if (facts.isFile()) return "file";
  if (facts.isDirectory()) return "folder";
  return facts.isSymbolicLink() ? "link" : "special";
}

/** Fails where the file is evicted: it can't be read, and a new one would take its place. */
export async function requirePresent(path: string): Promise<void> {
  if ((await entryKind(path)) !== "evicted") return;
  const failure = new Error(`"${path}" is in iCloud and not on this computer`);
  // The systems' own code for what lies on another computer.
  throw Object.assign(failure, { code: "EREMOTE" });
}

function isEvicted(path: string): Promise<boolean> {
  return lstat(join(dirname(path), `.${basename(path)}.icloud`)).then(
    () => true,
    () => false,
  );
}
