/**
 * Texts that share one string: a language keeps the words under the string's key, and what it changes
 * of each text's look under the shape's id.
 */
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import { LocaleOverrideField } from "./LocaleOverrideField.ts";
import { applyOverride, shownRuns, withTextContent } from "./overrideEntry.ts";

/** Shapes that share one string share its translations under a key of its own. */
export function textTranslationKey(shape: CanvasShapeModel): string {
  return shape.translationKey ?? shape.id;
}

const NO_OVERRIDE: ShapeLocaleOverride = {};

/**
 * The entries under the shape's id and under its text key as one: all that a language changes of the
 * shape. Words of a shared string bring a format along; one that the shape has of its own goes first,
 * for as long as it is of these words.
 */
export function mergedEntry(
  shape: CanvasShapeModel,
  style = NO_OVERRIDE,
  string = NO_OVERRIDE,
): ShapeLocaleOverride {
  if (textTranslationKey(shape) === shape.id) return style;
  if (string === NO_OVERRIDE && !LocaleOverrideField.isSet("text", style)) return style;
  const format = hasOwnFormat(shape, style, string) ? style : string;
  return withTextContent(style, { ...format, text: string.text });
}

/** In older documents, an entry with words can be the string of another text. */
function hasOwnFormat(
  shape: CanvasShapeModel,
  style: ShapeLocaleOverride,
  string: ShapeLocaleOverride,
): boolean {
  if (style.text !== undefined) return false;
  if (style.clearsRichText) return true;
  const words = string.text ?? shape.text ?? "";
  return style.richText !== undefined && RichText.plainText(style.richText) === words;
}

/** What to store under the id of a shape that shares a string, so that it looks as the entry says. */
export function entryBesideString(
  shape: CanvasShapeModel,
  entry: ShapeLocaleOverride,
  string = NO_OVERRIDE,
): ShapeLocaleOverride {
  const style = withTextContent(entry, NO_OVERRIDE);
  const richText = shownRuns(shape, entry);
  if (richText === shownRuns(shape, withTextContent(style, string))) return style;
  if (richText === undefined) return withTextContent(style, { clearsRichText: true });
  const own = withTextContent(style, { richText });
  if (hasOwnFormat(shape, own, string)) return own;
  // Runs of other words only lend their style to the text.
  const drawn = RichText.editableRuns(applyOverride(shape, entry));
  return withTextContent(style, { richText: RichText.encode(drawn) });
}
