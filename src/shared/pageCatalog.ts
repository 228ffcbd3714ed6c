import type { ProjectData } from "#domain/document/ProjectData.ts";
import { CatalogMemory } from "#domain/localization/translations/CatalogMemory.ts";
import { PageTranslations } from "#domain/localization/translations/PageTranslations.ts";
import type { PageCatalog } from "./services/projectServices.ts";

/** What a save of the document tells the host of the catalog, and the memory once that is written. */
export function pageCatalog(
  document: ProjectData,
  memory: CatalogMemory,
  open: ReadonlySet<string> = new Set(),
): { readonly catalog: PageCatalog; readonly written: CatalogMemory } {
  const written = CatalogMemory.written(memory, PageTranslations.of(document), open);
  const version = CatalogMemory.mergedVersion(memory, open);
  if (written === memory) return { catalog: { version }, written };
  const changes = { memory: CatalogMemory.encode(memory), open: [...open] };
  return { catalog: { version, changes }, written };
}
