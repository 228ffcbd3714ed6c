import { randomUUID } from "node:crypto";
import { createWriteStream } from "node:fs";
import { rm, stat } from "node:fs/promises";
import { basename, join } from "node:path";
import { addAbortSignal } from "node:stream";
import { finished, pipeline } from "node:stream/promises";
import { ZipFile } from "yazl";
import { failureText } from "#domain/core/failureText.ts";
import { type EntryKind, folderEntries } from "../files/folderEntries.ts";
import { openPlainFile } from "../files/openPlainFile.ts";
import { unlessVanished } from "../files/unlessVanished.ts";
import { isTemporaryFile, renameWithRetry } from "../files/writeFileAtomic.ts";
import { isPictureOrFont } from "../library/isPictureOrFont.ts";

/** Pictures are compressed already. */
const PICTURE = /\.(png|jpe?g)$/i;

/** The folders of projects. Where one is a link, the application goes through it, and so does a backup. */
const PROJECT_FOLDER = /^projects(?:\/[^/]+(?:\/resources)?)?$/;
/** All that is taken from behind a link, which may lead to anything. */
const PROJECT_FILE = /\.(json|xcstrings)$/i;

/**
 * Writes everything below the folder into a zip archive. A file at the destination is replaced only
 * once the archive is whole. What vanishes while the archive is written is left out; a file that can't be
 * read fails it.
 */
export async function createBackup(folder: string, destination: string): Promise<void> {
  const partial = `${destination}.${randomUUID()}.partial`;
  const archive = new ZipFile();
  const stop = new AbortController();
  const { signal } = stop;
  const writing = pipeline(archive.outputStream, createWriteStream(partial, { flush: true }), {
    signal,
  });
  try {
    await Promise.all([writing, addContents(archive, folder, basename(partial), signal)]);
    await renameWithRetry(partial, destination);
  } catch (error) {
    stop.abort();
    await writing.catch(() => undefined);
    await rm(partial, { force: true });
    throw error;
  }
}

async function addContents(
  archive: ZipFile,
  folder: string,
  archiveName: string,
  signal: AbortSignal,
): Promise<void> {
  for await (const { path, name } of contents(folder, archiveName)) {
    if (name.endsWith("/")) archive.addEmptyDirectory(name);
    else await addFile(archive, path, name, signal);
  }
  archive.end();
}

interface Held {
  readonly path: string;
  readonly name: string;
  readonly isFolder: boolean;
  readonly isLinked: boolean;
}

/**
 * The files below the folder and its empty folders, whose names end in "/". Each folder's files come
 * first, by name: a project's document is read before its translations and pictures, so that those
 * of a save in between are there for it. The archive may be saved inside the folder, and must not
 * swallow itself.
 */
async function* contents(
  folder: string,
  archiveName: string,
  prefix = "",
  isLinked = false,
): AsyncGenerator<Pick<Held, "path" | "name">> {
  const listing = folderEntries(folder);
  // A missing data folder, on a drive that is unplugged perhaps, must not pass for an empty one.
  const listed = await (prefix ? unlessVanished(listing) : listing);
  if (!listed) return;
  const found = listed
    .filter(({ name }) => !isTemporaryFile(name) && name !== archiveName)
    .map(({ name, kind }) => heldEntry(join(folder, name), prefix + name, kind, isLinked));
  const entries = (await Promise.all(found))
    .flatMap((entry) => entry ?? [])
    .sort((a, b) => Number(a.isFolder) - Number(b.isFolder) || (a.name < b.name ? -1 : 1));
  if (entries.length === 0 && prefix) yield { path: folder, name: prefix };
  for (const entry of entries) {
    if (entry.isFolder) yield* contents(entry.path, archiveName, `${entry.name}/`, entry.isLinked);
    else yield entry;
  }
}

/** An entry as the archive takes it; an evicted file fails it later. Undefined for what is left out. */
async function heldEntry(
  path: string,
  name: string,
  kind: EntryKind,
  isLinked: boolean,
): Promise<Held | undefined> {
  const isProjectFolder = PROJECT_FOLDER.test(name);
  if (kind === "link") {
    if (!isProjectFolder) return undefined;
    // One that leads to a drive that is unplugged is no empty project.
    const facts = await stat(path).catch((error: unknown) => unreadable(path, error));
    return facts.isDirectory() ? { path, name, isFolder: true, isLinked: true } : undefined;
  }
  const holdsFolder = kind === "folder";
  const isOfProject = holdsFolder
    ? isProjectFolder
    : PROJECT_FILE.test(name) || isPictureOrFont(name);
  if (kind === "special" || (isLinked && !isOfProject)) return undefined;
  return { path, name, isFolder: holdsFolder, isLinked };
}

/** Ends once the file is read: an open file can't vanish, and only one is open at a time. */
async function addFile(
  archive: ZipFile,
  path: string,
  name: string,
  signal: AbortSignal,
): Promise<void> {
  const file = await unlessVanished(openPlainFile(path));
  if (!file) return;
  const { mtime } = await file.stat();
  const content = addAbortSignal(signal, file.createReadStream());
  archive.addReadStream(content, name, { mtime, compress: !PICTURE.test(name) });
  await finished(content).catch((error: unknown) => unreadable(path, error));
}

function unreadable(path: string, error: unknown): never {
  throw new Error(`"${path}" can't be read: ${failureText(error)}`, { cause: error });
}

/** "zentarro-backup-2025-03-05.zip", by the local date. */
export function suggestedBackupName(date = new Date()): string {
  const parts = [date.getFullYear(), date.getMonth() + 1, date.getDate()];
  return `zentarro-backup-${parts.map((part) => String(part).padStart(2, "0")).join("-")}.zip`;
}
