/*
 * Reads and makes folders for file dialogs. Arguments arrive as `unknown` and are checked here;
 * failures of the file system reject the promise.
 */
import { mkdir, readdir } from "node:fs/promises";
import { homedir } from "node:os";
import path from "node:path";
import { isFolder } from "../files/isFolder.ts";
import type { FolderContent } from "./shellMessages.ts";

/**
 * What the page's own file dialogs show of a folder; hidden entries stay hidden. `from` is the folder
 * that they show so far.
 */
export async function listFolder(asked: unknown, from: unknown): Promise<FolderContent> {
  const start = typeof from === "string" ? from : homedir();
  // A relative path, such as "..", starts from the folder shown so far; an absolute one ignores
  // it. Without a string the home folder is listed.
  const folder = typeof asked === "string" ? path.resolve(start, asked) : homedir();
  const entries = (await readdir(folder, { withFileTypes: true }))
    .filter(({ name }) => !name.startsWith("."))
    .toSorted((a, b) => a.name.localeCompare(b.name, undefined, { numeric: true }));
  // The answers keep the order of `entries`, so that `names` can match the two by index.
  const areFolders = await Promise.all(
    entries.map(
      async (entry) =>
        entry.isDirectory() ||
        (entry.isSymbolicLink() && (await isFolder(path.join(folder, entry.name)))),
    ),
  );
  const names = (isWanted: boolean): readonly string[] =>
    entries.filter((_, index) => areFolders[index] === isWanted).map(({ name }) => name);
  // The root is its own parent: there, `parent` is undefined.
  const parent = path.dirname(folder);
  return {
    folder,
    parent: parent === folder ? undefined : parent,
    separator: path.sep,
    folders: names(true),
    files: names(false),
  };
}

export async function makeFolder(folder: unknown, name: unknown): Promise<void> {
  // A name with a separator in it differs from its base name and is refused.
  if (typeof folder !== "string" || typeof name !== "string" || path.basename(name) !== name) {
    throw new Error("Invalid folder name");
  }
  await mkdir(path.join(folder, name));
}
