/** Creates, copies, names and deletes projects. */
import { mkdir, rm } from "node:fs/promises";
import type { JsonValue } from "#domain/core/json.ts";
import { ReferenceDate } from "#domain/core/ReferenceDate.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { Project } from "#domain/project/Project.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import { hasCode } from "../files/hasCode.ts";
import { writeFileAtomic } from "../files/writeFileAtomic.ts";
import { copyProjectFolder } from "./copyProjectFolder.ts";
import { projectDataPath, projectResourcesDirectory, translationMemoryPath } from "./dataFolder.ts";
import { readDocument } from "./documentFile.ts";
import { writeFontOrder } from "./fontOrder.ts";
import { readIndex, rewriteIndex, unfinishedProjects, updateIndex } from "./projectIndexFile.ts";
import { removeProjectFolder } from "./removeProjectFolder.ts";
import { serially } from "./writeChain.ts";

/**
 * Adds a project whose folder `prepare` fills. The name is chosen and the index written in one step,
 * so that no two projects get one name, and no entry ever lacks its folder.
 */
export function addProject(
  root: string,
  name: (index: ProjectIndex) => string,
  prepare: (entry: Project) => Promise<void>,
): Promise<Project> {
  return serially(async () => {
    const entry = Project.make(name(await readIndex(root)));
    unfinishedProjects.add(entry.id);
    try {
      await prepare(entry);
      await mkdir(root, { recursive: true });
      await rewriteIndex(root, (index) => ProjectIndex.adding(index, entry));
    } catch (error) {
      await removeFiles(root, entry.id).catch((left: unknown) => {
        console.warn("Folder of a failed project could not be removed", left);
      });
      throw error;
    } finally {
      unfinishedProjects.delete(entry.id);
    }
    return entry;
  });
}

/** Inside `addProject`: stores the document under the entry's name, as of now. */
export async function writeNewProject(
  root: string,
  entry: Project,
  document: ProjectData,
): Promise<void> {
  await mkdir(projectResourcesDirectory(root, entry.id), { recursive: true });
  const stamped = ProjectData.stamped(document, entry.name);
  await writeFileAtomic(projectDataPath(root, entry.id), DocumentEncoder.projectJson(stamped));
}

/** The name to use for what the user typed, or for the fallback when nothing is left of it. */
export function newName(index: ProjectIndex, typed: string, fallback: string): string {
  return ProjectIndex.uniqueName(index, Project.sanitizedName(typed) || fallback);
}

export async function createProject(
  root: string,
  name: string,
  projectJson: string,
  fill: (entry: Project) => Promise<void> = async () => undefined,
): Promise<Project> {
  const document = ProjectData.decode(JSON.parse(projectJson) as JsonValue);
  return addProject(
    root,
    (index) => newName(index, name, "Project"),
    async (entry) => {
      await fill(entry);
      await writeNewProject(root, entry, document);
    },
  );
}

/**
 * Keeps the document of a project that another program took away as a new one, with what still lies in
 * the old folder. The font files that are still to come have their ranks already.
 */
export async function keepProject(
  root: string,
  projectId: string,
  name: string,
  projectJson: string,
  fontFiles: readonly string[],
): Promise<Project> {
  const kept = await createProject(root, name, projectJson, async (entry) => {
    await copyProjectFolder(root, projectId, entry.id).catch((error: unknown) => {
      if (hasCode(error, "ENOENT")) return;
      console.warn("Some files of a project that was taken away couldn't be copied", error);
    });
  });
  await serially(() => writeFontOrder(root, kept.id, fontFiles));
  return kept;
}

/** Copies the project with all that lies in its folder. Every id inside the document stays as it is. */
export function duplicateProject(root: string, projectId: string, name: string): Promise<Project> {
  return addProject(
    root,
    (index) => {
      const source = ProjectIndex.liveProject(index, projectId);
      if (!source) throw new Error("No such project");
      return newName(index, name, Project.duplicateName(source.name));
    },
    async (entry) => {
      await copyProjectFolder(root, projectId, entry.id);
      await writeNewProject(root, entry, await readDocument(projectDataPath(root, projectId)));
    },
  );
}

/** Does nothing for a name of blanks. The document takes the new name at its next save. */
export async function renameProject(root: string, projectId: string, name: string): Promise<void> {
  const sanitized = Project.sanitizedName(name);
  if (!sanitized) return;
  await updateIndex(root, (index) =>
    ProjectIndex.updating(index, projectId, (project) => ({
      ...project,
      name: ProjectIndex.uniqueName(index, sanitized, projectId),
    })),
  );
}

export function setProjectStarred(
  root: string,
  projectId: string,
  isStarred: boolean,
): Promise<void> {
  return updateProject(root, projectId, (project) =>
    project.isStarred === isStarred
      ? project
      : { ...project, isStarred, modifiedAt: ReferenceDate.now() },
  );
}

/** Links the project to an app of a store, or with null to none. No change of its content. */
export function setStoreLink(
  root: string,
  projectId: string,
  store: "ascAppId" | "googlePlayPackageName",
  link: string | null,
): Promise<void> {
  return updateProject(root, projectId, (project) => ({ ...project, [store]: link ?? undefined }));
}

function updateProject(
  root: string,
  projectId: string,
  edit: (project: Project) => Project,
): Promise<void> {
  return updateIndex(root, (index) => ProjectIndex.updating(index, projectId, edit));
}

/** Leaves a tombstone in the index, so that the deletion wins over other copies of the library. */
export async function deleteProject(root: string, projectId: string): Promise<void> {
  await updateIndex(root, (index) => ProjectIndex.markingDeleted(index, projectId));
  await serially(() => removeFiles(root, projectId));
}

async function removeFiles(root: string, projectId: string): Promise<void> {
  await removeProjectFolder(root, projectId);
  await rm(translationMemoryPath(root, projectId), { force: true });
}
