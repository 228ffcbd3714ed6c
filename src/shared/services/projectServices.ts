import type { FileCopy } from "#domain/canvas/FileCopy.ts";
import type { JsonValue } from "#domain/core/json.ts";
import type { CatalogFile } from "#domain/localization/translations/mergeCatalog.ts";
import type { Project } from "#domain/project/Project.ts";
import type { ProjectTemplate } from "#domain/project/ProjectTemplate.ts";
import { request } from "./declare.ts";

/** What the page is yet to merge of a project's String Catalog. All notices are in the interface's language. */
export interface CatalogNews {
  /** Absent where the page has merged what lies there. */
  readonly catalog?: CatalogFile;
  /** A `CatalogMemory`, for whom has none yet. */
  readonly memory?: string;
  /** Why the catalog can't be read at the moment. */
  readonly problem?: string;
}

/** What a save knows of the catalog. */
export interface PageCatalog {
  /** The version that the page has merged. */
  readonly version?: string | undefined;
  /** Absent where the catalog has all that the page has. */
  readonly changes?: {
    /** A `CatalogMemory`, as it was when page and file last met. */
    readonly memory: string;
    /** The texts in which the user types, by `cellOf`: their entries stay. */
    readonly open: readonly string[];
  };
}

export interface SavedCatalog extends CatalogNews {
  /** The catalog's new version, once it has the page's texts. */
  readonly version?: string;
  /** Tells of words that made way, and where they are kept. */
  readonly replaced?: string;
  /** Tells of other programs' work that lay in the way of the save. */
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
   * Ends once the document and the index are written, and the translation catalog, unless the answer has
   * a newer one: that waits for a save of who has merged it. Where nothing is edited, nothing is written
   * over a document that another program has replaced.
   */
  saveProject:
    request<
      (
        projectId: string,
        projectJson: string,
        catalog?: PageCatalog,
        isEdited?: boolean,
      ) => SavedCatalog
    >(4),
  /** Whether another program has deleted, moved or renamed the project: it can't be saved any more. */
  isProjectGone: request<(projectId: string) => boolean>(1),
  /** The catalog, unless that is the version named, or else the one merged by who last saved the project. */
  readTranslations: request<(projectId: string, merged?: string) => CatalogNews>(2),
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
