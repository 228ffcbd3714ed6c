/**
 * Edits of shapes as a language shows them. What the language can change of its own becomes its
 * override; the rest goes to the stored shapes, and so to every language.
 */
import { deepEqual } from "../core/deepEqual.ts";
import { LocaleState } from "../document/LocaleState.ts";
import type { ShapeLocaleOverride } from "../document/LocaleState.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { RichText, RUN_STYLE_PROPERTIES } from "../text/RichText.ts";
import { holdOverriddenGeometry } from "./overrides/holdOverriddenGeometry.ts";
import { TEXT_STYLE_FIELDS } from "./overrides/LocaleOverrideField.ts";
import type { StoredOverrideField } from "./overrides/LocaleOverrideField.ts";
import {
  applyOverride,
  makeOverride,
  movedOffset,
  restoreOverridableFields,
  withTextContent,
} from "./overrides/overrideEntry.ts";
import { writeAllOverrides, writeOverrides } from "./overrides/overrideWrites.ts";

interface EditedShapes {
  readonly shapes: readonly CanvasShapeModel[];
  readonly state: LocaleState;
}

/**
 * Shapes that share a text see each other's edit. A changed style of a whole text reaches its runs:
 * those that the edited language shows, and from the base on also those of its translations.
 */
export function editShapes(
  shapes: readonly CanvasShapeModel[],
  edit: (shown: CanvasShapeModel) => CanvasShapeModel,
  state: LocaleState,
  localeCode = state.activeLocaleCode,
): EditedShapes {
  const editShown = (shown: CanvasShapeModel) => RichText.syncChangedStyle(shown, edit(shown));
  if (LocaleState.isBaseLocale(state, localeCode)) {
    const edited = shapes.map(editShown);
    const held = holdOverriddenGeometry(state, shapes, edited);
    return { shapes: edited, state: followingBase(held, shapes, edited, localeCode) };
  }
  let stored = shapes;
  const written = writeOverrides(state, localeCode, (entries) => {
    stored = shapes.map((before) => {
      const own = entries.of(before);
      const shown = applyOverride(before, own);
      const edited = editShown(shown);
      const base = editedBase(before, edited);
      // A device becomes another one in all languages, and has a place and size in each already.
      if (CanvasShapeModel.isOtherDevice(shown, edited)) return inFormOf(edited, base, shown);
      const override = editedOverride({ base, shown, edited, own });
      entries.write(base, override, editedString({ base, shown, edited, own }, override));
      return base;
    });
  });
  const held = holdOverriddenGeometry(written, shapes, stored);
  return { shapes: stored, state: followingBase(held, shapes, stored, localeCode) };
}

/** The same for one shape that was edited already: `edited` is the resolved shape as edited. */
export function splitUpdate(
  base: CanvasShapeModel,
  edited: CanvasShapeModel,
  state: LocaleState,
  localeCode?: string,
): { readonly shape: CanvasShapeModel; readonly state: LocaleState } {
  const split = editShapes([base], () => edited, state, localeCode);
  return { shape: split.shapes[0] ?? base, state: split.state };
}

interface TranslatedEdit {
  /** The shape as the edit leaves it for all languages. */
  readonly base: CanvasShapeModel;
  /** The shape as the language showed it before the edit, and shows it now. */
  readonly shown: CanvasShapeModel;
  readonly edited: CanvasShapeModel;
  /** What the language had stored before. */
  readonly own: ShapeLocaleOverride;
}

/** A value that the edit left alone stays the language's own, also where it equals the base's. */
function editedOverride(edit: TranslatedEdit): ShapeLocaleOverride {
  const { base, shown, edited, own } = edit;
  const isFitKept = (["y", "height", "fontSize"] as const).every(
    (field) => edited[field] === shown[field],
  );
  const override: ShapeLocaleOverride = {
    ...makeOverride(base, edited, keptFields(edit)),
    offsetX: movedOffset(own.offsetX, edited.x - shown.x),
    offsetY: movedOffset(own.offsetY, edited.y - shown.y),
    offsetWidth: movedOffset(own.offsetWidth, edited.width - shown.width),
    offsetHeight: movedOffset(own.offsetHeight, edited.height - shown.height),
    autoFit: isFitKept ? own.autoFit : undefined,
  };
  if (isTextKept(edit)) return withTextContent(override, own);
  // New words that came without runs of their own still have those of the base's words.
  const hasRunsOfBase = own.richText === undefined && edited.richText === shown.richText;
  return hasRunsOfBase ? { ...override, richText: undefined } : override;
}

function isTextKept({ shown, edited }: TranslatedEdit): boolean {
  return edited.text === shown.text && edited.richText === shown.richText;
}

/**
 * What the edit changes for all texts that share the string: its words, and their format unless that
 * comes from a style which only this text has.
 */
function editedString(
  edit: TranslatedEdit,
  override: ShapeLocaleOverride,
): ShapeLocaleOverride | undefined {
  const { shown, edited } = edit;
  if (override.text === undefined || isTextKept(edit)) return undefined;
  const hasOwnStyle =
    RUN_STYLE_PROPERTIES.some((property) => override[property] !== undefined) ||
    RichText.changedStyleProperties(shown, edited).length > 0;
  if (!hasOwnStyle) return override;
  return edited.text === shown.text ? undefined : { text: override.text };
}

/**
 * Words and pictures are work of their own: a language that has some never falls back to the base's,
 * not even when an edit makes them alike.
 */
const OWN_FOR_GOOD = ["text", "overrideImageFileName"] as const;

function keptFields({ shown, edited, own }: TranslatedEdit): ReadonlySet<StoredOverrideField> {
  const unchanged = ([...TEXT_STYLE_FIELDS, "imageCrop"] as const).filter((field) =>
    deepEqual(edited[field], shown[field]),
  );
  return new Set([...OWN_FOR_GOOD, ...unchanged].filter((field) => own[field] !== undefined));
}

/**
 * The stored shape with what the edit changed for all languages. Its runs take a new colour only where
 * they had the old one of the whole text.
 */
function editedBase(base: CanvasShapeModel, edited: CanvasShapeModel): CanvasShapeModel {
  const stored = RichText.followChangedStyle(base, restoreOverridableFields(edited, base));
  return deepEqual(stored, base) ? base : stored;
}

/** The stored shape in the form that the edit gave the shown one, as much larger than that as it was. */
function inFormOf(
  edited: CanvasShapeModel,
  base: CanvasShapeModel,
  shown: CanvasShapeModel,
): CanvasShapeModel {
  const factor = Math.max(base.width, base.height) / Math.max(shown.width, shown.height, 1);
  const size = { width: edited.width * factor, height: edited.height * factor };
  return CanvasShapeModel.withSize(base, size);
}

/** Carries changed texts of the base on into what the other languages have made of them. */
function followingBase(
  state: LocaleState,
  before: readonly CanvasShapeModel[],
  after: readonly CanvasShapeModel[],
  editedLocale: string,
): LocaleState {
  const changes = before.flatMap((stored, index) => {
    const shape = after[index] ?? stored;
    return shape.type === "text" && isTextChanged(stored, shape) ? [{ stored, shape }] : [];
  });
  if (changes.length === 0) return state;

  const carry = LocaleState.isBaseLocale(state, editedLocale)
    ? RichText.syncChangedStyle
    : RichText.followChangedStyle;
  return writeAllOverrides(state, (entries, localeCode) => {
    if (localeCode === editedLocale) return;
    for (const { stored, shape } of changes) {
      const own = entries.of(stored);
      const richText = followingRuns(own, stored, shape, carry);
      if (richText !== own.richText) entries.write(shape, { ...own, richText });
    }
  });
}

function isTextChanged(before: CanvasShapeModel, after: CanvasShapeModel): boolean {
  return (
    before.text !== after.text ||
    before.richText !== after.richText ||
    RichText.changedStyleProperties(before, after).length > 0
  );
}

/** The runs that a language has of its own, once the base has changed. */
function followingRuns(
  own: ShapeLocaleOverride,
  before: CanvasShapeModel,
  after: CanvasShapeModel,
  carry: typeof RichText.syncChangedStyle,
): string | undefined {
  if (own.richText === undefined) return undefined;
  const styled = carry(applyOverride(before, own), applyOverride(after, own));
  if (own.text !== undefined || after.text === before.text) return styled.richText;
  return RichText.reworded({ ...styled, text: before.text }, after.text ?? "").richText;
}
