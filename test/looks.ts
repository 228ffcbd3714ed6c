/*
 * Reduces a project to plain values that tests can compare. For each language the rows are
 * resolved with its overrides, and look then fills in the defaults of each shape. A document that
 * leaves a default unset therefore equals one that spells it out. The order of rows and shapes
 * counts.
 */
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ImageCrop } from "#domain/document/shapes/ImageCrop.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { RichText } from "#domain/text/RichText.ts";

/** What every language draws, by its code: unset fields as the values that they draw like. */
export function looks(data: ProjectData) {
  const state = ProjectData.resolvedLocaleState(data);
  return Object.fromEntries(
    state.locales.map(({ code }) => [
      code,
      data.rows.map((row) => ({
        background: BackgroundImageConfig.source(row.backgroundImageConfig, code).fileName,
        shapes: LocaleService.resolveRow(row, code, state).shapes.map(look),
      })),
    ]),
  );
}

function look(shape: CanvasShapeModel) {
  // A line height multiple outdoes the spacing: 1.2 with a spacing of 10 gives [1.2, 0], and
  // without the multiple it is [1, 10].
  const { id, x, y, width, height, lineHeightMultiple } = shape;
  const runs = RichText.displayRuns(shape);
  // Fields that aren't listed, such as the opacity, can differ unnoticed.
  return {
    id,
    frame: [x, y, width, height],
    text: runs?.length ? runs : (shape.text ?? ""),
    font: [shape.fontName ?? "", shape.fontSize ?? 72, shape.fontWeight ?? 700],
    align: shape.textAlign ?? "center",
    flags: [shape.italic ?? false, shape.uppercase ?? false],
    letterSpacing: shape.letterSpacing ?? 0,
    lines: lineHeightMultiple === undefined ? [1, shape.lineSpacing ?? 0] : [lineHeightMultiple, 0],
    picture: CanvasShapeModel.displayImageFileName(shape),
    crop: shape.imageCrop ?? ImageCrop.identity,
  };
}
