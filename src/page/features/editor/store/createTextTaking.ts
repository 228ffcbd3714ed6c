import { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { TextOverflowCheck } from "#domain/store/TextOverflowCheck.ts";
import type { WaitingText } from "./EditorData.ts";
import type { Editing } from "./editing.ts";

/** Runs the edit of a text typed into a panel, and keeps the text for its field until it has run. */
export type TakeText = (
  shapeId: string,
  /** None for the base language. */
  localeCode: string | undefined,
  text: string,
  edit: () => void,
) => void;

/** An edit may wait behind file work, while its field is left and opened again. */
export function createTextTaking({ get, set, ordered }: Editing): TakeText {
  function setWaiting(cell: string, typed: WaitingText | undefined): void {
    const waitingTexts = new Map(get().waitingTexts);
    if (typed) waitingTexts.set(cell, typed);
    else waitingTexts.delete(cell);
    set({ waitingTexts });
  }

  return (shapeId, localeCode, text, edit) => {
    const cell = cellOf(get().document, shapeId, localeCode);
    const typed = { text };
    let hasRun = false;
    ordered(() => {
      hasRun = true;
      try {
        edit();
      } finally {
        // What was typed since still waits.
        if (get().waitingTexts.get(cell) === typed) setWaiting(cell, undefined);
      }
    });
    if (!hasRun) setWaiting(cell, typed);
  };
}

function cellOf(document: ProjectData, shapeId: string, localeCode: string | undefined): string {
  const shape = document.rows.flatMap(({ shapes }) => shapes).find(({ id }) => id === shapeId);
  const key = shape ? LocaleService.textTranslationKey(shape) : shapeId;
  const base = LocaleState.baseLocaleCode(ProjectData.resolvedLocaleState(document));
  return TextOverflowCheck.cell(key, localeCode ?? base);
}
