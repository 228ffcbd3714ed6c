import type { JsonValue } from "#domain/core/json.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import { hasCode } from "../files/hasCode.ts";
import { readJson } from "../files/readJson.ts";
import { rewriteFile } from "../files/rewriteFile.ts";
import { projectIndexPath } from "./dataFolder.ts";
import { serially } from "./writeChain.ts";

/** The parsed "projects.json"; null before the first project. */
export async function readProjectIndexFile(root: string): Promise<JsonValue> {
  try {
    return await readJson(projectIndexPath(root));
  } catch (error) {
    if (hasCode(error, "ENOENT")) return null;
    throw error;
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
