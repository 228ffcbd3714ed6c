import { failureText } from "../core/failureText.ts";
import type { JsonValue } from "../core/json.ts";
import {
  listOf,
  nested,
  number,
  optional,
  required,
  string,
  withDefault,
  withFallback,
} from "../core/JsonFields.ts";
import type { JsonCodec, JsonKind, RecordOf } from "../core/JsonFields.ts";
import { storedRecord } from "../core/storedRecord.ts";
import { WordedError } from "../core/WordedError.ts";
import { wording } from "../core/Wording.ts";
import { ReferenceDate } from "../core/ReferenceDate.ts";
import { CodableColor } from "./fills/CodableColor.ts";
import { DEFAULT_LOCALE_STATE, LocaleState } from "./LocaleState.ts";
import { ScreenshotRow } from "./rows/ScreenshotRow.ts";

/** A colour that can't be read is dropped; everything else is read whole or fails. */
const colors: JsonKind<readonly CodableColor[]> = {
  ...listOf(CodableColor),
  optional: (object, key) => object.lossyArray(key, CodableColor.decode),
};

export const PROJECT = storedRecord("ProjectData", {
  rows: required("r", listOf(ScreenshotRow)),
  /** Absent until an edit first changes languages or overrides. */
  localeState: optional("ls", nested(LocaleState)),
  /** Seconds since 2001-01-01 00:00 UTC. */
  modifiedAt: withFallback("m", number, ReferenceDate.DISTANT_PAST),
  name: optional("n", string),
  palette: withDefault("pal", colors, [], (palette) => palette.length === 0),
});

export interface ProjectData extends RecordOf<typeof PROJECT.fields> {}

const { decode }: JsonCodec<ProjectData> = PROJECT;

export const ProjectData = {
  make,
  decode,
  read,
  stamped,
  row: rowOf,
  resolvedLocaleState,
};

function make(rows: readonly ScreenshotRow[]): ProjectData {
  return PROJECT.make({ rows, modifiedAt: ReferenceDate.now() });
}

/** The document that a project's file holds. Other programs, and disks, may have damaged it. */
function read(fileText: string): ProjectData {
  try {
    return decode(JSON.parse(fileText) as JsonValue);
  } catch (error) {
    throw new WordedError(wording("The project's file is damaged: %@", failureText(error)));
  }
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
