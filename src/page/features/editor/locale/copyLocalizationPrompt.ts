import { LocalizationPrompt } from "#domain/localization/translations/LocalizationPrompt.ts";
import type { EditorStore } from "../store/EditorStore.ts";

/**
 * Puts the instructions for an outside translator on the clipboard. They name the project's String
 * Catalog, which must hold the latest texts: when saving fails, nothing is copied.
 */
export async function copyLocalizationPrompt(store: EditorStore, projectId: string): Promise<void> {
  if (!(await store.getState().flush())) return;
  try {
    const catalogPath = await host.translationCatalogPath(projectId);
    await host.copyText(LocalizationPrompt.text(catalogPath));
  } catch (error) {
    console.error("The localization prompt couldn't be copied", error);
  }
}
