/** Whether an open project is still in the library: other programs may delete, move or rename it. */
import { setTimeout as sleep } from "node:timers/promises";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import { entryKind } from "../files/folderEntries.ts";
import { hasCode } from "../files/hasCode.ts";
import { stampOf } from "../files/stampOf.ts";
import { projectDataPath, projectIndexPath } from "./dataFolder.ts";
import { isOutOfReach, projectIsGone } from "./projectFolder.ts";
import { readIndex } from "./projectIndexFile.ts";

/** Some programs delete a file before they put the new one in its place. */
const LOOKS = 5;
const NEXT_LOOK_MS = 50;

export async function isProjectGone(root: string, projectId: string): Promise<boolean> {
  if (await isOutOfReach(root, projectId)) return false;
  return !(await hasDocument(root, projectId)) || !(await isListed(root, projectId));
}

/** What is done with a project that the library still shows: a failure says whether it is gone. */
export async function withPresent<Result>(
  root: string,
  projectId: string,
  work: Promise<Result>,
): Promise<Result> {
  try {
    return await work;
  } catch (error) {
    const isGone = hasCode(error, "ENOENT") && (await isProjectGone(root, projectId));
    throw isGone ? projectIsGone() : error;
  }
}

async function hasDocument(root: string, projectId: string): Promise<boolean> {
  for (let look = 1; ; look++) {
    if (await entryKind(projectDataPath(root, projectId))) return true;
    if (look === LOOKS) return false;
    await sleep(NEXT_LOOK_MS);
  }
}

/** An index that is missing or can't be read is built anew from the folders. */
async function isListed(root: string, projectId: string): Promise<boolean> {
  if (!(await stampOf(projectIndexPath(root)))) return true;
  const index = await readIndex(root).catch(() => undefined);
  return !index || ProjectIndex.liveProject(index, projectId) !== undefined;
}
