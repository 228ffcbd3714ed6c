import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { RunStyleProperty } from "#domain/text/RichText.ts";
import { LocaleOverrideField } from "./LocaleOverrideField.ts";
import { applyOverride, nonZero, runsInStyle } from "./overrideEntry.ts";

const RUN_STYLES: Partial<Record<LocaleOverrideField, RunStyleProperty>> = {
  font: "fontName",
  fontSize: "fontSize",
  fontWeight: "fontWeight",
  italic: "italic",
};

/** The override without one property, and without what that had made of the text's runs or the frame. */
export function takingBack(
  base: CanvasShapeModel,
  override: ShapeLocaleOverride,
  field: LocaleOverrideField,
): ShapeLocaleOverride {
  if (!LocaleOverrideField.isSet(field, override)) return override;
  const rest = LocaleOverrideField.clear(field, override);
  if (field === "image" || field === "width") {
    return { ...rest, ...frameOfBasePicture(base, override, field) };
  }
  const style = RUN_STYLES[field];
  return style && rest.richText ? { ...rest, richText: runsWithout(style, base, rest) } : rest;
}

/** Words of its own get the style of the whole text, and the base's words the one that they have there. */
function runsWithout(
  style: RunStyleProperty,
  base: CanvasShapeModel,
  override: ShapeLocaleOverride,
): string | undefined {
  const runsOfBase = override.text === undefined ? runsInStyle(base, override) : undefined;
  if (runsOfBase === undefined) {
    return RichText.syncShapeStyle(applyOverride(base, override), style).richText;
  }
  const runs = RichText.takingStyle(override.richText!, runsOfBase, style);
  return RichText.isSame(runs, runsOfBase) ? undefined : runs;
}

/**
 * A device without a frame of its own had got the proportions of the picture, about its middle, and
 * gives them back about its middle. Where the language has no place of its own, it stays at the base's.
 */
function frameOfBasePicture(
  base: CanvasShapeModel,
  override: ShapeLocaleOverride,
  field: "image" | "width",
): ShapeLocaleOverride {
  const hasFrameOfPicture =
    override.overrideImageFileName !== undefined &&
    base.type === "device" &&
    CanvasShapeModelDevice.flexesToImageAspect(base);
  if (!hasFrameOfPicture) return {};
  const shown = applyOverride(base, override);
  const width = field === "width" ? base.width : (shown.height * base.width) / base.height;
  const { offsetX } = override;
  return {
    offsetX: offsetX && nonZero(offsetX + (shown.width - width) / 2),
    offsetWidth: nonZero(width - base.width),
  };
}
