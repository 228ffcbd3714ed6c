import { Wording, wording } from "../core/Wording.ts";
import type { LocaleState } from "../document/LocaleState.ts";
import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { LocaleService } from "../localization/LocaleService.ts";
import { StoreUploadChecks } from "./StoreUploadChecks.ts";
import type { UploadIssue } from "./UploadIssue.ts";

/** Finds texts that don't fit their boxes in some language, mostly translations longer than the base text. */
export const TextOverflowCheck = {
  cell,
  overflowingLocaleCodes,
  uploadIssues,
  overflowingTranslations,
};

/** Whether a text shape, already resolved for a language, loses lines or parts a word. */
type Overflows = (shape: CanvasShapeModel) => boolean;

/** A text of the translation table, in one language. */
function cell(key: string, code: string): string {
  return `${key}/${code}`;
}

function overflowingLocaleCodes(
  shape: CanvasShapeModel,
  localeState: LocaleState,
  overflows: Overflows,
): readonly string[] {
  if (shape.type !== "text") return [];
  const codes = localeState.locales.map(({ code }) => code);
  return codes.filter((code) => {
    const resolved = LocaleService.drawnShape(shape, code, localeState);
    return Boolean(resolved.text) && overflows(resolved);
  });
}

/** One warning for each row that has such texts. */
function uploadIssues(
  rows: readonly ScreenshotRow[],
  localeState: LocaleState,
  overflows: Overflows,
): UploadIssue[] {
  return rows.flatMap(({ label, shapes }) => {
    const unfit = shapes
      .map((shape) => ({
        found: overflowingLocaleCodes(shape, localeState, overflows),
        shrinks: shape.shrinkToFit,
      }))
      .filter(({ found }) => found.length > 0);
    if (unfit.length === 0) return [];
    const found = new Set(unfit.flatMap((shape) => shape.found));
    const codes = localeState.locales.map(({ code }) => code).filter((code) => found.has(code));
    return {
      severity: "warning",
      scope: StoreUploadChecks.row(label),
      message: wording(
        "Text doesn't fit its box in %@.",
        Wording.list(codes.map((code) => code.toUpperCase())),
      ),
      hint: unfit.every(({ shrinks }) => shrinks)
        ? wording("Enlarge the text box or shorten the translation.")
        : wording("Enlarge the text box, shorten the translation, or turn on Shrink to Fit."),
    };
  });
}

/** The cells of the translation table that don't fit somewhere. */
function overflowingTranslations(
  rows: readonly ScreenshotRow[],
  localeState: LocaleState,
  overflows: Overflows,
): ReadonlySet<string> {
  const cells = rows
    .flatMap(({ shapes }) => shapes)
    .flatMap((shape) => {
      const key = LocaleService.textTranslationKey(shape);
      return overflowingLocaleCodes(shape, localeState, overflows).map((code) => cell(key, code));
    });
  return new Set(cells);
}
