/** Projects as they are saved, with what other programs wrote into their String Catalogs since. */
import { ProjectData } from "#domain/document/ProjectData.ts";
import { CatalogMemory } from "#domain/localization/translations/CatalogMemory.ts";
import { mergeCatalog } from "#domain/localization/translations/mergeCatalog.ts";

export interface SavedProject {
  readonly data: ProjectData;
  /** Whoever saves the project hands it to `pageCatalog`. */
  readonly memory: CatalogMemory;
}

export async function readSavedProject(projectId: string): Promise<SavedProject> {
  const [projectJson, { memory: stored = "", catalog }] = await Promise.all([
    host.readProject(projectId),
    host.readTranslations(projectId),
  ]);
  const saved = ProjectData.read(projectJson);
  const memory = CatalogMemory.decode(stored);
  if (!catalog) return { data: saved, memory };
  const merged = mergeCatalog(saved, catalog, memory);
  return { data: merged.edit(saved), memory: merged.memory };
}
