import { FontResources } from "#domain/fonts/FontResources.ts";
import type { ProjectFonts } from "./ProjectFonts.ts";

/** The host is asked to delete fonts at most this often, unless forced. */
const CLEANUP_INTERVAL_MS = 30_000;

/**
 * Deletes the font files that a project no longer needs. A file goes only after one of its families
 * was in use while the project was open and nothing holds it any more. Files that were just
 * imported stay until first used, and nothing is deleted during an import.
 */
export interface FontCleanup {
  beginFontImport(): void;
  endFontImport(): void;
  /** Keeps freshly imported files until a document uses one of their families. */
  pinImportedFonts(fileNames: readonly string[]): void;
  /**
   * @param usedNames the font names that the document uses now
   * @param retainedNames every text and font name that any holder of the project's fonts has: the
   *   document, its undo history, the clipboard, an open edit
   */
  cleanupFonts(
    usedNames: Iterable<string>,
    retainedNames: Iterable<string>,
    force: boolean,
  ): Promise<void>;
}

export function createFontCleanup(projectId: string, fonts: ProjectFonts): FontCleanup {
  const everUsedFamilies = new Set<string>();
  const pinnedFiles = new Set<string>();
  let importCount = 0;
  let lastCleanup = 0;
  /** Whether the host still has to look for copies of template fonts that the project lacks use for. */
  let reclaimsShared = true;

  async function cleanupFonts(
    usedNames: Iterable<string>,
    retainedNames: Iterable<string>,
    force: boolean,
  ): Promise<void> {
    await fonts.loadFonts();
    const files = fonts.fontRecords();
    const used = FontResources.families(files, usedNames);
    for (const family of used) everUsedFamilies.add(family);
    for (const file of files) {
      if ([...file.families].some((family) => used.has(family))) pinnedFiles.delete(file.fileName);
    }
    if (importCount > 0) return;
    if (!force && Date.now() - lastCleanup < CLEANUP_INTERVAL_MS) return;
    // The host deletes shared fonts by the families retained here: a font that could not be read
    // has none, so it would look unused.
    const reclaimShared = reclaimsShared && fonts.knowsAllFonts();
    // The retained names are many, and only a file that the document has left can be one to delete.
    const left = FontResources.candidates(files, everUsedFamilies, used);
    if (left.length === 0 && !reclaimShared) return;

    const retained = FontResources.families(files, retainedNames);
    for (const file of files) {
      if (pinnedFiles.has(file.fileName)) file.families.forEach((family) => retained.add(family));
    }
    const candidates = FontResources.candidates(files, everUsedFamilies, retained);
    if (candidates.length === 0 && !reclaimShared) return;
    const deleted = await host.pruneProjectFonts(
      projectId,
      candidates,
      [...retained],
      reclaimShared,
    );
    if (reclaimShared) reclaimsShared = false;
    lastCleanup = Date.now();
    if (deleted.length === 0) return;
    for (const fileName of deleted) pinnedFiles.delete(fileName);
    fonts.forgetFonts(deleted);
  }

  return {
    beginFontImport() {
      importCount += 1;
    },
    endFontImport() {
      importCount -= 1;
    },
    pinImportedFonts(fileNames) {
      for (const fileName of fileNames) pinnedFiles.add(fileName);
    },
    cleanupFonts,
  };
}
