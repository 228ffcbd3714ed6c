/** One language's entry for one shape: made from two looks of it, and laid over the base shape. */
import { deepEqual } from "#domain/core/deepEqual.ts";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ImageCrop } from "#domain/document/shapes/ImageCrop.ts";
import { RichText } from "#domain/text/RichText.ts";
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

/** Stands for none, so that the `lineSpacing` counts. Versions that don't know it draw single lines. */
const NO_LINE_HEIGHT = 1.000001;
const NO_PICTURE = "";

/** Whether the entry changes nothing: an auto-fit record and unknown keys don't count. */
export function isEmptyOverride({ clearsRichText, ...override }: ShapeLocaleOverride): boolean {
  return clearsRichText !== true && !LocaleOverrideField.anySet(override);
}

/** Whether the entry holds words to read. Runs alone are a format that the language gives the base's. */
export function hasTextContent(override: ShapeLocaleOverride | undefined): boolean {
  return Boolean(override?.text?.trim());
}

/** Whether the translation has formatting of its own, which only the canvas can edit. */
export function hasFormattedText(override: ShapeLocaleOverride | undefined): boolean {
  return hasTextContent(override) && override?.richText !== undefined;
}

/** The base shape as a language shows it. */
export function applyOverride(
  base: CanvasShapeModel,
  override: ShapeLocaleOverride,
): CanvasShapeModel {
  if (Object.keys(override).length === 0) return base;
  const { lineHeightMultiple, overrideImageFileName } = override;
  const shape: CanvasShapeModel = {
    ...base,
    ...definedFields(override, TEXT_STYLE_FIELDS),
    x: base.x + (override.offsetX ?? 0),
    y: base.y + (override.offsetY ?? 0),
    width: base.width + (override.offsetWidth ?? 0),
    height: base.height + (override.offsetHeight ?? 0),
    imageCrop: override.imageCrop ? ImageCrop.stored(override.imageCrop) : base.imageCrop,
    text: override.text ?? base.text,
    richText: shownRuns(base, override),
    ...(lineHeightMultiple === NO_LINE_HEIGHT && { lineHeightMultiple: undefined }),
  };
  return overrideImageFileName === undefined
    ? shape
    : CanvasShapeModel.withDisplayImageFileName(shape, overrideImageFileName || undefined);
}

/** The base's runs hold the base's words: a plain translation drops them. */
export function shownRuns(
  base: CanvasShapeModel,
  override: ShapeLocaleOverride,
): string | undefined {
  if (override.clearsRichText) return undefined;
  return (
    override.richText ?? (override.text === undefined ? runsInStyle(base, override) : undefined)
  );
}

/** The base's runs in the text style that a language has of its own. */
export function runsInStyle(
  base: CanvasShapeModel,
  style: ShapeLocaleOverride,
): string | undefined {
  if (base.richText === undefined) return undefined;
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
    const value = look[field] ?? valueWhenUnset(field, look);
    const isChanged = look[field] !== base[field] && value !== base[field];
    if (isChanged || own.has(field)) fields[field] = value;
  }
  const changed: ShapeLocaleOverride = fields;
  return {
    ...changed,
    richText: look.richText === shownRuns(base, changed) ? undefined : look.richText,
    clearsRichText: (look.richText === undefined && base.richText !== undefined) || undefined,
  };
}

function valueWhenUnset(field: (typeof TEXT_FIELDS)[number], look: CanvasShapeModel) {
  const isSpaced = field === "lineHeightMultiple" && Boolean(look.lineSpacing);
  return isSpaced ? NO_LINE_HEIGHT : LOOK_WHEN_UNSET[field];
}

function changedPicture(
  base: CanvasShapeModel,
  look: CanvasShapeModel,
  own: ReadonlySet<StoredOverrideField>,
): ShapeLocaleOverride {
  const picture = CanvasShapeModel.displayImageFileName(look);
  const isOwn = (field: StoredOverrideField) => picture !== undefined && own.has(field);
  const hasOwnPicture =
    isOwn("overrideImageFileName") || picture !== CanvasShapeModel.displayImageFileName(base);
  const hasOwnCrop =
    look.type === "image" && (isOwn("imageCrop") || !deepEqual(look.imageCrop, base.imageCrop));
  return {
    overrideImageFileName: hasOwnPicture ? (picture ?? NO_PICTURE) : undefined,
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
