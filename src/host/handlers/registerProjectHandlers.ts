import { createHash } from "node:crypto";
import { basename, join, resolve } from "node:path";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import type { ProjectTemplate } from "#domain/project/ProjectTemplate.ts";
import type { PageCatalog } from "#shared/services/projectServices.ts";
import { handleServices } from "../handleServices.ts";
import { t } from "../hostLanguage.ts";
import {
  dataDirectory,
  isPlainFileName,
  normalizeProjectId,
  projectResourcesDirectory,
} from "../library/dataFolder.ts";
import {
  copyProjectFonts,
  discardProjectFonts,
  importFontFiles,
  pruneProjectFonts,
} from "../library/fonts.ts";
import { readProjectText } from "../library/projectDocument.ts";
import { readIndex, readProjectIndexFile } from "../library/projectIndexFile.ts";
import { isProjectGone, withPresent } from "../library/projectPresence.ts";
import {
  createProject,
  deleteProject,
  duplicateProject,
  keepProject,
  renameProject,
  setProjectStarred,
  setStoreLink,
} from "../library/projects.ts";
import {
  copyProjectResources,
  isNameList,
  listProjectResources,
  pruneProjectImages,
  writeProjectResource,
} from "../library/resources.ts";
import { revealDataDirectory } from "../library/revealDataDirectory.ts";
import { saveProject } from "../library/saveProject.ts";
import {
  createProjectFromTemplate,
  listTemplates,
  templatesDirectory,
} from "../library/templates.ts";
import { createProjectThumbnailCache } from "../library/thumbnailCache.ts";
import {
  provideTranslationCatalog,
  readTranslations,
} from "../library/translations/translationCatalogs.ts";
import type { McpServer } from "../mcp/createMcpServer.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";

/** Serves the project library. Arguments are checked before anything touches the disk. */
export function registerProjectHandlers(shell: DesktopShell, mcp: McpServer): void {
  const root = (): string => dataDirectory(shell.userFolder);
  const templatesFolder = templatesDirectory(shell.build.resources);
  const thumbnails = createProjectThumbnailCache(thumbnailFolder(shell.userFolder));
  let templates: Promise<readonly ProjectTemplate[]> | undefined;

  handleServices(shell, {
    dataDirectory: root,
    revealDataDirectory: () => revealDataDirectory(shell),

    readProjectIndex: () => readProjectIndexFile(root()),
    listTemplates: () => (templates ??= listTemplates(templatesFolder, shell.build.isInstalled)),
    createProjectFromTemplate: (templateId, name) =>
      createProjectFromTemplate(root(), templatesFolder, templateId, validName(name)),
    createProject: (name, projectJson) => {
      const document = text(projectJson, "Invalid project data");
      return createProject(root(), validName(name), document);
    },
    keepProject: (projectId, name, projectJson, fontFiles) => {
      const document = text(projectJson, "Invalid project data");
      if (!isNameList(fontFiles)) throw new Error("Invalid font resource names");
      return keepProject(root(), validProjectId(projectId), validName(name), document, fontFiles);
    },
    duplicateProject: (projectId, name) => {
      const id = validProjectId(projectId);
      return withPresent(root(), id, duplicateProject(root(), id, validName(name)));
    },
    renameProject: (projectId, name) =>
      renameProject(root(), validProjectId(projectId), validName(name)),
    setProjectStarred: (projectId, starred) =>
      setProjectStarred(root(), validProjectId(projectId), starred === true),
    deleteProject: async (projectId) => {
      const id = validProjectId(projectId);
      await deleteProject(root(), id);
      await thumbnails.remove(id).catch((error: unknown) => {
        console.warn("Project thumbnail could not be removed", error);
      });
    },
    setProjectGooglePlayPackage: (projectId, packageName) => {
      const link = packageName === null ? null : text(packageName, "Invalid package name");
      return setStoreLink(root(), validProjectId(projectId), "googlePlayPackageName", link);
    },
    setProjectAscAppId: (projectId, appId) => {
      const link = appId === null ? null : text(appId, "Invalid app id");
      return setStoreLink(root(), validProjectId(projectId), "ascAppId", link);
    },

    readProject: (projectId) => {
      const id = validProjectId(projectId);
      return withPresent(root(), id, readProjectText(root(), id));
    },
    saveProject: (projectId, projectJson, catalog, isEdited) => {
      const document = text(projectJson, "Invalid project data");
      mcp.projectSaved();
      const id = validProjectId(projectId);
      return saveProject(root(), id, document, catalog as PageCatalog, isEdited !== false);
    },
    isProjectGone: (projectId) => isProjectGone(root(), validProjectId(projectId)),
    readTranslations: (projectId, merged) =>
      readTranslations(root(), validProjectId(projectId), merged as string | undefined),
    translationCatalogPath: (projectId) =>
      provideTranslationCatalog(root(), validProjectId(projectId)),

    listProjectResources: (projectId) => listProjectResources(root(), validProjectId(projectId)),
    writeProjectResource: (projectId, fileName, data) =>
      writeProjectResource(root(), validProjectId(projectId), fileName, data),
    copyProjectResources: (projectId, copies, sourceProjectId) =>
      copyProjectResources(
        root(),
        validProjectId(projectId),
        copies,
        validProjectId(sourceProjectId ?? projectId),
      ),
    pruneProjectImages: (projectId, candidates, retained) =>
      pruneProjectImages(root(), validProjectId(projectId), candidates, retained),
    pruneProjectFonts: (projectId, candidates, retained, reclaimShared) =>
      pruneProjectFonts(
        root(),
        templatesFolder,
        validProjectId(projectId),
        candidates,
        retained,
        reclaimShared === true,
      ),
    importProjectFonts: async (projectId, window) => {
      const id = validProjectId(projectId);
      const filters = [{ name: t("Custom fonts"), extensions: ["ttf", "otf", "ttc"] }];
      const dialog = { title: t("Choose font files"), filters, isMultiple: true };
      const paths = await shell.chooseFiles(dialog, window);
      if (paths.length === 0) return [];
      const names = await importFontFiles(root(), id, paths);
      if (names.length === 0) {
        const files = paths.map((path) => basename(path)).join(", ");
        throw new Error(t("These font files can't be used: %@", files));
      }
      return names;
    },
    discardProjectFonts: (projectId, fileNames) =>
      discardProjectFonts(root(), validProjectId(projectId), fileNames),
    copyProjectFonts: (projectId, sourceProjectId, fontNames) =>
      copyProjectFonts(
        root(),
        validProjectId(projectId),
        validProjectId(sourceProjectId),
        fontNames,
      ),
    revealProjectResource: (projectId, fileName) => {
      if (!isPlainFileName(fileName)) throw new Error("Invalid resource name");
      const folder = projectResourcesDirectory(root(), validProjectId(projectId));
      return shell.showFile(join(folder, fileName));
    },

    readProjectThumbnail: (projectId, modifiedAt) => thumbnails.read(projectId, modifiedAt),
    writeProjectThumbnail: (projectId, modifiedAt, png) =>
      thumbnails.write(projectId, modifiedAt, png, async () => {
        const index = await readIndex(root());
        return (
          ProjectIndex.liveProject(index, validProjectId(projectId))?.modifiedAt === modifiedAt
        );
      }),
  });
}

/** One for each data folder, so that their thumbnails never mix. */
function thumbnailFolder(userFolder: string): string {
  const dataFolder = resolve(dataDirectory(userFolder));
  const key = createHash("sha256").update(dataFolder).digest("hex").slice(0, 16);
  return join(userFolder, "Cache", "project-thumbnails", key);
}

function validProjectId(value: unknown): string {
  const id = normalizeProjectId(value);
  if (!id) throw new Error("Invalid project id");
  return id;
}

function validName(value: unknown): string {
  return text(value, "Invalid project name");
}

function text(value: unknown, refusal: string): string {
  if (typeof value !== "string") throw new Error(refusal);
  return value;
}
