import { ResourceReferences } from "./ResourceReferences.ts";

/** The pictures among a project's resource files. */
export const ImageResources = { isReclaimable, referenced };

/** A plain PNG file name: what the application writes itself, and so may delete. */
const RECLAIMABLE = /^(?!\.)[^/\\:\0]+\.png$/i;

function isReclaimable(fileName: string): boolean {
  return RECLAIMABLE.test(fileName);
}

/** The pictures that a value names anywhere, under whatever key. */
function referenced(value: unknown): Set<string> {
  return new Set([...ResourceReferences.strings(value)].filter(isReclaimable));
}
