/** A project in an editor store over real files, which takes in what others write as the window does. */
import { setImmediate } from "node:timers/promises";
import { vi } from "vitest";
import { projectDataPath } from "#host/library/dataFolder.ts";
import { readDocument } from "#host/library/documentFile.ts";
import { followChanges, openCatalog, saveProject } from "#page/features/editor/outsideChanges.ts";
import type { EditorStore } from "#page/features/editor/store/EditorStore.ts";
import { openDocument } from "./openStore.ts";

export interface OpenOnDisk {
  readonly store: EditorStore;
  /** Comes back to the window, which merges what it finds. */
  readonly look: () => Promise<void>;
  /** The same until that is saved, too. What is being typed goes on. */
  readonly focus: () => Promise<void>;
  readonly leave: () => void;
}

/** Each call is a new run of the application, which remembers nothing. */
export async function openOnDisk(root: string, projectId: string): Promise<OpenOnDisk> {
  vi.resetModules();
  const library = await import("#host/library/saveProject.ts");
  const catalogs = await import("#host/library/translations/translationCatalogs.ts");
  const window = new EventTarget();
  let asked: Promise<unknown> | undefined;
  vi.stubGlobal("window", window);
  vi.stubGlobal("host", {
    saveProject: (...save) => library.saveProject(root, ...save),
    readTranslations: (id, merged) => (asked = catalogs.readTranslations(root, id, merged)),
  } satisfies Partial<typeof host>);

  const news = await host.readTranslations(projectId);
  const opened = openDocument(await readDocument(projectDataPath(root, projectId)));
  const { store } = opened;
  opened.host.saveProject = (...save) => saveProject(store, projectId, ...save);
  openCatalog(store, projectId, news);
  const unfollow = followChanges(store, projectId);
  await store.getState().flush();
  async function look(): Promise<void> {
    window.dispatchEvent(new Event("focus"));
    await asked;
    await setImmediate();
  }
  return {
    store,
    look,
    async focus() {
      await look();
      // The first may be told of a newer catalog.
      for (let save = 0; save < 3; save++) await store.getState().save();
    },
    leave() {
      unfollow();
      store.getState().leave();
    },
  };
}
