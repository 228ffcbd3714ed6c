import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";

/**
 * Registers the font files that the project is being given. Meanwhile no clean-up takes fonts away:
 * nothing names the new ones yet.
 */
export async function takeFonts(
  loader: ResourceLoader,
  files: () => Promise<readonly string[]>,
): Promise<readonly string[]> {
  loader.beginFontImport();
  try {
    const fileNames = await files();
    loader.pinImportedFonts(fileNames);
    await loader.reloadFonts();
    return fileNames;
  } finally {
    loader.endFontImport();
  }
}
