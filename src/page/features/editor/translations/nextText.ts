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
 * The next text that the table can edit, line by line: after one of the base language another of that, after a
 * translation another translation, if there is any. Formatted ones are edited on the canvas.
 */
export function nextText(
  lines: readonly TranslationMatrixEntry[],
  localeState: LocaleState,
  from: TextCell,
  step: 1 | -1,
): PlacedCell | undefined {
  const codes = localeState.locales.map(({ code }) => code);
  const start = lines.findIndex(({ key }) => key === from.key) * codes.length;
  let ofOtherKind: PlacedCell | undefined;
  for (let place = start + codes.indexOf(from.code) + step; ; place += step) {
    const line = Math.floor(place / codes.length);
    const column = (place % codes.length) - 1;
    const key = lines[line]?.key;
    const code = codes[column + 1];
    if (key === undefined || code === undefined) return ofOtherKind;
    const override = LocaleState.override(localeState, code, key);
    if (column >= 0 && LocaleService.hasFormattedText(override)) continue;
    const cell = { key, code, line, column };
    if ((code === codes[0]) === (from.code === codes[0])) return cell;
    ofOtherKind ??= cell;
  }
}
