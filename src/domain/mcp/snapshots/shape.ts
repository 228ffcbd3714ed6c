/*
 * Flattens one shape into the record that agents read, with keys for every type of shape. Values
 * of the base language come straight from the model, while the other languages are looked up in
 * the overrides of the locale state. The context decides whether those translations are added and
 * supplies the two checks that name languages with faulty text. Parts that are switched off or
 * have nothing to tell become undefined.
 */
import type { LocaleState } from "#domain/document/LocaleState.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ShadowConfig } from "#domain/document/shapes/ShadowConfig.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { TextOverflowCheck } from "#domain/store/TextOverflowCheck.ts";
import { MCPRichText } from "../MCPRichText.ts";
import { entriesOf } from "./entriesOf.ts";
import { gradient, hexString } from "./fillSnapshots.ts";
import type { SnapshotContext } from "./SnapshotContext.ts";

/** The shape as the base language has it, with what the other languages change beside it. */
export function shape(
  model: CanvasShapeModel,
  row: ScreenshotRow,
  state: LocaleState,
  context: SnapshotContext,
) {
  const { outlineColorData, fillStyle, fillGradientConfig } = model;
  // Both text checks have the same signature, so one walk over the languages serves either. An
  // empty list becomes undefined, so a key with a value means that at least one language is at
  // fault.
  const localesWhere = (isAtFault: SnapshotContext["overflows"]) => {
    const codes = TextOverflowCheck.overflowingLocaleCodes(model, state, isAtFault);
    return codes.length > 0 ? codes : undefined;
  };
  // The model must be the very object held in row.shapes: indexOf compares by identity and would
  // give a copy a z_index of -1. When translations aren't wanted, false is spread, which adds no
  // keys. A fill gradient is told only while the style is "gradient", even if the model still
  // holds one.
  return {
    id: model.id,
    type: model.type,
    template_index: ScreenshotRow.owningTemplateIndex(row, model),
    x: model.x,
    y: model.y,
    width: model.width,
    height: model.height,
    rotation: model.rotation,
    opacity: model.opacity,
    color: hexString(model.colorData),
    border_radius: model.borderRadius || undefined,
    text: model.text,
    font_name: model.fontName,
    font_size: model.fontSize,
    font_weight: model.fontWeight,
    text_align: model.textAlign,
    text_runs: MCPRichText.runs(model),
    ...(context.includeTranslations && translations(model, state)),
    device_category: model.deviceCategory,
    device_frame_id: model.deviceFrameId,
    screenshot_file: model.screenshotFileName,
    image_file: model.imageFileName,
    star_points: model.starPointCount,
    locked: model.isLocked,
    clip_to_template: model.clipToTemplate,
    shrink_to_fit: model.shrinkToFit,
    z_index: row.shapes.indexOf(model),
    italic: model.italic,
    uppercase: model.uppercase,
    vertical_align: model.textVerticalAlign,
    letter_spacing: model.letterSpacing,
    line_height: model.lineHeightMultiple,
    outline_color: outlineColorData && hexString(outlineColorData),
    outline_width: model.outlineWidth,
    fill_style: fillStyle,
    fill_gradient:
      fillStyle === "gradient" && fillGradientConfig ? gradient(fillGradientConfig) : undefined,
    shadow: model.shadow?.enabled ? shadow(model.shadow) : undefined,
    text_background: textBackground(model),
    text_overflow_locales: localesWhere(context.overflows),
    missing_letters_locales: localesWhere(context.lacksLetters),
  };
}

/**
 * Text and pictures sit under different keys of the same overrides: text under the translation
 * key, which is worked out from the model, pictures under the shape's own id. Runs are given only
 * for languages with formatted text, and the shape is resolved for the language first, so that
 * they are read the same way as those of the base text.
 */
function translations(model: CanvasShapeModel, state: LocaleState) {
  const key = LocaleService.textTranslationKey(model);
  return {
    translations: entriesOf(state.overrides, (entries) => entries[key]?.text),
    translation_text_runs: entriesOf(state.overrides, (entries, code) =>
      LocaleService.hasFormattedText(entries[key])
        ? MCPRichText.runs(LocaleService.resolveShape(model, code, state))
        : undefined,
    ),
    image_overrides: entriesOf(
      state.overrides,
      (entries) => entries[model.id]?.overrideImageFileName || undefined,
    ),
  };
}

/**
 * Called only for a shadow that is enabled. Its values come from the resolvers of ShadowConfig,
 * not from the raw fields.
 */
function shadow(config: ShadowConfig) {
  return {
    color: hexString(ShadowConfig.resolvedColor(config)),
    opacity: ShadowConfig.resolvedOpacity(config),
    radius: ShadowConfig.resolvedRadius(config),
    offset_x: ShadowConfig.resolvedOffsetX(config),
    offset_y: ShadowConfig.resolvedOffsetY(config),
  };
}

function textBackground(model: CanvasShapeModel) {
  const { textBackgroundColorData: color, textBackgroundOutlineColorData: outline } = model;
  // The colour decides whether there is a background at all: an outline colour alone yields
  // nothing.
  if (!color) return undefined;
  return {
    color: hexString(color),
    opacity: model.textBackgroundOpacity,
    radius: model.textBackgroundCornerRadius,
    padding: model.textBackgroundPadding,
    outline_color: outline && hexString(outline),
    outline_width: model.textBackgroundOutlineWidth,
  };
}
