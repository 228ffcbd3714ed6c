import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import type { ResourceRequests } from "#render/resources/ResourceRequests.ts";
import { loadEveryLanguage } from "#render/templates/loadEveryLanguage.ts";

/** A document is loaded for once; an edit makes another one. */
const loads = new WeakMap<ProjectData, Promise<ResourceRequests>>();

/** Loads the fonts that the texts of a document need in all its languages, and tells which. */
export function loadTextFonts(
  loader: ResourceLoader,
  data: ProjectData,
): Promise<ResourceRequests> {
  let load = loads.get(data);
  if (!load) {
    load = loadEveryLanguage(data, loader);
    loads.set(data, load);
  }
  return load;
}
