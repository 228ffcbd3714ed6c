/*
 * Opens a project: reads its document and translations, builds the store, and connects it to the
 * host and the resource loader. `editorHost` binds the host's calls to this project, and
 * `noticingLoss` wraps them so that a failing save finds out whether the project is gone. Once the
 * store exists, it takes in the waiting notices and then the news of the catalog, and the first
 * screenshot is loaded from the document that results.
 */
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { Project } from "#domain/project/Project.ts";
import type { CatalogNews } from "#shared/services/projectServices.ts";
import {
  type ResourceLoader,
  SCREEN_ROOM,
  type UnwrittenPicture,
} from "#render/resources/ResourceLoader.ts";
import { loadFirstScreenshot } from "#render/templates/loadFirstScreenshot.ts";
import { textContentHeight } from "#render/text/measureText.ts";
import { heldPress } from "#page/lib/heldPress.ts";
import { idleHands } from "#page/lib/idleHands.ts";
import { shownPicture, wholePicture } from "#page/lib/imageFiles.ts";
import { projectResourceUrl } from "#shared/resourceUrls.ts";
import { isTextEntry } from "#page/ui/keyboardOwnership.ts";
import { noticingLoss } from "./loss/noticingLoss.ts";
import { openCatalog, saveProject, tellUntold } from "./outsideChanges.ts";
import {
  appClipboard,
  type EditorHost,
  type NewPicture,
  type ResourceFile,
} from "./store/EditorHost.ts";
import { createEditorStore, type EditorStore } from "./store/EditorStore.ts";
import { takeFonts } from "./takeFonts.ts";

/** A project whose editor is on screen. */
export interface OpenProject {
  readonly project: Project;
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
}

/** Reads a project and makes its store. Fails when its document can't be read. */
export async function openProject(
  projectId: string,
  projectName: string,
  loader: ResourceLoader,
): Promise<EditorStore> {
  // Asked for together: the first drawing waits for the project's fonts too.
  void loader.loadFonts();
  // Both are read at the same time. A document that can't be read fails the opening, while
  // translations that can't be read only leave the news empty.
  const [projectJson, news] = await Promise.all([
    host.readProject(projectId),
    host.readTranslations(projectId).catch((error: unknown): CatalogNews => {
      console.warn("Changed translations couldn't be read; the next focus asks again", error);
      return {};
    }),
  ]);
  const saved = ProjectData.read(projectJson);
  // The store needs these files, and they need the store. They get it through functions, which
  // must not be called before `store` below has its value.
  const files = noticingLoss(
    editorHost(projectId, loader, () => store),
    () => store,
  );
  const store = createEditorStore(saved, projectName, files);
  tellUntold(store, projectId);
  openCatalog(store, projectId, news);
  // Its pictures are decoded while the editor's screen is being made.
  loadFirstScreenshot(store.getState().document, loader);
  return store;
}

function editorHost(
  projectId: string,
  loader: ResourceLoader,
  store: () => EditorStore,
): EditorHost {
  return {
    projectId,
    // The inner name is the imported function, which also merges translations, and not this
    // method.
    saveProject: (...save) => saveProject(store(), projectId, ...save),
    copyResources: (copies, sourceProjectId) =>
      host.copyProjectResources(projectId, copies, sourceProjectId),
    // The copying is passed as a function, so `takeFonts` decides when it runs.
    copyFonts: async (sourceProjectId, names) => {
      await takeFonts(projectId, loader, () =>
        host.copyProjectFonts(projectId, sourceProjectId, names),
      );
    },
    writeResource: (fileName, png) => host.writeProjectResource(projectId, fileName, png),
    readPicture: async (file, isAlone) => {
      // The program that it was dragged from may delete its file at once.
      const kept = new Blob([await file.arrayBuffer()], { type: file.type });
      // A picture that comes alone is read with the room of the screen as its limit, others as a
      // whole.
      return await (isAlone ? shownPicture(kept, SCREEN_ROOM) : wholePicture(kept));
    },
    // Without a source, `undefined` is passed on to the loader.
    showUnwritten: (fileName, source) =>
      loader.showUnwritten(fileName, source && unwrittenPicture(source, loader)),
    listResources: () => host.listProjectResources(projectId),
    pruneImages: async (candidates, retained) => {
      const removed = await host.pruneProjectImages(projectId, candidates, retained);
      // Only what the host really removed is forgotten, not every candidate.
      loader.forgetImages(removed);
      return removed;
    },
    pruneFonts: loader.cleanupFonts,
    imageSize: loader.imageSize,
    clipboard: appClipboard,
    heldPress,
    // Asked at each call, since the focus moves while the editor is open.
    isInField: () => isTextEntry(document.activeElement),
    idleHands,
    textHeight: textContentHeight,
  };
}

/**
 * A new picture is passed on as it is. A file of a project becomes its address: without a
 * `projectId` it belongs to the open project, where the loader knows the address and can be asked
 * for the size. For another project, the size stays undefined.
 */
function unwrittenPicture(
  source: NewPicture | ResourceFile,
  loader: ResourceLoader,
): UnwrittenPicture {
  if ("file" in source) return source;
  const { fileName, projectId } = source;
  return {
    file:
      projectId === undefined
        ? loader.addressOf(fileName)
        : projectResourceUrl(projectId, fileName),
    size: projectId === undefined ? loader.imageSize(fileName) : undefined,
  };
}
