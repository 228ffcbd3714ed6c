import type { ProjectData } from "#domain/document/ProjectData.ts";
import { ResourceReferences } from "#domain/document/ResourceReferences.ts";
import type { RenderResources } from "../RenderResources.ts";

const knownNames = new WeakMap<ProjectData, ReadonlySet<string>>();

/** The fonts of all the screenshots of a document. */
export function documentFonts(data: ProjectData): ReadonlySet<string> {
  const names = knownNames.get(data) ?? ResourceReferences.fontNames(data);
  knownNames.set(data, names);
  return names;
}

/**
 * The same resources for drawing many screenshots of a document. Workers then get the fonts of them
 * all at once: they would register a row's or a language's own anew whenever these change.
 */
export function forDocument<Resources extends RenderResources>(
  resources: Resources,
  data: ProjectData,
): Resources {
  const { files } = resources;
  if (!files) return resources;
  let fontFiles: ReturnType<typeof files.fontFiles> | undefined;
  return {
    ...resources,
    files: { ...files, fontFiles: () => (fontFiles ??= files.fontFiles(documentFonts(data))) },
  };
}
