import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";

interface TakenFonts {
  /** The names of the files that can be drawn with. */
  readonly fileNames: readonly string[];
  /** The names of those that can't. They are gone again. */
  readonly refused: readonly string[];
}

/**
 * Registers the font files that the project is being given. Meanwhile no clean-up takes fonts away:
 * nothing names the new ones yet.
 */
export async function takeFonts(
  projectId: string,
  loader: ResourceLoader,
  files: () => Promise<readonly string[]>,
): Promise<TakenFonts> {
  loader.beginFontImport();
  try {
    await loader.loadFonts();
    const known = new Set(loader.fontFiles());
    const fileNames = await files();
    loader.pinImportedFonts(fileNames);
    await loader.reloadFonts();
    const isUsable = (fileName: string): boolean => loader.facesOf(fileName).length > 0;
    const useless = loader.fontFiles().filter((name) => !known.has(name) && !isUsable(name));
    if (useless.length > 0) {
      await host.discardProjectFonts(projectId, useless);
      loader.forgetFonts(useless);
    }
    return {
      fileNames: fileNames.filter(isUsable),
      refused: fileNames.filter((name) => !isUsable(name)),
    };
  } finally {
    loader.endFontImport();
  }
}
