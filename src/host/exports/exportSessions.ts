/**
 * Exports under way: each writes into one fresh folder and never leaves half of itself behind, also
 * when its page goes.
 */
import { randomUUID } from "node:crypto";
import { access, mkdir, readdir, rm, rmdir, writeFile } from "node:fs/promises";
import { dirname, join, resolve, sep } from "node:path";
import { WordedError } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import { ExportFileNaming } from "#domain/export/ExportFileNaming.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import type { ExportSession } from "#shared/services/exportServices.ts";
import { createFresh } from "../files/createFresh.ts";
import { folderEntries } from "../files/folderEntries.ts";
import { isFolder } from "../files/isFolder.ts";
import { makeFolders } from "../files/makeFolders.ts";
import { unlessVanished } from "../files/unlessVanished.ts";
import { onPageGone } from "../onPageGone.ts";
import type { ShellWindow } from "../shell/DesktopShell.ts";

interface OpenExport {
  readonly root: string;
  readonly writes: Set<Promise<void>>;
  /** The paths of all its files, also of those that were only half written. */
  readonly begun: Set<string>;
  /** The paths of the files that were written. */
  readonly written: Set<string>;
  stopWatching(): void;
}

const sessions = new Map<string, OpenExport>();

/** Creates "Name" in the parent folder, or "Name (2)", "Name (3)" where that is taken. */
export async function beginExport(
  parent: string,
  rootFolderName: string,
  window: ShellWindow,
): Promise<ExportSession> {
  if (!ExportFileNaming.isSafePathComponent(rootFolderName)) {
    throw new Error("Invalid export folder name");
  }
  await makeFolders(parent);
  let folder = resolve(parent, rootFolderName);
  for (let number = 2; !(await createFresh(folder)); number++) {
    folder = resolve(parent, `${rootFolderName} (${number})`);
  }
  const exportId = randomUUID();
  const stopWatching = onPageGone(window, () => {
    finishExport(exportId, false).catch((error: unknown) => {
      console.error("The unfinished export of a closed page couldn't be removed", error);
    });
  });
  sessions.set(exportId, {
    root: folder,
    writes: new Set(),
    begun: new Set(),
    written: new Set(),
    stopWatching,
  });
  return { exportId, folder };
}

/** Writes the image to every path inside the export's folder, or to none when one path is bad. */
export async function writeExportFile(
  exportId: string,
  relativePaths: readonly string[],
  image: EncodedImage,
): Promise<void> {
  const session = sessions.get(exportId);
  if (!session) throw new Error("Unknown export");
  const targets = relativePaths.map((path) => resolveInside(session.root, path));
  if (targets.length === 0) return;
  for (const target of targets) session.begun.add(target);
  const write = requireRoot(session).then(() => writeImage(targets, image));
  session.writes.add(write);
  try {
    await write;
    for (const target of targets) session.written.add(target);
  } finally {
    session.writes.delete(write);
  }
}

async function writeImage(targets: readonly string[], image: EncodedImage): Promise<void> {
  const results = await Promise.allSettled(
    targets.map(async (target) => {
      await mkdir(dirname(target), { recursive: true });
      await writeFile(target, image.bytes);
    }),
  );
  // Only now: a write that is still running would bring a removed folder back.
  const failed = results.find((result) => result.status === "rejected");
  if (failed) throw failed.reason;
}

/**
 * The export's folder; nothing when the export is over already. Incomplete ones are removed. One whose
 * files have gone isn't complete: that fails, and leaves the export open.
 */
export async function finishExport(
  exportId: string,
  completed: boolean,
): Promise<string | undefined> {
  const session = sessions.get(exportId);
  if (!session) return undefined;
  if (completed) await requireFiles(session);
  session.stopWatching();
  sessions.delete(exportId);
  await Promise.allSettled(session.writes);
  if (!completed) await removeFiles(session.root, session.begun);
  return session.root;
}

/** Removes the files, and the folders that are empty then: what others have put there stays. */
async function removeFiles(folder: string, files: ReadonlySet<string>): Promise<void> {
  for (const { name, kind } of (await unlessVanished(folderEntries(folder))) ?? []) {
    const path = join(folder, name);
    if (kind === "folder") await removeFiles(path, files);
    else if (files.has(path)) await rm(path, { recursive: true, force: true, maxRetries: 5 });
  }
  if ((await unlessVanished(readdir(folder)))?.length === 0) await rmdir(folder);
}

/** Runs before each write, which would bring a deleted folder back without its earlier files. */
async function requireRoot({ root }: OpenExport): Promise<void> {
  if (!(await isFolder(root))) throw filesAreGone();
}

async function requireFiles(session: OpenExport): Promise<void> {
  await requireRoot(session);
  for (const file of session.written) {
    const isThere = await access(file).then(
      () => true,
      () => false,
    );
    if (!isThere) throw filesAreGone();
  }
}

function filesAreGone(): Error {
  return new WordedError(wording("The exported files were deleted or moved meanwhile."));
}

function resolveInside(root: string, relativePath: string): string {
  const target = join(root, ...relativePath.split("/"));
  const isSafe = relativePath.split("/").every(ExportFileNaming.isSafePathComponent);
  if (!isSafe || !target.startsWith(root + sep)) {
    throw new Error(`Invalid export path: ${relativePath}`);
  }
  return target;
}
