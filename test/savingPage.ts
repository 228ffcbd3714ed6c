/*
 * Reads the stored translations once, then saves each document with a catalog made from the memory
 * of the save before. As the memory is renewed only after the host has answered, each save has to
 * be awaited before the next.
 */
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { CatalogMemory } from "#domain/localization/translations/CatalogMemory.ts";
import { saveProject } from "#host/library/saveProject.ts";
import { readTranslations } from "#host/library/translations/translationCatalogs.ts";
import { pageCatalog } from "#shared/pageCatalog.ts";
import type { SavedCatalog } from "#shared/services/projectServices.ts";

/** Saves documents of a project as its page does, whose words are as good as those in its catalog. */
export async function savingPage(
  root: string,
  projectId: string,
): Promise<(document: ProjectData) => Promise<SavedCatalog>> {
  const { memory: stored = "", catalog } = await readTranslations(root, projectId);
  let memory = CatalogMemory.decode(stored);
  // The version of the catalog just read replaces the remembered one.
  if (catalog) memory = { ...memory, version: catalog.version };
  return async (document) => {
    const page = pageCatalog(document, memory);
    const text = DocumentEncoder.projectJson(document);
    const answer = await saveProject(root, projectId, text, page.catalog);
    const { version } = answer;
    // An answer without a version leaves the memory as it was.
    if (version !== undefined) memory = { ...page.written, version };
    return answer;
  };
}
