import { failureText } from "#domain/core/failureText.ts";
import { SvgContent } from "#domain/document/shapes/SvgContent.ts";
import type { FontSelection } from "#domain/fonts/CustomFont.ts";
import { CustomFontRegistry } from "#domain/fonts/CustomFontRegistry.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import type { Dialogs } from "#page/ui/useDialogs.tsx";
import type { EditorServices } from "./EditorContext.ts";
import type { OpenProject } from "./openProject.ts";
import type { EditorStore } from "./store/EditorStore.ts";
import { takeFonts } from "./takeFonts.ts";

export function createEditorServices(
  projectId: string,
  store: EditorStore,
  loader: ResourceLoader,
  dialogs: Dialogs<OpenProject>,
): EditorServices {
  return {
    ...dialogs,
    store,
    fontRegistry: loader.fontRegistry,
    subscribeFontRegistry: loader.subscribeFontRegistry,
    importFonts: () => importFonts(projectId, store, loader),
    resourceUrl: loader.addressOf,
    imageSize: loader.imageSize,
    svgSize: (markup) => {
      const decoded = loader.svg(markup);
      return decoded && SvgContent.naturalSize(markup, decoded);
    },
    revealResource: (fileName) => {
      host.revealProjectResource(projectId, fileName).catch((error: unknown) => {
        console.error(`The project's file "${fileName}" couldn't be shown`, error);
        store.getState().reportEditError(`Couldn't show the file: ${failureText(error)}`);
      });
    },
  };
}

async function importFonts(
  projectId: string,
  store: EditorStore,
  loader: ResourceLoader,
): Promise<FontSelection | undefined> {
  const { reportEditError } = store.getState();
  try {
    const pick = () => host.importProjectFonts(projectId);
    const { fileNames, refused } = await takeFonts(projectId, loader, pick);
    if (refused.length > 0) {
      reportEditError(t("These font files can't be used: %@", refused.join(", ")));
    }
    const last = fileNames.at(-1);
    return last === undefined
      ? undefined
      : CustomFontRegistry.preferredSelection(loader.facesOf(last));
  } catch (error) {
    console.error("The fonts weren't imported", error);
    reportEditError(failureText(error));
    return undefined;
  }
}
