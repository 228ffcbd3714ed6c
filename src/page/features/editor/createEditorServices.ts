import { CustomFontRegistry } from "#domain/fonts/CustomFontRegistry.ts";
import type { FontSelection } from "#domain/fonts/CustomFont.ts";
import { SvgContent } from "#domain/document/SvgContent.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import { projectResourceUrl } from "#shared/resourceUrls.ts";
import type { EditorDialogs, EditorServices } from "./EditorContext.ts";
import type { EditorStore } from "./store/EditorStore.ts";

export function createEditorServices(
  projectId: string,
  store: EditorStore,
  loader: ResourceLoader,
  dialogs: EditorDialogs,
): EditorServices {
  return {
    ...dialogs,
    store,
    fontRegistry: loader.fontRegistry,
    subscribeFontRegistry: loader.subscribeFontRegistry,
    importFonts: () => importFonts(projectId, loader),
    resourceUrl: (fileName) => projectResourceUrl(projectId, fileName),
    imageSize: loader.imageSize,
    svgSize: (markup) => {
      const decoded = loader.svg(markup);
      return decoded && SvgContent.naturalSize(markup, decoded);
    },
    revealResource: (fileName) => {
      host.revealProjectResource(projectId, fileName).catch((error: unknown) => {
        console.warn("A file of the project couldn't be shown", error);
      });
    },
  };
}

/** Meanwhile no clean-up takes fonts away: nothing names the new ones yet. */
async function importFonts(
  projectId: string,
  loader: ResourceLoader,
): Promise<FontSelection | undefined> {
  loader.beginFontImport();
  try {
    const fileNames = await host.importProjectFonts(projectId);
    loader.pinImportedFonts(fileNames);
    await loader.reloadFonts();
    const last = fileNames.at(-1);
    return last === undefined
      ? undefined
      : CustomFontRegistry.preferredSelection(loader.facesOf(last));
  } finally {
    loader.endFontImport();
  }
}
