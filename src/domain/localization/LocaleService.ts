import { LocaleState } from "../document/LocaleState.ts";
import type {
  LocaleDefinition,
  ShapeLocaleOverride,
  LocaleOverrides,
} from "../document/LocaleState.ts";
import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { ExportFileNaming } from "../export/ExportFileNaming.ts";
import { commonLanguage, inLanguage, textLanguage } from "../text/textLanguage.ts";
import { editShapes, splitUpdate } from "./editShapes.ts";
import { LocaleOverrideField } from "./overrides/LocaleOverrideField.ts";
import {
  applyOverride,
  hasFormattedText,
  hasTextContent,
  isEmptyOverride,
  makeOverride,
  removingAutoFit,
} from "./overrides/overrideEntry.ts";
import { mergedEntry, textTranslationKey } from "./overrides/sharedStrings.ts";
import {
  copyTextOverrides,
  keepingOverrideKeys,
  moveTextOverrides,
  setShapeOverride,
  setTextOverride,
  stripTextOverrides,
} from "./overrides/overrideWrites.ts";

const NO_IDS: readonly string[] = [];
const NO_OVERRIDE: ShapeLocaleOverride = {};

/**
 * The one place that shows shapes in a language and splits an edit made there. The rows hold the
 * base language's shapes. Another language's entry for a shape stands under the shape's id, but its
 * text under the text key, which shapes that share one string have in common.
 */
export const LocaleService = {
  textTranslationKey,
  resolveShape,
  resolveRow,
  drawnShape,
  rowIsLocaleNeutral,
  mergedOverride,
  overriddenFields,
  overriddenShapeIds,
  isEmptyOverride,
  hasTextContent,
  hasFormattedText,
  editShapes,
  splitUpdate,
  makeOverride,
  setShapeOverride,
  setTextOverride,
  stripTextOverrides,
  copyTextOverrides,
  moveTextOverrides,
  keepingOverrideKeys,
  removingAutoFit,
  addLocale,
};

interface ShapeEntries {
  readonly style: ShapeLocaleOverride | undefined;
  readonly text: ShapeLocaleOverride | undefined;
}

function shapeOverrides(
  shape: CanvasShapeModel,
  localeCode: string,
  state: LocaleState,
): ShapeEntries {
  const entries = state.overrides[localeCode];
  return { style: entries?.[shape.id], text: entries?.[textTranslationKey(shape)] };
}

interface ResolvedShape extends ShapeEntries {
  readonly shape: CanvasShapeModel;
  /** The language's entries when it was last asked for: while they stay, it needs no look at them. */
  readonly all: LocaleOverrides | undefined;
}

/** The last results by language and base shape, valid while the shape's entries are the same. */
const resolvedShapes = new Map<string, WeakMap<CanvasShapeModel, ResolvedShape>>();

/** The shape as a language shows it: the same record for as long as nothing about it changes. */
function resolveShape(
  shape: CanvasShapeModel,
  localeCode: string,
  state: LocaleState,
): CanvasShapeModel {
  return LocaleState.isBaseLocale(state, localeCode) ? shape : resolving(localeCode, state)(shape);
}

/** The row as a language shows it, its shapes as they are drawn. */
function resolveRow(row: ScreenshotRow, localeCode: string, state: LocaleState): ScreenshotRow {
  if (LocaleState.isBaseLocale(state, localeCode) && !textLanguage(localeCode)) return row;
  return { ...row, shapes: row.shapes.map(drawing(localeCode, state)) };
}

/** The shape for what draws or measures it: a text knows the language of its words. */
function drawnShape(
  shape: CanvasShapeModel,
  localeCode: string,
  state: LocaleState,
): CanvasShapeModel {
  return drawing(localeCode, state)(shape);
}

function drawing(
  localeCode: string,
  state: LocaleState,
): (shape: CanvasShapeModel) => CanvasShapeModel {
  const baseCode = LocaleState.baseLocaleCode(state);
  const [baseLanguage, language] = [baseCode, localeCode].map(textLanguage);
  const resolve =
    localeCode === baseCode ? (shape: CanvasShapeModel) => shape : resolving(localeCode, state);
  if (!baseLanguage && !language) return resolve;
  const common = commonLanguage(baseLanguage, language);
  return (shape) => {
    const shown = resolve(shape);
    return inLanguage(shown, shown.text === shape.text ? common : language);
  };
}

function resolving(
  localeCode: string,
  state: LocaleState,
): (shape: CanvasShapeModel) => CanvasShapeModel {
  const all = state.overrides[localeCode];
  const resolved = resolvedShapes.get(localeCode) ?? new WeakMap<CanvasShapeModel, ResolvedShape>();
  resolvedShapes.set(localeCode, resolved);
  return (shape) => {
    const known = resolved.get(shape);
    if (known && known.all === all) return known.shape;
    const { style, text } = shapeOverrides(shape, localeCode, state);
    if (!style && !text) return shape;
    const isSame = known && known.style === style && known.text === text;
    const shown = isSame ? known.shape : applyOverride(shape, mergedEntry(shape, style, text));
    resolved.set(shape, { style, text, shape: shown, all });
    return shown;
  };
}

/** Whether one drawing of the row serves both the language and the base. */
function rowIsLocaleNeutral(row: ScreenshotRow, localeCode: string, state: LocaleState): boolean {
  if (LocaleState.isBaseLocale(state, localeCode)) return true;
  if (ScreenshotRow.hasBackgroundImageOverride(row, localeCode)) return false;
  const inBase = drawing(LocaleState.baseLocaleCode(state), state);
  const inOther = drawing(localeCode, state);
  return ScreenshotRow.activeShapes(row).every((shape) => inOther(shape) === inBase(shape));
}

/** Both entries of the shape as one. */
function mergedOverride(
  shape: CanvasShapeModel,
  localeCode: string,
  state: LocaleState,
): ShapeLocaleOverride {
  if (LocaleState.isBaseLocale(state, localeCode)) return NO_OVERRIDE;
  const { style, text } = shapeOverrides(shape, localeCode, state);
  return mergedEntry(shape, style, text);
}

/** What the language changes of the shape. */
function overriddenFields(
  shape: CanvasShapeModel,
  localeCode: string,
  state: LocaleState,
): ReadonlySet<LocaleOverrideField> {
  return LocaleOverrideField.fieldsOf(mergedOverride(shape, localeCode, state));
}

function hasOverriddenField(
  shape: CanvasShapeModel,
  localeCode: string,
  state: LocaleState,
): boolean {
  return LocaleOverrideField.anySet(mergedOverride(shape, localeCode, state));
}

/** The drawn shapes that the language changes. */
function overriddenShapeIds(
  row: ScreenshotRow,
  localeCode: string,
  state: LocaleState,
): readonly string[] {
  if (LocaleState.isBaseLocale(state, localeCode)) return NO_IDS;
  return ScreenshotRow.activeShapes(row)
    .filter((shape) => hasOverriddenField(shape, localeCode, state))
    .map((shape) => shape.id);
}

/**
 * The very same state when it has a language with that code, or when no file can be named after it: ".."
 * has no letter to tell it by, and a text of hundreds of letters is no code.
 */
function addLocale(state: LocaleState, locale: LocaleDefinition): LocaleState {
  const { code } = locale;
  const isKnown = state.locales.some((known) => known.code === code);
  const isCode = /\p{L}/u.test(code) && ExportFileNaming.fitsLanguage(code);
  return isKnown || !isCode ? state : { ...state, locales: [...state.locales, locale] };
}
