import { readdir } from "node:fs/promises";
import { basename, join } from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import type { JsonValue } from "#domain/core/json.ts";
import { Project } from "#domain/project/Project.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import { asideName } from "../files/asideName.ts";
import { hasCode } from "../files/hasCode.ts";
import { readJson } from "../files/readJson.ts";
import { rewriteFile } from "../files/rewriteFile.ts";
import { copyFileAtomic, writeFileAtomic } from "../files/writeFileAtomic.ts";
import { normalizeProjectId, projectDataPath, projectIndexPath } from "./dataFolder.ts";
import { readDocument } from "./documentFile.ts";
import { requireLinkedDrive } from "./projectFolder.ts";
import { serially } from "./writeChain.ts";

const READ_ATTEMPTS = 5;
const READ_RETRY_MS = 50;

/** One for each data folder whose index is being built anew. */
const rebuilding = new Map<string, Promise<void>>();

/** The parsed "projects.json"; null before the first project. A damaged one is built anew. */
export async function readProjectIndexFile(root: string): Promise<JsonValue> {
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
      // The disk refuses: that says nothing of the index.
      if (error instanceof Error && "code" in error) throw error;
      if (attempt > READ_ATTEMPTS) throw error;
      // Another program may be writing it right now.
      if (attempt < READ_ATTEMPTS) await sleep(READ_RETRY_MS);
      else await rebuiltOnce(root);
    }
  }
}

export async function readIndex(root: string): Promise<ProjectIndex> {
  return ProjectIndex.fromFile(await readProjectIndexFile(root));
}

export function updateIndex(
  root: string,
  edit: (index: ProjectIndex) => ProjectIndex,
): Promise<void> {
  return serially(() => rewriteIndex(root, edit));
}

/**
 * Only inside a step of the write chain. The very same index back leaves the file alone. Projects that
 * a sync client brings at that moment stay in the index.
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

/** Keeps the damaged index aside, and lists every project whose document reads. */
async function rebuildIndex(root: string): Promise<void> {
  const projects = await projectsInFolders(root);
  const path = projectIndexPath(root);
  const aside = asideName(path, "damaged");
  // Never without an index, should the disk be full: an empty library would be shown.
  await copyFileAtomic(path, aside);
  await writeFileAtomic(path, ProjectIndex.json(projects));
  console.warn(`The damaged project index was kept as "${basename(aside)}" and built anew`);
}

async function projectsInFolders(root: string): Promise<ProjectIndex> {
  let index = ProjectIndex.empty();
  for (const folder of await readdir(join(root, "projects")).catch(() => [])) {
    if (!normalizeProjectId(folder)) continue;
    const document = await readDocument(projectDataPath(root, folder)).catch(() => undefined);
    if (!document) continue;
    const name = ProjectIndex.uniqueName(index, document.name ?? "Project");
    const { modifiedAt } = document;
    index = ProjectIndex.adding(index, { ...Project.make(name, folder), modifiedAt });
  }
  return index;
}
