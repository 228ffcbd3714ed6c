import type { FileCopy } from "#domain/canvas/FileCopy.ts";
import type { JsonValue } from "#domain/core/json.ts";
import type { Project } from "#domain/project/Project.ts";
import type { ProjectTemplate } from "#domain/project/ProjectTemplate.ts";
import { request } from "./declare.ts";

/** What another program did to the files of a project. */
export interface OutsideChanges {
  /**
   * A String Catalog with what is new in the project's own, also with what can't be shown. New words
   * name those that they replace: the page may have others by now.
   */
  readonly translations?: string;
  /** Tells the user, in the interface's language. */
  readonly notice?: string;
}

/** The project library, each project's files, and the shipped templates. */
export const projectServices = {
  dataDirectory: request<() => string>(0),
  /** Opens the data folder in the file manager. */
  revealDataDirectory: request<() => void>(0),

  /** The parsed project index; null before the first project. */
  readProjectIndex: request<() => JsonValue>(0),
  /** The templates in the order in which the picker shows them. */
  listTemplates: request<() => readonly ProjectTemplate[]>(0),
  createProjectFromTemplate: request<(templateId: string, name: string) => Project>(2),
  createProject: request<(name: string, projectJson: string) => Project>(2),
  /**
   * Saves it as a new project, with what still lies in the folder of one that another program took
   * away. Its font files are named in the order in which they count.
   */
  keepProject:
    request<
      (
        projectId: string,
        name: string,
        projectJson: string,
        fontFiles: readonly string[],
      ) => Project
    >(4),
  duplicateProject: request<(projectId: string, name: string) => Project>(2),
  renameProject: request<(projectId: string, name: string) => void>(2),
  setProjectStarred: request<(projectId: string, starred: boolean) => void>(2),
  deleteProject: request<(projectId: string) => void>(1),
  setProjectGooglePlayPackage: request<(projectId: string, packageName: string | null) => void>(2),
  setProjectAscAppId: request<(projectId: string, appId: string | null) => void>(2),

  /** The text of the project's document. */
  readProject: request<(projectId: string) => string>(1),
  /**
   * Ends once the document, its translation catalog and the index are written. A catalog with
   * translations that the answer has is written by the next save, which has them too.
   */
  saveProject: request<(projectId: string, projectJson: string) => OutsideChanges>(2),
  /** Whether another program has deleted, moved or renamed the project: it can't be saved any more. */
  isProjectGone: request<(projectId: string) => boolean>(1),
  /** What other programs did to the translations of an open project that has nothing to save. */
  takeTranslations: request<(projectId: string) => OutsideChanges>(1),
  /** What the catalog has for a project that isn't open, and its document hasn't; null for nothing. */
  readTranslationCatalog: request<(projectId: string) => string | null>(1),
  /** The file is there for a translator, also without any translation. */
  translationCatalogPath: request<(projectId: string) => string>(1),

  listProjectResources: request<(projectId: string) => readonly string[]>(1),
  writeProjectResource: request<(projectId: string, fileName: string, data: Uint8Array) => void>(3),
  /**
   * Copies from that project, else within this one. Gives the names written: failures are left out.
   */
  copyProjectResources:
    request<
      (
        projectId: string,
        copies: readonly FileCopy[],
        sourceProjectId?: string,
      ) => readonly string[]
    >(3),
  /** The names removed: candidates that are not retained. */
  pruneProjectImages:
    request<
      (
        projectId: string,
        candidates: readonly string[],
        retained: readonly string[],
      ) => readonly string[]
    >(3),
  pruneProjectFonts:
    request<
      (
        projectId: string,
        candidates: readonly string[],
        retained: readonly string[],
        reclaimShared: boolean,
      ) => readonly string[]
    >(4),
  /** Asks for font files; the names of those taken in. */
  importProjectFonts: request<(projectId: string) => readonly string[]>(1),
  /** Deletes font files that were just taken in, and can't be used. */
  discardProjectFonts: request<(projectId: string, fileNames: readonly string[]) => void>(2),
  /** Brings the fonts of another project that go by these names; the names of their files. */
  copyProjectFonts:
    request<
      (
        projectId: string,
        sourceProjectId: string,
        fontNames: readonly string[],
      ) => readonly string[]
    >(3),
  revealProjectResource: request<(projectId: string, fileName: string) => void>(2),

  /** The PNG stored for exactly that time, in seconds since 2001; else null. */
  readProjectThumbnail: request<(projectId: string, modifiedAt: number) => Uint8Array | null>(2),
  writeProjectThumbnail:
    request<(projectId: string, modifiedAt: number, png: Uint8Array) => void>(3),
};
