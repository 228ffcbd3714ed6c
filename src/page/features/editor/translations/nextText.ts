import type { KeyboardEvent } from "react";
import { LocaleState } from "#domain/document/LocaleState.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import type { TranslationMatrixEntry } from "#domain/localization/translations/translationProgress.ts";

/** A text of the project in one language. */
export interface TextCell {
  readonly key: string;
  readonly code: string;
}

interface PlacedCell extends TextCell {
  readonly line: number;
  /** -1 is the base language. */
  readonly column: number;
}

/** How far Tab goes from the field in which it is pressed; undefined for every other key. */
export function tabStep(event: KeyboardEvent): 1 | -1 | undefined {
  const { key, altKey, ctrlKey, metaKey, shiftKey, nativeEvent } = event;
  if (key !== "Tab" || altKey || ctrlKey || metaKey || nativeEvent.isComposing) return undefined;
  return event.target instanceof HTMLTextAreaElement ? (shiftKey ? -1 : 1) : undefined;
}

/**
 * The next text that the table can edit, line by line: of the base language from a text of that, else a
 * translation. Formatted ones are edited on the canvas.
 */
export function nextText(
  lines: readonly TranslationMatrixEntry[],
  localeState: LocaleState,
  from: TextCell,
  step: 1 | -1,
): PlacedCell | undefined {
  const codes = localeState.locales.map(({ code }) => code);
  const visited = from.code === codes[0] ? codes.slice(0, 1) : codes.slice(1);
  const start = lines.findIndex(({ key }) => key === from.key) * visited.length;
  for (let place = start + visited.indexOf(from.code) + step; ; place += step) {
    const line = Math.floor(place / visited.length);
    const key = lines[line]?.key;
    const code = visited[place % visited.length];
    if (key === undefined || code === undefined) return undefined;
    const column = codes.indexOf(code) - 1;
    const override = LocaleState.override(localeState, code, key);
    if (column < 0 || !LocaleService.hasFormattedText(override)) return { key, code, line, column };
  }
}
