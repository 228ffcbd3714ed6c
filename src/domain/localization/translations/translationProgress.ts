/** What a document has to translate, and how far a language has come. */
import { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleService } from "../LocaleService.ts";

/** Counted in text shapes: two that share one string count twice. */
export interface TranslationProgress {
  readonly translated: number;
  readonly total: number;
}

/** One distinct string of a document. */
export interface TranslationMatrixEntry {
  readonly key: string;
  /** The first text shape that shows the string, and its row. */
  readonly shape: CanvasShapeModel;
  readonly rowId: string;
  /** The labels of all rows that show it. */
  readonly rowLabel: string;
}

export function progress(data: ProjectData, code: string): TranslationProgress {
  const state = ProjectData.resolvedLocaleState(data);
  const texts = data.rows.flatMap((row) => row.shapes).filter(({ type }) => type === "text");
  const isTranslated = (shape: CanvasShapeModel): boolean => {
    const key = LocaleService.textTranslationKey(shape);
    return LocaleService.hasTextContent(LocaleState.override(state, code, key));
  };
  const total = texts.length;
  const translated = LocaleState.isBaseLocale(state, code)
    ? total
    : texts.filter(isTranslated).length;
  return { translated, total };
}

/** In the order in which one reads the screenshots. */
export function translationMatrix(data: ProjectData): readonly TranslationMatrixEntry[] {
  const strings = new Map<
    string,
    { readonly shape: CanvasShapeModel; readonly rowId: string; readonly labels: Set<string> }
  >();
  for (const row of data.rows) {
    const texts = row.shapes.filter(({ type }) => type === "text");
    for (const shape of ScreenshotRow.fromFirstToLast(row, texts)) {
      const key = LocaleService.textTranslationKey(shape);
      const known = strings.get(key);
      if (known) known.labels.add(row.label);
      else strings.set(key, { shape, rowId: row.id, labels: new Set([row.label]) });
    }
  }
  return [...strings].map(([key, { shape, rowId, labels }]) => ({
    key,
    shape,
    rowId,
    rowLabel: [...labels].join(", "),
  }));
}
