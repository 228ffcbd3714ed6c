import { deepEqual } from "../core/deepEqual.ts";
import type { CanvasShapeModel } from "../document/CanvasShapeModel.ts";
import { LocaleState } from "../document/LocaleState.ts";
import type { LocaleDefinition, ShapeLocaleOverride } from "../document/LocaleState.ts";
import { ScreenshotRow } from "../document/ScreenshotRow.ts";
import { LocaleOverrideField } from "./LocaleOverrideField.ts";
import {
  applyOverride,
  hasTextContent,
  isEmptyOverride,
  makeOverride,
  nonZero,
  removingAutoFit,
  restoreOverridableFields,
  withTextContent,
} from "./overrideEntry.ts";
import {
  copyTextOverrides,
  keepingOverrideKeys,
  moveTextOverrides,
  setShapeOverride,
  setTextOverride,
  stripTextOverrides,
  writeAllOverrides,
  writeOverrides,
  writeSplitOverride,
} from "./overrideWrites.ts";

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
  rowIsLocaleNeutral,
  mergedOverride,
  overriddenFields,
  overriddenShapeIds,
  isEmptyOverride,
  hasTextContent,
  editShapes,
  splitUpdate,
  makeOverride,
  writeSplitOverride,
  setShapeOverride,
  setTextOverride,
  stripTextOverrides,
  copyTextOverrides,
  moveTextOverrides,
  keepingOverrideKeys,
  removingAutoFit,
  addLocale,
};

function textTranslationKey(shape: CanvasShapeModel): string {
  return shape.translationKey ?? shape.id;
}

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
}

/** By base shape and language: the last result, valid while the entries are the very same. */
const resolvedShapes = new WeakMap<CanvasShapeModel, Map<string, ResolvedShape>>();

/** The shape as a language shows it: the same record for as long as nothing about it changes. */
function resolveShape(
  shape: CanvasShapeModel,
  localeCode: string,
  state: LocaleState,
): CanvasShapeModel {
  if (LocaleState.isBaseLocale(state, localeCode)) return shape;
  const { style, text } = shapeOverrides(shape, localeCode, state);
  if (!style && !text) return shape;

  let byLanguage = resolvedShapes.get(shape);
  if (!byLanguage) resolvedShapes.set(shape, (byLanguage = new Map()));
  const known = byLanguage.get(localeCode);
  if (known && known.style === style && known.text === text) return known.shape;
  const resolved = resolvedBy(shape, style, text);
  byLanguage.set(localeCode, { style, text, shape: resolved });
  return resolved;
}

function resolvedBy(
  shape: CanvasShapeModel,
  style: ShapeLocaleOverride | undefined,
  text: ShapeLocaleOverride | undefined,
): CanvasShapeModel {
  if (!style && !text) return shape;
  return applyOverride(shape, style ?? NO_OVERRIDE, text ?? NO_OVERRIDE);
}

function resolveRow(row: ScreenshotRow, localeCode: string, state: LocaleState): ScreenshotRow {
  if (LocaleState.isBaseLocale(state, localeCode)) return row;
  return { ...row, shapes: row.shapes.map((shape) => resolveShape(shape, localeCode, state)) };
}

/** Whether one drawing of the row serves both the language and the base. */
function rowIsLocaleNeutral(row: ScreenshotRow, localeCode: string, state: LocaleState): boolean {
  if (LocaleState.isBaseLocale(state, localeCode)) return true;
  if (ScreenshotRow.hasBackgroundImageOverride(row, localeCode)) return false;
  return ScreenshotRow.activeShapes(row).every((shape) => {
    const { style, text } = shapeOverrides(shape, localeCode, state);
    return !style && !text;
  });
}

/** Both entries of the shape as one. */
function mergedOverride(
  shape: CanvasShapeModel,
  localeCode: string,
  state: LocaleState,
): ShapeLocaleOverride {
  if (LocaleState.isBaseLocale(state, localeCode)) return NO_OVERRIDE;
  const { style = NO_OVERRIDE, text } = shapeOverrides(shape, localeCode, state);
  return text && text !== style ? withTextContent(style, text) : style;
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
 * Edits shapes as a language shows them. What the language can change of its own becomes its
 * override; the rest goes to the stored shapes. Shapes that share a text see each other's edit.
 */
function editShapes(
  shapes: readonly CanvasShapeModel[],
  edit: (shown: CanvasShapeModel) => CanvasShapeModel,
  state: LocaleState,
  localeCode = state.activeLocaleCode,
): { readonly shapes: readonly CanvasShapeModel[]; readonly state: LocaleState } {
  if (LocaleState.isBaseLocale(state, localeCode)) {
    const edited = shapes.map(edit);
    return { shapes: edited, state: holdOverriddenGeometry(state, shapes, edited) };
  }
  let stored = shapes;
  const written = writeOverrides(state, localeCode, (entries) => {
    stored = shapes.map((base) => {
      const textKey = textTranslationKey(base);
      const edited = edit(resolvedBy(base, entries.entry(base.id), entries.entry(textKey)));
      entries.split(base.id, textKey, makeOverride(base, edited), true);
      const restored = restoreOverridableFields(edited, base);
      return deepEqual(restored, base) ? base : restored;
    });
  });
  return { shapes: stored, state: written };
}

/** The same for one shape that was edited already: `edited` is the resolved shape as edited. */
function splitUpdate(
  base: CanvasShapeModel,
  edited: CanvasShapeModel,
  state: LocaleState,
  localeCode?: string,
): { readonly shape: CanvasShapeModel; readonly state: LocaleState } {
  const split = editShapes([base], () => edited, state, localeCode);
  return { shape: split.shapes[0] ?? base, state: split.state };
}

/**
 * Keeps shapes of the base language where they are in every language that had moved or resized them
 * itself. The lists hold the same shapes before and after an edit.
 */
function holdOverriddenGeometry(
  state: LocaleState,
  before: readonly CanvasShapeModel[],
  after: readonly CanvasShapeModel[],
): LocaleState {
  const changes = before.flatMap((shape, index) => geometryChange(shape, after[index]) ?? []);
  if (changes.length === 0) return state;

  return writeAllOverrides(state, (entries, localeCode) => {
    if (LocaleState.isBaseLocale(state, localeCode)) return;
    for (const { id, dx, dy, dWidth, dHeight } of changes) {
      const entry = entries.entry(id);
      if (!entry) continue;
      entries.replace(id, {
        ...entry,
        offsetX: heldOffset(entry.offsetX, dx),
        offsetY: heldOffset(entry.offsetY, dy, entry.autoFit?.offsetY),
        offsetWidth: heldOffset(entry.offsetWidth, dWidth),
        offsetHeight: heldOffset(entry.offsetHeight, dHeight, entry.autoFit?.addedHeight),
      });
    }
  });
}

function geometryChange(before: CanvasShapeModel, after = before) {
  const dx = after.x - before.x;
  const dy = after.y - before.y;
  const dWidth = after.width - before.width;
  const dHeight = after.height - before.height;
  const isUnchanged = dx === 0 && dy === 0 && dWidth === 0 && dHeight === 0;
  return isUnchanged ? undefined : { id: before.id, dx, dy, dWidth, dHeight };
}

/** What only a text fit had added is no place of its own: it follows the base. */
function heldOffset(offset: number | undefined, change: number, fitted = 0): number | undefined {
  return offset === undefined || offset === fitted ? offset : nonZero(offset - change);
}

/** The very same state when it has a language with that code. */
function addLocale(state: LocaleState, locale: LocaleDefinition): LocaleState {
  return state.locales.some(({ code }) => code === locale.code)
    ? state
    : { ...state, locales: [...state.locales, locale] };
}
