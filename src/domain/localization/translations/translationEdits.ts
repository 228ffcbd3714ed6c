/** Writes, fits and resets translations of a document. */
import { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { MeasureText } from "#domain/text/MeasureText.ts";
import { LocaleOverrideField } from "../overrides/LocaleOverrideField.ts";
import { LocaleService } from "../LocaleService.ts";
import { writeAllOverrides } from "../overrides/overrideWrites.ts";
import { TextAutoFit } from "./TextAutoFit.ts";
import type { TextAutoFitResult } from "./TextAutoFit.ts";

/** Writes a translation for every shape that shares the string; an empty text clears it. */
export function setTranslation(
  data: ProjectData,
  shapeId: string,
  localeCode: string,
  text: string,
  richText?: string,
): ProjectData {
  const before = ProjectData.resolvedLocaleState(data);
  const key = translatableKey(data, before, shapeId, localeCode);
  if (key === undefined) return data;
  let state = LocaleService.setTextOverride(before, localeCode, key, text);
  if (richText && text) {
    const override = { ...LocaleState.override(state, localeCode, key), richText };
    state = LocaleService.setShapeOverride(state, localeCode, key, override);
  }
  return { ...data, localeState: takeBackAutoFit(data, state, key, localeCode) };
}

/** Shows the base text again. */
export function resetTranslation(
  data: ProjectData,
  shapeId: string,
  localeCode: string,
): ProjectData {
  const before = ProjectData.resolvedLocaleState(data);
  const key = translatableKey(data, before, shapeId, localeCode);
  if (key === undefined) return data;
  const override = LocaleState.override(before, localeCode, key);
  if (!override || !LocaleOverrideField.isSet("text", override)) return data;
  const state = LocaleService.setTextOverride(before, localeCode, key, undefined);
  return { ...data, localeState: takeBackAutoFit(data, state, key, localeCode) };
}

/** Fits a translation into its boxes, right after it was written. */
export function fitTranslation(
  data: ProjectData,
  shapeId: string,
  localeCode: string,
  measureText: MeasureText,
): { readonly data: ProjectData; readonly results: ReadonlyMap<string, TextAutoFitResult> } {
  const before = ProjectData.resolvedLocaleState(data);
  const key = translatableKey(data, before, shapeId, localeCode);
  if (key === undefined) return { data, results: new Map() };
  const { state, results } = TextAutoFit.fitTranslation(
    data.rows,
    before,
    key,
    localeCode,
    measureText,
  );
  return { data: { ...data, localeState: state }, results };
}

/** Fits anew what was fitted into the shape's box, after another size or style of the base text. */
export function refitTranslations(
  data: ProjectData,
  shapeId: string,
  measureText: MeasureText,
): ProjectData {
  return ProjectData.resolvedLocaleState(data).locales.reduce((edited, { code }) => {
    const before = ProjectData.resolvedLocaleState(edited);
    const key = translatableKey(edited, before, shapeId, code);
    if (key === undefined || !LocaleState.override(before, code, shapeId)?.autoFit) return edited;
    const unfitted = { ...edited, localeState: takeBackAutoFit(edited, before, key, code) };
    return fitTranslation(unfitted, shapeId, code, measureText).data;
  }, data);
}

/** Every language keeps its words, and shows them in the shape's own style. */
export function clearTranslationFormatting(
  data: ProjectData,
  shape: CanvasShapeModel,
): ProjectData {
  const before = ProjectData.resolvedLocaleState(data);
  const state = writeAllOverrides(before, (entries) => {
    const own = entries.of(shape);
    if (own.richText) entries.write(shape, { ...own, richText: undefined }, { text: own.text });
  });
  return state === before ? data : { ...data, localeState: state };
}

/** The key of the shape's text where the language can translate it. */
function translatableKey(
  data: ProjectData,
  state: LocaleState,
  shapeId: string,
  localeCode: string,
): string | undefined {
  const isTranslation =
    !LocaleState.isBaseLocale(state, localeCode) &&
    state.locales.some((locale) => locale.code === localeCode);
  if (!isTranslation) return undefined;
  const shape = data.rows.flatMap((row) => row.shapes).find(({ id }) => id === shapeId);
  return shape && LocaleService.textTranslationKey(shape);
}

/** A fit goes with the text that it was made for. */
function takeBackAutoFit(
  data: ProjectData,
  state: LocaleState,
  key: string,
  localeCode: string,
): LocaleState {
  return data.rows
    .flatMap((row) => row.shapes)
    .filter((shape) => LocaleService.textTranslationKey(shape) === key)
    .reduce((fitless, { id }) => {
      const override = LocaleState.override(fitless, localeCode, id);
      if (!override?.autoFit) return fitless;
      const unfitted = LocaleService.removingAutoFit(override);
      return LocaleService.setShapeOverride(fitless, localeCode, id, unfitted);
    }, state);
}
