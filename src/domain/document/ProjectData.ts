import type { JsonValue, Stored } from "../core/json.ts";
import { JsonObject } from "../core/JsonObject.ts";
import { ReferenceDate } from "../core/ReferenceDate.ts";
import { CodableColor } from "./fills/CodableColor.ts";
import { DEFAULT_LOCALE_STATE, LocaleState } from "./LocaleState.ts";
import { ScreenshotRow } from "./rows/ScreenshotRow.ts";

export interface ProjectData extends Stored {
  readonly rows: readonly ScreenshotRow[];
  /** Absent until an edit first changes languages or overrides. */
  readonly localeState?: LocaleState;
  /** Seconds since 2001-01-01 00:00 UTC. */
  readonly modifiedAt: number;
  readonly name?: string;
  readonly palette: readonly CodableColor[];
}

export const ProjectData = {
  make,
  decode,
  stamped,
  row: rowOf,
  resolvedLocaleState,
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
