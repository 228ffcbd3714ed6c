import type { JsonValue } from "../core/json.ts";
import { JsonObject } from "../core/JsonObject.ts";
import { ReferenceDate } from "../core/ReferenceDate.ts";
import { CodableColor } from "./CodableColor.ts";
import { DEFAULT_LOCALE_STATE, LocaleState } from "./LocaleState.ts";
import type * as records from "./records.ts";
import { ScreenshotRow } from "./ScreenshotRow.ts";

export type ProjectData = records.ProjectData;

export const ProjectData = {
  make,
  decode,
  stamped,
  row: rowOf,
  resolvedLocaleState,
  referencedFontNames,
};

function make(rows: readonly ScreenshotRow[]): ProjectData {
  return { rows, modifiedAt: ReferenceDate.now(), palette: [] };
}

/** Reads "project.json" whole or fails; only the saved colours are read leniently. */
function decode(value: JsonValue): ProjectData {
  const object = new JsonObject(value, "ProjectData");
  return object.withUnknownKeys({
    rows: object.array("r", ScreenshotRow.decode),
    localeState: object.optObject("ls", LocaleState.decode),
    modifiedAt: object.optNumber("m") ?? ReferenceDate.DISTANT_PAST,
    name: object.optString("n"),
    palette: object.lossyArray("pal", CodableColor.decode),
  });
}

/** The document as it is saved, under the project's name of that moment. */
function stamped(document: ProjectData, name: string): ProjectData {
  return { ...document, name, modifiedAt: ReferenceDate.now() };
}

function rowOf(document: ProjectData, rowId: string | undefined): ScreenshotRow | undefined {
  return document.rows.find((row) => row.id === rowId);
}

function resolvedLocaleState(document: ProjectData): LocaleState {
  return document.localeState ?? DEFAULT_LOCALE_STATE;
}

/** The names in font fields of shapes and overrides; fonts of rich text are not among them. */
function referencedFontNames(document: ProjectData): Set<string> {
  const overrides = Object.values(resolvedLocaleState(document).overrides);
  const models = [
    ...document.rows.flatMap((row) => row.shapes),
    ...overrides.flatMap((entries) => Object.values(entries)),
  ];
  return new Set(models.flatMap(({ fontName }) => (fontName ? [fontName] : [])));
}
