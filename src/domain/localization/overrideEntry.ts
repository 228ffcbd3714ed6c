/** One language's entry for one shape: made from two looks of it, and laid over the base shape. */
import { deepEqual } from "../core/deepEqual.ts";
import type { ShapeLocaleOverride } from "../document/LocaleState.ts";
import { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { ImageCrop } from "../document/shapes/ImageCrop.ts";
import { RichText } from "../text/RichText.ts";
import { LocaleOverrideField, TEXT_STYLE_FIELDS, withoutFields } from "./LocaleOverrideField.ts";
import type { StoredOverrideField } from "./LocaleOverrideField.ts";

const TEXT_FIELDS = ["text", ...TEXT_STYLE_FIELDS] as const;

/** An entry can't unset a value of the base, so it stores the one that draws like none. */
const LOOK_WHEN_UNSET = {
  text: "",
  fontName: "",
  fontSize: CanvasShapeModel.DEFAULT_FONT_SIZE,
  fontWeight: 700,
  textAlign: "center",
  italic: false,
  uppercase: false,
  letterSpacing: 0,
  lineSpacing: 0,
  lineHeightMultiple: 1,
} as const satisfies Required<Pick<CanvasShapeModel, (typeof TEXT_FIELDS)[number]>>;

/** Whether the entry changes nothing: an auto-fit record and unknown keys don't count. */
export function isEmptyOverride({ clearsRichText, ...override }: ShapeLocaleOverride): boolean {
  return clearsRichText !== true && !LocaleOverrideField.anySet(override);
}

/** Whether the entry holds a translation with something to read. */
export function hasTextContent(override: ShapeLocaleOverride | undefined): boolean {
  return Boolean(override?.text?.trim() || override?.richText);
}

/** Whether the translation has formatting of its own, which only the canvas can edit. */
export function hasFormattedText(override: ShapeLocaleOverride | undefined): boolean {
  return override?.richText !== undefined;
}

/** Shapes that share one string share its translations under a key of its own. */
export function textTranslationKey(shape: CanvasShapeModel): string {
  return shape.translationKey ?? shape.id;
}

const NO_OVERRIDE: ShapeLocaleOverride = {};

/** The base shape as a language shows it, from the entries under its id and under its text key. */
export function applyOverride(
  base: CanvasShapeModel,
  style = NO_OVERRIDE,
  text = NO_OVERRIDE,
): CanvasShapeModel {
  if (style === NO_OVERRIDE && text === NO_OVERRIDE) return base;
  const shape: CanvasShapeModel = {
    ...base,
    ...definedFields(style, TEXT_STYLE_FIELDS),
    x: base.x + (style.offsetX ?? 0),
    y: base.y + (style.offsetY ?? 0),
    width: base.width + (style.offsetWidth ?? 0),
    height: base.height + (style.offsetHeight ?? 0),
    imageCrop: style.imageCrop ? ImageCrop.stored(style.imageCrop) : base.imageCrop,
    text: text.text ?? base.text,
    richText: resolvedRichText(base, style, text),
  };
  return style.overrideImageFileName === undefined
    ? shape
    : CanvasShapeModel.withDisplayImageFileName(shape, style.overrideImageFileName);
}

/** The base's runs hold the base's words: a plain translation drops them. */
function resolvedRichText(
  base: CanvasShapeModel,
  style: ShapeLocaleOverride,
  text: ShapeLocaleOverride,
): string | undefined {
  if (text.clearsRichText) return undefined;
  return text.richText ?? (text.text === undefined ? runsOfBase(base, style) : undefined);
}

/**
 * The base's runs as a language with a text style of its own shows them. Shapes that share a string
 * share its runs too, whatever the style of each.
 */
function runsOfBase(base: CanvasShapeModel, style: ShapeLocaleOverride): string | undefined {
  if (base.richText === undefined || base.translationKey !== undefined) return base.richText;
  const styled = { ...base, ...definedFields(style, TEXT_STYLE_FIELDS) };
  return RichText.followChangedStyle(base, styled).richText;
}

const NO_FIELDS: ReadonlySet<StoredOverrideField> = new Set();

/**
 * What a look of the shape changes of the base; none where they agree on all that a language can.
 * Fields named as the language's `own` are stored also where both agree, so that they stay as they
 * are when the base changes. Where both have one place or size, a language follows the base.
 */
export function makeOverride(
  base: CanvasShapeModel,
  look: CanvasShapeModel,
  own = NO_FIELDS,
): ShapeLocaleOverride | undefined {
  const override: ShapeLocaleOverride = {
    offsetX: nonZero(look.x - base.x),
    offsetY: nonZero(look.y - base.y),
    offsetWidth: nonZero(look.width - base.width),
    offsetHeight: nonZero(look.height - base.height),
    ...(look.type === "text" && changedText(base, look, own)),
    ...(CanvasShapeModel.holdsImage(look) && changedPicture(base, look, own)),
  };
  return isEmptyOverride(override) ? undefined : withoutUnsetFields(override);
}

/** Far below a pixel, and far above what is left over when a shape is dragged away and back. */
const LEAST_OFFSET = 1e-6;

export function nonZero(offset: number): number | undefined {
  return Math.abs(offset) < LEAST_OFFSET ? undefined : offset;
}

/** Adding to what is stored leaves an offset that doesn't change as it is, to the last digit. */
export function movedOffset(offset: number | undefined, change: number): number | undefined {
  return change === 0 ? offset : nonZero((offset ?? 0) + change);
}

function changedText(
  base: CanvasShapeModel,
  look: CanvasShapeModel,
  own: ReadonlySet<StoredOverrideField>,
): ShapeLocaleOverride {
  const fields: Record<string, unknown> = {};
  for (const field of TEXT_FIELDS) {
    const value = look[field] ?? LOOK_WHEN_UNSET[field];
    const isChanged = look[field] !== base[field] && value !== base[field];
    if (isChanged || own.has(field)) fields[field] = value;
  }
  const changed: ShapeLocaleOverride = fields;
  // A text of its own drops the base's runs, also where it has the same words.
  const hasOwnWords = changed.text !== undefined && changed.text === base.text;
  const hasOwnRuns =
    hasOwnWords || own.has("richText") || look.richText !== runsOfBase(base, changed);
  return {
    ...changed,
    richText: hasOwnRuns ? look.richText : undefined,
    clearsRichText: (look.richText === undefined && base.richText !== undefined) || undefined,
  };
}

function changedPicture(
  base: CanvasShapeModel,
  look: CanvasShapeModel,
  own: ReadonlySet<StoredOverrideField>,
): ShapeLocaleOverride {
  const picture = CanvasShapeModel.displayImageFileName(look);
  const hasOwnPicture =
    own.has("overrideImageFileName") || picture !== CanvasShapeModel.displayImageFileName(base);
  const ownsCrop = picture !== undefined && own.has("imageCrop");
  const hasOwnCrop =
    look.type === "image" && (ownsCrop || !deepEqual(look.imageCrop, base.imageCrop));
  return {
    overrideImageFileName: hasOwnPicture ? picture : undefined,
    imageCrop: hasOwnCrop ? (look.imageCrop ?? ImageCrop.identity) : undefined,
  };
}

/** An edited look with the base's values wherever a language has its own. */
export function restoreOverridableFields(
  look: CanvasShapeModel,
  base: CanvasShapeModel,
): CanvasShapeModel {
  const { x, y, width, height } = base;
  const restored = { ...look, x, y, width, height };
  switch (look.type) {
    case "text": {
      const style = Object.fromEntries(TEXT_STYLE_FIELDS.map((field) => [field, base[field]]));
      return { ...restored, ...style, text: base.text, richText: base.richText };
    }
    case "image":
      return { ...restored, imageFileName: base.imageFileName, imageCrop: base.imageCrop };
    case "device":
      return { ...restored, screenshotFileName: base.screenshotFileName };
    default:
      return restored;
  }
}

/** The entry without what a fit of its text had added; what the user set on top of it stays. */
export function removingAutoFit(override: ShapeLocaleOverride): ShapeLocaleOverride {
  const { autoFit } = override;
  if (!autoFit) return override;
  const { offsetY, offsetHeight, fontSize } = override;
  const isFittedSize = autoFit.fontSize !== undefined && fontSize === autoFit.fontSize;
  return withoutUnsetFields({
    ...override,
    autoFit: undefined,
    offsetY: offsetY === undefined ? undefined : nonZero(offsetY - autoFit.offsetY),
    offsetHeight:
      offsetHeight === undefined ? undefined : nonZero(offsetHeight - autoFit.addedHeight),
    fontSize: isFittedSize ? undefined : fontSize,
  });
}

/** The entry with all three of its text fields replaced by another's. */
export function withTextContent(
  override: ShapeLocaleOverride,
  { text, richText, clearsRichText }: ShapeLocaleOverride,
): ShapeLocaleOverride {
  return withoutUnsetFields({ ...override, text, richText, clearsRichText });
}

export function withoutUnsetFields(override: ShapeLocaleOverride): ShapeLocaleOverride {
  const fields = Object.keys(override) as StoredOverrideField[];
  return withoutFields(
    override,
    fields.filter((field) => override[field] === undefined),
  );
}

function definedFields<K extends keyof ShapeLocaleOverride>(
  override: ShapeLocaleOverride,
  fields: readonly K[],
): Pick<ShapeLocaleOverride, K> {
  const defined = {} as { -readonly [Field in K]: ShapeLocaleOverride[Field] };
  for (const field of fields) {
    const value = override[field];
    if (value !== undefined) defined[field] = value;
  }
  return defined;
}
