import { listText, objectText, textOnce } from "../core/jsonText.ts";
import { StringMap } from "../core/StringMap.ts";
import { BackgroundImageConfig } from "./fills/BackgroundImageConfig.ts";
import { GradientConfig } from "./fills/GradientConfig.ts";
import { LocaleOverrides, STATE } from "./LocaleState.ts";
import type { LocaleState } from "./LocaleState.ts";
import { PROJECT } from "./ProjectData.ts";
import type { ProjectData } from "./ProjectData.ts";
import { ScreenshotRow } from "./rows/ScreenshotRow.ts";
import { encodeShape } from "./shapes/encodeShape.ts";

const rowJson = textOnce((row: ScreenshotRow) => JSON.stringify(ScreenshotRow.encode(row)));
const languageJson = textOnce((overrides: LocaleOverrides) =>
  JSON.stringify(LocaleOverrides.encode(overrides)),
);

/**
 * Writes the records of a document in their stored form, as the `decode` of each record's
 * namespace reads it. Equal documents give equal texts.
 */
export const DocumentEncoder = {
  projectJson,
  rowJson,
  shape: encodeShape,
  localeStateJson,
  gradientConfig: GradientConfig.encode,
  backgroundImageConfig: BackgroundImageConfig.encode,
};

/** The text of "project.json". A save writes only the rows and languages that have changed. */
function projectJson(document: ProjectData): string {
  const { rows, localeState, ...others } = document;
  const languages = localeState && { ls: localeStateJson(localeState) };
  return objectText({ ...languages, r: listText(rows.map(rowJson)) }, PROJECT.encode(others));
}

function localeStateJson(state: LocaleState): string {
  const { overrides, ...others } = state;
  const languages = Object.entries(overrides).map(
    ([code, entries]) => [code, languageJson(entries)] as const,
  );
  return objectText({ o: objectText(StringMap.from(languages)) }, STATE.encode(others));
}
