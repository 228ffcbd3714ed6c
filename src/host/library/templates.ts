/**
 * The project templates that ship with the application: a folder each, and "shared" with the fonts
 * that several of them use.
 */
import { mkdir, readdir } from "node:fs/promises";
import { basename, join } from "node:path";
import type { JsonValue } from "#domain/core/json.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { ResourceReferences } from "#domain/document/ResourceReferences.ts";
import { fontAliases } from "#domain/fonts/fontAliases.ts";
import { fontFileNames } from "#domain/fonts/fontFileFaces.ts";
import type { Project } from "#domain/project/Project.ts";
import { ProjectTemplate } from "#domain/project/ProjectTemplate.ts";
import { copyFolder } from "../files/copyFolder.ts";
import { copyIfAbsent } from "../files/copyIfAbsent.ts";
import { folderEntries } from "../files/folderEntries.ts";
import { readJson } from "../files/readJson.ts";
import { readPlainFile } from "../files/readPlainFile.ts";
import { isPlainFileName, projectDirectory, projectResourcesDirectory } from "./dataFolder.ts";
import { readDocument } from "./documentFile.ts";
import { addProject, newName, writeNewProject } from "./projects.ts";

/**
 * A reserved name: the listing skips this folder, and it is refused as a template id.
 */
const SHARED_FOLDER = "shared";
/** What belongs to the template itself and not to the projects made from it. */
const TEMPLATE_ARTIFACTS = ["template.json", "preview.png"];

export function templatesDirectory(resources: string): string {
  return join(resources, "templates");
}

export function sharedFontsDirectory(templatesFolder: string): string {
  return join(templatesFolder, SHARED_FOLDER, "fonts");
}

/** The gate for every template id from outside. */
export function templateDirectory(id: unknown, templatesFolder: string): string | undefined {
  // The name check comes before the join, so the result lies directly inside the templates folder.
  // Ids such as "../x", "a/b" or 5 give undefined.
  return isPlainFileName(id) && id !== SHARED_FOLDER ? join(templatesFolder, id) : undefined;
}

/** The templates in the picker's order. A folder without a readable document is left out. */
export async function listTemplates(
  templatesFolder: string,
  releaseOnly: boolean,
): Promise<ProjectTemplate[]> {
  const entries = await folderEntries(templatesFolder);
  const folders = entries.filter(({ name, kind }) => kind === "folder" && name !== SHARED_FOLDER);
  // Each folder gives a list of one template or none, and flattening drops the empty ones: [[a],
  // [], [b]] becomes [a, b]. The folders are read side by side, and one that can't be parsed
  // doesn't fail the others.
  const templates = await Promise.all(
    folders.map(async ({ name }) => {
      const [project, metadata] = await Promise.all([
        parsedFile(join(templatesFolder, name, "project.json")),
        parsedFile(join(templatesFolder, name, "template.json")),
      ]);
      // Only the document is required. Metadata that is missing or can't be parsed is passed on as
      // null, and the template is still made.
      return project === undefined ? [] : [ProjectTemplate.make(name, metadata ?? null, project)];
    }),
  );
  const listed = templates.flat();
  return ProjectTemplate.sorted(
    releaseOnly ? listed.filter((template) => template.isIncludedInReleaseBuild) : listed,
  );
}

/** Undefined when the file is missing or not JSON. */
async function parsedFile(file: string): Promise<JsonValue | undefined> {
  try {
    return await readJson(file);
  } catch {
    return undefined;
  }
}

/**
 * Makes a project with the template's files, the shared fonts its document names, and a name
 * derived from the folder when none is given. The id is checked and the document decoded before
 * addProject runs, so a refusal of either leaves the data folder untouched.
 */
export async function createProjectFromTemplate(
  root: string,
  templatesFolder: string,
  templateId: unknown,
  name: string,
): Promise<Project> {
  const source = templateDirectory(templateId, templatesFolder);
  if (!source) throw new Error("Invalid template");
  const document = await readDocument(join(source, "project.json"));
  return addProject(
    root,
    (index) => newName(index, name, ProjectTemplate.displayName(basename(source))),
    async (entry) => {
      const isOfProject = (file: string): boolean => !TEMPLATE_ARTIFACTS.includes(file);
      // The template's files go first, so that its own fonts are in place before the shared ones
      // are offered. The copy brings the template's project.json too, which is why the document of
      // the new project is written last.
      await copyFolder(source, projectDirectory(root, entry.id), isOfProject);
      await copySharedFonts(root, templatesFolder, entry.id, document);
      await writeNewProject(root, entry, document);
    },
  );
}

/** Copies the shared font files that the document names, inside formatted texts too. */
async function copySharedFonts(
  root: string,
  templatesFolder: string,
  projectId: string,
  document: ProjectData,
): Promise<void> {
  const folder = sharedFontsDirectory(templatesFolder);
  // Without a folder of shared fonts the list is empty, and the project is made all the same.
  const files = await readdir(folder).catch(() => []);
  const referenced = ResourceReferences.fontNames(document);
  const resources = projectResourcesDirectory(root, projectId);
  // A template may come without resources, and the copies below need the folder to exist.
  await mkdir(resources, { recursive: true });
  for (const file of files) {
    // One file can hold several faces, and each face can go by several names. A single referenced
    // name is enough to copy the whole file; a file without any, such as a license text, is passed
    // over.
    const faces = fontFileNames(await readPlainFile(join(folder, file)));
    const aliases = faces.flatMap((face) => [...fontAliases(face)]);
    if (!aliases.some((alias) => referenced.has(alias))) continue;
    // A file of the same name that came with the template stays as it is.
    await copyIfAbsent(join(folder, file), join(resources, file));
  }
}
