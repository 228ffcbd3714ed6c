/** What agents are told of an edit that has landed. The fonts of the document must be loaded. */
import { roundedHalfAway } from "#domain/core/numbers.ts";
import { textOrder } from "#domain/core/textOrder.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import {
  TextAutoFit,
  type TextAutoFitResult,
} from "#domain/localization/translations/TextAutoFit.ts";
import type { MCPEditResult } from "#domain/mcp/edits/MCPEdit.ts";
import { MCPSnapshot } from "#domain/mcp/MCPSnapshot.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import { lacksLetters } from "#render/text/lacksLetters.ts";
import { projectSnapshot, snapshotContext } from "./projectSnapshot.ts";
import type { ProjectTarget } from "./withProject.ts";

type Translation = Extract<MCPEditResult, { kind: "translation" }>;
type Answer = Readonly<Record<string, unknown>>;

/** The answer to a call that is one edit: what it edited, as it is now. */
export function editAnswer(result: MCPEditResult, target: ProjectTarget): Answer | Promise<Answer> {
  // data must already hold the edit, since the snapshots look up the edited row or shape in it by
  // id.
  const { data } = target;
  switch (result.kind) {
    case "row":
      return rowSnapshot(data, result.id);
    case "shape":
      return shapeSnapshot(data, result.id);
    case "replacedImage":
      return { locale: result.locale, shape: shapeSnapshot(data, result.id) };
    case "translation": {
      const { shapeId, fits } = result;
      // ownFit is spread after the snapshot, so its auto_fit replaces a field of that name, even
      // with undefined.
      return {
        ...shapeSnapshot(data, shapeId),
        ...ownFit(result),
        also_fitted: others(shapeId, fits),
      };
    }
    case "locales":
      return { locales: localesSnapshot(data) };
    // The one branch that can return a promise, which is why a caller has to await the answer.
    case "project":
      return projectSnapshot(target, undefined, false);
    case "deletedRow":
      return { deleted_row_id: result.id, remaining_rows: data.rows.length };
    case "deletedShape": {
      // The shape can no longer lead to its row, so the result carries the row's id. If the row is
      // gone too, the count is 0.
      const row = ProjectData.row(data, result.rowId);
      return { deleted_shape_id: result.id, remaining_shapes: row?.shapes.length ?? 0 };
    }
    // With a count of 0 the locale is undefined, while the failures and the row are still told.
    case "imported":
      return {
        imported: result.count,
        locale: result.count > 0 ? result.locale : undefined,
        failures: result.failures,
        row: rowSnapshot(data, result.rowId),
      };
  }
}

/** The answer for one operation among many: what it is called now, and how it went. */
export function editRecord(result: MCPEditResult, data: ProjectData): Answer {
  // Looks into data for translations and locales alone and takes the rest from the result. A shape
  // that a later operation deleted therefore causes no error here, unlike in editAnswer.
  switch (result.kind) {
    case "row":
      return { row_id: result.id };
    case "shape":
      return { shape_id: result.id };
    case "replacedImage":
      return { shape_id: result.id, locale: result.locale };
    case "translation":
      // missing_letters is true or undefined, so the field drops out of the JSON when there is
      // nothing to warn of.
      return {
        shape_id: result.shapeId,
        ...ownFit(result),
        missing_letters: lacksTranslatedLetters(result, data) || undefined,
      };
    case "locales":
      return { locales: localesSnapshot(data) };
    case "project":
      return { applied: true };
    case "deletedRow":
      return { deleted_row_id: result.id };
    case "deletedShape":
      return { deleted_shape_id: result.id };
    case "imported": {
      const { rowId, count, locale, failures } = result;
      return { row_id: rowId, imported: count, locale, failures };
    }
  }
}

function rowSnapshot(data: ProjectData, id: string): Answer {
  // findIndex gives -1 for an unknown id, and data.rows[-1] is undefined, so the check below
  // covers that case.
  const index = data.rows.findIndex((row) => row.id === id);
  const row = data.rows[index];
  if (!row) throw MCPToolError.failed("Row was removed by the edit");
  return MCPSnapshot.row(row, index, ProjectData.resolvedLocaleState(data), snapshotContext());
}

/**
 * An id doesn't tell which row holds the shape, so the rows are searched in turn. The snapshot
 * needs the row as well.
 */
function shapeSnapshot(data: ProjectData, id: string): Answer {
  for (const row of data.rows) {
    const shape = row.shapes.find((candidate) => candidate.id === id);
    if (!shape) continue;
    return MCPSnapshot.shape(shape, row, ProjectData.resolvedLocaleState(data), snapshotContext());
  }
  throw MCPToolError.failed("Shape was removed by the edit");
}

/**
 * Judges the shape as it is resolved for the translation's locale, not its base text. A shape that
 * is gone counts as lacking nothing.
 */
function lacksTranslatedLetters({ shapeId, locale }: Translation, data: ProjectData): boolean {
  const shape = data.rows.flatMap(({ shapes }) => shapes).find(({ id }) => id === shapeId);
  const state = ProjectData.resolvedLocaleState(data);
  return shape !== undefined && lacksLetters(LocaleService.resolveShape(shape, locale, state));
}

function localesSnapshot(data: ProjectData) {
  return MCPSnapshot.locales(ProjectData.resolvedLocaleState(data));
}

/**
 * auto_fit is undefined when no fit was recorded for the shape.
 */
function ownFit({ shapeId, fits }: Translation): Answer {
  const fit = fits.get(shapeId);
  return { auto_fit: fit && autoFitSnapshot(fit) };
}

/** The other boxes that show the translation, where the fit did something or was not enough. */
function others(shapeId: string, fits: ReadonlyMap<string, TextAutoFitResult>) {
  // Leaves out the edited shape, which ownFit tells of. A box whose action is none stays in if its
  // text still overflows. Sorting by id makes the order independent of how the map was filled.
  const told = [...fits]
    .filter(
      ([id, fit]) => id !== shapeId && (fit.stillOverflows || TextAutoFit.action(fit) !== "none"),
    )
    .toSorted(([a], [b]) => textOrder(a, b))
    .map(([id, fit]) => ({ shape_id: id, ...autoFitSnapshot(fit) }));
  // An empty list becomes undefined, so the field vanishes from the JSON.
  return told.length > 0 ? told : undefined;
}

/**
 * The scale is rounded to two decimals: 0.8333 becomes 83.33, then 83, then 0.83.
 */
function autoFitSnapshot(fit: TextAutoFitResult) {
  return {
    applied: TextAutoFit.action(fit),
    font_scale: roundedHalfAway(fit.fontScale * 100) / 100,
    added_height: fit.contribution.addedHeight,
    still_overflows: fit.stillOverflows,
  };
}
