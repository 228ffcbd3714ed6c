/** The files in a project's "resources" folder, which the document names by plain file name. */
import { realpath } from "node:fs/promises";
import { join } from "node:path";
import type { FileCopy } from "#domain/canvas/FileCopy.ts";
import { ImageResources } from "#domain/document/ImageResources.ts";
import { ExportFileNaming } from "#domain/export/ExportFileNaming.ts";
import { folderEntries } from "../files/folderEntries.ts";
import { hasCode } from "../files/hasCode.ts";
import { copyFileAtomic, writeFileAtomic } from "../files/writeFileAtomic.ts";
import { isPlainFileName, projectResourcesDirectory } from "./dataFolder.ts";
import { inFontOrder } from "./fontOrder.ts";
import { isPictureOrFont } from "./isPictureOrFont.ts";
import { noteOwnFile, removeUnlessNew } from "./newFiles.ts";
import { makeResourcesFolder } from "./projectFolder.ts";
import { storedVersions } from "./storedVersions.ts";
import { serially } from "./writeChain.ts";

/**
 * `isTextList` refuses lists with more entries than this, or with a longer text, so a malformed
 * argument can't cause unbounded work.
 */
const MAX_TEXTS = 100_000;
const MAX_TEXT_LENGTH = 4096;

/** The folder's files, without hidden ones, fonts in their order; none when there is no folder. */
export async function listProjectResources(root: string, projectId: string): Promise<string[]> {
  try {
    const names = await plainFiles(projectResourcesDirectory(root, projectId));
    return await inFontOrder(root, projectId, names);
  } catch (error) {
    // Other errors are passed on, so that a folder that can't be read isn't taken for an empty
    // one.
    if (hasCode(error, "ENOENT")) return [];
    throw error;
  }
}

/**
 * Catches nothing: `listProjectResources` turns a missing folder into an empty list, while
 * `pruneProjectImages` fails with the error.
 */
export async function plainFiles(folder: string): Promise<string[]> {
  const entries = await folderEntries(folder);
  return entries
    .filter(({ name, kind }) => kind === "file" && isPlainFileName(name))
    .map(({ name }) => name);
}

export async function writeProjectResource(
  root: string,
  projectId: string,
  fileName: unknown,
  data: unknown,
): Promise<void> {
  // Both checks come before the queue, so a refused call makes no folder.
  if (!isWritableName(fileName)) throw new Error("Invalid resource name");
  if (!(data instanceof Uint8Array)) throw new Error("Invalid resource data");
  const folder = projectResourcesDirectory(root, projectId);
  await serially(async () => {
    await makeResourcesFolder(root, projectId);
    await writeFileAtomic(join(folder, fileName), data);
    // Noted only after the write has succeeded, and within the same queued step, so no pruning can
    // run between the two.
    noteOwnFile(join(folder, fileName));
  });
}

/** The names written. A copy that fails is left out: its caller keeps the old file. */
export async function copyProjectResources(
  root: string,
  projectId: string,
  copies: unknown,
  sourceProjectId = projectId,
): Promise<string[]> {
  if (!Array.isArray(copies)) throw new Error("Invalid resource copies");
  // One invalid name refuses the whole list before anything is copied, unlike a copy that fails
  // later, which drops only itself.
  if (!copies.every(isFileCopy)) throw new Error("Invalid resource name");
  const folder = projectResourcesDirectory(root, projectId);
  const source = projectResourcesDirectory(root, sourceProjectId);
  const written = await serially(async () => {
    if (copies.length > 0) await makeResourcesFolder(root, projectId);
    // The copies run at the same time, so none may use the target of another as its source.
    return Promise.all(
      copies.map(async ({ from, to }) => {
        try {
          // Links are followed first, so the check judges the file that would really be copied,
          // not the name it has in the folder.
          const file = await realpath(join(source, from));
          if (!isPictureOrFont(file)) throw new Error(`It leads to "${file}"`);
          await copyFileAtomic(file, join(folder, to));
          noteOwnFile(join(folder, to));
          // A list of one name or none lets `flat` drop the failures: [[], ["b.png"]] becomes
          // ["b.png"].
          return [to];
        } catch (error) {
          console.warn(`Resource ${from} could not be copied`, error);
          return [];
        }
      }),
    );
  });
  return written.flat();
}

/** A name that is safe on every system that a project may be taken to. */
function isWritableName(name: unknown): name is string {
  return isPlainFileName(name) && ExportFileNaming.isSafePathComponent(name);
}

/**
 * The source needs only a plain name, the target a portable one, so a file with an awkward name
 * can still be copied to a better one.
 */
function isFileCopy(copy: unknown): copy is FileCopy {
  return (
    typeof copy === "object" &&
    copy !== null &&
    "from" in copy &&
    "to" in copy &&
    isPlainFileName(copy.from) &&
    isWritableName(copy.to)
  );
}

/**
 * Deletes the candidates that neither a stored version of the document nor the retained names hold, and
 * returns their names. Only pictures that the application wrote itself ever go.
 */
export async function pruneProjectImages(
  root: string,
  projectId: string,
  candidates: unknown,
  retained: unknown,
): Promise<string[]> {
  if (!isNameList(candidates) || !isNameList(retained)) {
    throw new Error("Invalid image resource names");
  }
  const folder = projectResourcesDirectory(root, projectId);
  return serially(async () => {
    // Read inside the queue and before anything is deleted: if a version can't be read, this
    // throws and every picture stays.
    const saved = await storedVersions(root, projectId);
    // Compared in lower case, because a file system that ignores case finds "Photo.PNG" for a
    // document that says "photo.png".
    const kept = new Set(
      [...ImageResources.referenced(saved), ...retained].map((name) => name.toLowerCase()),
    );
    const present = new Set(await plainFiles(folder));
    // The set drops repeated candidates. `present` needs the exact spelling, while `kept` ignores
    // case, so a doubtful name is kept.
    const removed = [...new Set(candidates)].filter(
      (name) =>
        ImageResources.isReclaimable(name) && present.has(name) && !kept.has(name.toLowerCase()),
    );
    // May return fewer names than it is given, as files that are still new stay for a later call.
    return removeUnlessNew(root, projectId, removed);
  });
}

export function isNameList(value: unknown): value is string[] {
  return isTextList(value) && value.every(isPlainFileName);
}

export function isTextList(value: unknown): value is string[] {
  // The length is checked before the entries, so a huge list is refused without a walk through it.
  return (
    Array.isArray(value) &&
    value.length <= MAX_TEXTS &&
    value.every((text) => typeof text === "string" && text.length <= MAX_TEXT_LENGTH)
  );
}
