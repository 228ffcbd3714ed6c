import { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { cellOf } from "#domain/localization/translations/PageTranslations.ts";
import type { EditorData } from "./EditorData.ts";

/** The texts in which the user types, on the canvas and in a field, by `cellOf`. */
export function openTexts({ document, textEdit, typedText }: EditorData): ReadonlySet<string> {
  const row = ProjectData.row(document, textEdit?.rowId);
  const shape = row?.shapes.find(({ id }) => id === textEdit?.shapeId);
  const open = new Set<string>();
  if (typedText !== undefined) open.add(typedText);
  if (textEdit && shape) {
    open.add(cellOf(LocaleService.textTranslationKey(shape), textEdit.localeCode));
  }
  return open;
}
