import { TranslationBatch } from "#domain/localization/translations/TranslationBatch.ts";
import type { EditorStore } from "../store/EditorStore.ts";

/** Stores a typed translation for all shapes that share the string; blanks leave the base text. */
export function commitTranslation(
  store: EditorStore,
  shapeId: string,
  localeCode: string,
  text: string,
): void {
  const { resetTranslationText, updateTranslationText } = store.getState();
  if (TranslationBatch.isUntranslated(text)) resetTranslationText(shapeId, localeCode);
  else updateTranslationText(shapeId, localeCode, text);
}
