import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";

/** The rows and screenshots that a showcase export covers. */
export interface ShowcaseExportSelection {
  readonly candidateRows: readonly ScreenshotRow[];
  /** The selected rows in the candidates' order, each without its excluded screenshots. */
  readonly selectedRowsOrdered: readonly ScreenshotRow[];
}

export type ShowcaseSelectionSummary =
  | { readonly kind: "empty" }
  | { readonly kind: "all"; readonly count: number }
  | { readonly kind: "partial"; readonly count: number; readonly candidateCount: number };

export const ShowcaseExportSelection = { make, sampleRow, summary };

/** A row without any screenshot left counts as not selected. */
function make(
  candidateRows: readonly ScreenshotRow[],
  selectedRowIds: ReadonlySet<string>,
  excludedTemplateIds: ReadonlySet<string>,
): ShowcaseExportSelection {
  const selectedRowsOrdered = candidateRows
    .filter((row) => selectedRowIds.has(row.id))
    .map((row) => ScreenshotRow.filtering(row, excludedTemplateIds))
    .filter((row) => row !== undefined);
  return { candidateRows, selectedRowsOrdered };
}

/** The row that a preview shows. */
function sampleRow(selection: ShowcaseExportSelection): ScreenshotRow | undefined {
  return selection.selectedRowsOrdered[0] ?? selection.candidateRows[0];
}

function summary(selection: ShowcaseExportSelection): ShowcaseSelectionSummary {
  const count = selection.selectedRowsOrdered.length;
  const candidateCount = selection.candidateRows.length;
  if (count === 0) return { kind: "empty" };
  return count === candidateCount
    ? { kind: "all", count }
    : { kind: "partial", count, candidateCount };
}
