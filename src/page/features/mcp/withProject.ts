import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { CatalogMemory } from "#domain/localization/translations/CatalogMemory.ts";
import type { Project } from "#domain/project/Project.ts";
import { createResourceLoader, type ResourceLoader } from "#render/resources/ResourceLoader.ts";
import { readSavedProject } from "#page/lib/savedProject.ts";
import { loadTextFonts } from "./loadTextFonts.ts";
import { inEditor } from "./mcpApp.ts";

/** A project that a tool can read, measure and draw. */
export interface ProjectTarget {
  readonly project: Project;
  readonly data: ProjectData;
  readonly loader: ResourceLoader;
  /** Of its String Catalog, where it isn't open: who saves it hands that on. */
  readonly memory?: CatalogMemory;
}

/**
 * Hands the project to the body as it stands: as the editor has it, behind the edits that wait for
 * files, or else as it is saved. The fonts of all its languages are loaded. A project that isn't open
 * has its own fonts in the page until the body has ended.
 */
export async function withProject<Result>(
  project: Project,
  body: (target: ProjectTarget) => Promise<Result> | Result,
): Promise<Result> {
  const open = inEditor(project.id);
  if (open) {
    const { store, loader } = open;
    // The user may close the project while the body still draws it.
    return await loader.keepActive(async () => {
      await store.getState().settled();
      const data = store.getState().document;
      await loadTextFonts(loader, data);
      return await body({ project: open.project, data, loader });
    });
  }

  const loader = createResourceLoader(project.id, () => host.listProjectResources(project.id));
  loader.deactivate();
  try {
    const [{ data, memory }] = await Promise.all([
      readSavedProject(project.id),
      loader.reloadFonts(),
    ]);
    loader.activate();
    await loadTextFonts(loader, data);
    return await body({ project, data, loader, memory });
  } finally {
    loader.deactivate();
  }
}
