import type { ProjectData } from "#domain/document/ProjectData.ts";
import { fontFamilyList } from "#render/fonts/fontFamilyList.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import { loadEveryLanguage } from "#render/templates/loadEveryLanguage.ts";

/** A document is loaded for once; an edit makes another one. */
const loads = new WeakMap<ProjectData, Promise<void>>();

/** Loads the fonts that the texts of a document need in all its languages, and these families. */
export async function loadTextFonts(
  loader: ResourceLoader,
  data: ProjectData,
  families: readonly string[],
): Promise<void> {
  let load = loads.get(data);
  if (!load) {
    load = loadEveryLanguage(data, loader);
    loads.set(data, load);
  }
  await Promise.all([load, ...families.map(loadFamily)]);
}

/** A family that can't be loaded is drawn in the next one of its list. */
async function loadFamily(name: string): Promise<void> {
  await document.fonts.load(`16px ${fontFamilyList(name)}`).catch(() => {});
}
