/**
 * Edits of shapes as a language shows them. What the language can change of its own becomes its
 * override; the rest goes to the stored shapes, and so to every language.
 */
import { deepEqual } from "../core/deepEqual.ts";
import { LocaleState } from "../document/LocaleState.ts";
import type { ShapeLocaleOverride } from "../document/LocaleState.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { RichText } from "../text/RichText.ts";
import { holdOverriddenGeometry } from "./holdOverriddenGeometry.ts";
import { LocaleOverrideField, TEXT_STYLE_FIELDS } from "./LocaleOverrideField.ts";
import type { StoredOverrideField } from "./LocaleOverrideField.ts";
import {
  applyOverride,
  makeOverride,
  movedOffset,
  restoreOverridableFields,
  textTranslationKey,
  withTextContent,
} from "./overrideEntry.ts";
import { writeAllOverrides, writeOverrides } from "./overrideWrites.ts";

interface EditedShapes {
  readonly shapes: readonly CanvasShapeModel[];
  readonly state: LocaleState;
}

/** Shapes that share a text see each other's edit. A changed style of a whole text reaches its runs. */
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
    return { shapes: edited, state: restyleTranslations(held, shapes, edited, localeCode) };
  }
  let stored = shapes;
  const written = writeOverrides(state, localeCode, (entries) => {
    stored = shapes.map((base) => {
      const textKey = textTranslationKey(base);
      const [style = {}, text = {}] = [entries.entry(base.id), entries.entry(textKey)];
      const shown = applyOverride(base, style, text);
      const own = withTextContent(style, text);
      const translatedEdit = { base, shown, edited: editShown(shown), own };
      const changed = editedBase(translatedEdit);
      entries.split(base.id, textKey, editedOverride(translatedEdit, changed), true);
      return changed;
    });
  });
  return { shapes: stored, state: restyleTranslations(written, shapes, stored, localeCode) };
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
  readonly base: CanvasShapeModel;
  /** The base as the language showed it before the edit, and after it. */
  readonly shown: CanvasShapeModel;
  readonly edited: CanvasShapeModel;
  /** What the language had stored before. */
  readonly own: ShapeLocaleOverride;
}

/** A value that the edit left alone stays the language's own, also where it equals the base's. */
function editedOverride(edit: TranslatedEdit, base: CanvasShapeModel): ShapeLocaleOverride {
  const { shown, edited, own } = edit;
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
  const isTextKept = edited.text === shown.text && edited.richText === shown.richText;
  return isTextKept ? withTextContent(override, own) : override;
}

/**
 * Words and pictures are work of their own: a language that has some never falls back to the base's,
 * not even when an edit makes them alike.
 */
const OWN_FOR_GOOD = ["text", "richText", "overrideImageFileName"] as const;

function keptFields({ shown, edited, own }: TranslatedEdit): ReadonlySet<StoredOverrideField> {
  const unchanged = ([...TEXT_STYLE_FIELDS, "imageCrop"] as const).filter((field) =>
    deepEqual(edited[field], shown[field]),
  );
  return new Set([...OWN_FOR_GOOD, ...unchanged].filter((field) => own[field] !== undefined));
}

/** Whether the language shows the formatted words of the base, which its edit left as they are. */
function showsWordsOfBase({ shown, edited, own }: TranslatedEdit): boolean {
  const hasOwnText = LocaleOverrideField.isSet("text", own);
  return !hasOwnText && edited.text === shown.text && edited.richText !== undefined;
}

/**
 * The stored shape with what the edit changed for all languages. Formatting stays with its words: it
 * changes for every language that shows them, and no copy of them passes for a translation. Only a
 * language with a text style of its own keeps its formatting to itself.
 */
function editedBase(edit: TranslatedEdit): CanvasShapeModel {
  const { base, edited } = edit;
  const restored = RichText.syncChangedStyle(base, restoreOverridableFields(edited, base));
  const sharesRuns = showsWordsOfBase(edit) && !hasOwnRunStyle(edit);
  const stored = sharesRuns ? { ...restored, richText: edited.richText } : restored;
  return deepEqual(stored, base) ? base : stored;
}

/** Of what a language can set by itself; never in a shared string, whose shapes share their runs. */
function hasOwnRunStyle({ base, edited }: TranslatedEdit): boolean {
  if (base.translationKey !== undefined) return false;
  const properties = RichText.changedStyleProperties(base, edited);
  return properties.some((property) => property !== "color");
}

/** A changed style of a whole text reaches the runs of each translation that shows the change. */
function restyleTranslations(
  state: LocaleState,
  before: readonly CanvasShapeModel[],
  after: readonly CanvasShapeModel[],
  editedLocale: string,
): LocaleState {
  const changes = before.flatMap((stored, index) => {
    const shape = after[index] ?? stored;
    const properties = RichText.changedStyleProperties(stored, shape);
    return shape.type === "text" && properties.length > 0 ? [{ shape, properties }] : [];
  });
  if (changes.length === 0) return state;

  return writeAllOverrides(state, (entries, localeCode) => {
    if (localeCode === editedLocale) return;
    for (const { shape, properties } of changes) {
      const key = textTranslationKey(shape);
      const text = entries.entry(key);
      if (!text?.richText) continue;
      const style = entries.entry(shape.id);
      const shown = properties.filter(
        (property) => property === "color" || style?.[property] === undefined,
      );
      const restyled = RichText.syncShapeStyle(applyOverride(shape, style, text), ...shown);
      entries.replace(key, { ...text, richText: restyled.richText });
    }
  });
}
