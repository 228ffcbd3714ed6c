import { readdir } from "node:fs/promises";
import { basename, join } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import type { JsonValue } from "#domain/core/json.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { Project } from "#domain/project/Project.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import { asideName } from "../files/asideName.ts";
import { hasCode } from "../files/hasCode.ts";
import { isRefusal } from "../files/isRefusal.ts";
import { readJson } from "../files/readJson.ts";
import { rewriteFile } from "../files/rewriteFile.ts";
import { unlessVanished } from "../files/unlessVanished.ts";
import { copyFileAtomic, writeFileAtomic } from "../files/writeFileAtomic.ts";
import { normalizeProjectId, projectDataPath, projectIndexPath } from "./dataFolder.ts";
import { readDocument } from "./documentFile.ts";
import { requireLinkedDrive } from "./projectFolder.ts";
import { serially } from "./writeChain.ts";

const READ_ATTEMPTS = 5;
const READ_RETRY_MS = 50;

/** One for each data folder whose index is being built anew. */
const rebuilding = new Map<string, Promise<void>>();

/** Projects whose folder is still being filled: they are listed once it is. */
export const unfinishedProjects = new Set<string>();

/**
 * The parsed "projects.json"; null before the first project. Where it is missing, empty or damaged, the
 * projects that lie there are added to it.
 */
export async function readProjectIndexFile(root: string): Promise<JsonValue> {
  const stored = await readStoredIndex(root);
  if (!mayLackProjects(ProjectIndex.fromFile(stored))) return stored;
  try {
    await listUnlisted(root);
  } catch (error) {
    if (stored === null) throw error;
    console.warn("Projects whose entries are damaged couldn't be listed anew", error);
  }
  return await readStoredIndex(root);
}

/** Null while there is none. A damaged one is built anew. */
async function readStoredIndex(root: string): Promise<JsonValue> {
  const path = projectIndexPath(root);
  for (let attempt = 1; ; attempt++) {
    try {
      const stored = await readJson(path);
      ProjectIndex.fromFile(stored);
      return stored;
    } catch (error) {
      if (hasCode(error, "ENOENT")) {
        await requireLinkedDrive(root);
        return null;
      }
      if (isRefusal(error)) throw error;
      if (attempt > READ_ATTEMPTS) throw error;
      // Another program may be writing it right now.
      if (attempt < READ_ATTEMPTS) await sleep(READ_RETRY_MS);
      else await rebuiltOnce(root);
    }
  }
}

/** Stores nothing of what it finds. */
export async function readIndex(root: string): Promise<ProjectIndex> {
  const index = ProjectIndex.fromFile(await readStoredIndex(root));
  return mayLackProjects(index) ? await withUnlisted(root, index) : index;
}

/**
 * Users copy their projects into an empty library, with or without the index that lists them. And some
 * couldn't be read when they were listed.
 */
function mayLackProjects(index: ProjectIndex): boolean {
  const visible = ProjectIndex.visibleProjects(index);
  return index.damagedEntries !== undefined || visible.length === 0 || visible.some(isUnread);
}

export function updateIndex(
  root: string,
  edit: (index: ProjectIndex) => ProjectIndex,
): Promise<void> {
  return serially(() => rewriteIndex(root, edit));
}

/**
 * Call it only inside a step of the write chain. The very same index back leaves the file alone.
 * Projects that a sync client brings at that moment stay in the index.
 */
export async function rewriteIndex(
  root: string,
  edit: (index: ProjectIndex) => ProjectIndex,
): Promise<void> {
  await rewriteFile(projectIndexPath(root), async () => {
    const index = await readIndex(root);
    const edited = edit(index);
    return edited === index ? undefined : ProjectIndex.json(edited);
  });
}

function rebuiltOnce(root: string): Promise<void> {
  const running = rebuilding.get(root);
  if (running) return running;
  const run = rebuildIndex(root).finally(() => rebuilding.delete(root));
  rebuilding.set(root, run);
  return run;
}

async function listUnlisted(root: string): Promise<void> {
  await rewriteFile(projectIndexPath(root), async () => {
    const index = ProjectIndex.fromFile(await readStoredIndex(root));
    const whole = await withUnlisted(root, index);
    return whole === index ? undefined : ProjectIndex.json(whole);
  });
}

/** Keeps the damaged index aside, and lists every project whose document reads. */
async function rebuildIndex(root: string): Promise<void> {
  const projects = await withUnlisted(root, ProjectIndex.empty());
  const path = projectIndexPath(root);
  const aside = asideName(path, "damaged");
  // Never without an index, should the disk be full: an empty library would be shown.
  await copyFileAtomic(path, aside);
  await writeFileAtomic(path, ProjectIndex.json(projects));
  console.warn(`The damaged project index was kept as "${basename(aside)}" and built anew`);
}

/**
 * The same index when it has an entry for every project that lies there. One whose document can't be read
 * now, as it is in the cloud perhaps, goes by its folder's name until then.
 */
async function withUnlisted(root: string, listed: ProjectIndex): Promise<ProjectIndex> {
  let index = listed;
  const known = new Set(
    listed.projects.filter((entry) => !isUnread(entry)).map(({ id }) => id.toUpperCase()),
  );
  for (const folder of (await unlessVanished(readdir(join(root, "projects")))) ?? []) {
    const id = normalizeProjectId(folder);
    if (!id || known.has(id) || unfinishedProjects.has(id)) continue;
    const document = await readDocument(projectDataPath(root, folder)).catch((error: unknown) =>
      isThere(error) ? { ...ProjectData.make([]), name: folder } : undefined,
    );
    if (!document) continue;
    const { modifiedAt } = document;
    const name = ProjectIndex.uniqueName(index, document.name ?? "Project", folder);
    const entry = ProjectIndex.liveProject(index, folder);
    if (!entry) index = ProjectIndex.adding(index, { ...Project.make(name, folder), modifiedAt });
    else if (entry.name !== name) {
      index = ProjectIndex.updating(index, folder, (unread) => ({ ...unread, name, modifiedAt }));
    }
  }
  return index;
}

function isUnread({ id, name, isDeleted }: Project): boolean {
  return name === id && !isDeleted;
}

/** Whether there is a document behind the failure to read it. */
function isThere(error: unknown): boolean {
  return isRefusal(error) && !hasCode(error, "ENOENT") && !hasCode(error, "ENOTDIR");
}
