/** The shapes of a row as the canvas shows them, in the viewed language unless told. */
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";

export interface ShownRow {
  readonly row: ScreenshotRow;
  /** The shapes without the hidden types, the backmost first. */
  readonly shapes: readonly CanvasShapeModel[];
}

export function shownRow(
  document: ProjectData,
  rowId: string | undefined,
  localeCode?: string,
): ShownRow | undefined {
  const stored = ProjectData.row(document, rowId);
  if (!stored) return undefined;
  const state = ProjectData.resolvedLocaleState(document);
  const row = LocaleService.resolveRow(stored, localeCode ?? state.activeLocaleCode, state);
  return { row, shapes: ScreenshotRow.activeShapes(row) };
}

/** The viewed language's code; undefined for the base, whose changes go into the shapes themselves. */
export function viewedLocaleCode(document: ProjectData): string | undefined {
  const { locales, activeLocaleCode } = ProjectData.resolvedLocaleState(document);
  return locales[0]?.code === activeLocaleCode ? undefined : activeLocaleCode;
}
