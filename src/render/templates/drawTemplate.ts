import type { Size } from "#domain/core/geometry.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { BackgroundFill } from "#domain/document/rows/ScreenshotRow.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { drawBlurred } from "../paint/drawBlurred.ts";
import { paintBackground } from "../paint/paintBackground.ts";
import type { PictureResources, RenderResources } from "../RenderResources.ts";
import { drawPlacedShape } from "../shapes/drawShape.ts";
import type { ShapeDrawEnvironment } from "../shapes/drawShape.ts";
import type { TemplateRenderInput } from "./TemplateRenderInput.ts";

/**
 * Draws one screenshot with `scale` pixels to a model unit, from what is loaded. Shapes that cross
 * its edge are cut there, so that neighbours drawn side by side join into one picture.
 */
export function drawTemplate(
  context: DrawingContext,
  input: TemplateRenderInput,
  resources: RenderResources,
  scale: number,
  isExport = false,
): void {
  drawTemplateBackground(context, input, resources, scale);
  drawTemplateShapes(context, input, resources, scale, isExport);
}

/** The first half of `drawTemplate`: what lies behind the shapes. */
export function drawTemplateBackground(
  context: DrawingContext,
  { row, index, localeCode }: TemplateRenderInput,
  resources: PictureResources,
  scale: number,
): void {
  context.save();
  clipToTemplate(context, row, scale);
  const background = ScreenshotRow.backgroundFill(row, index);
  drawBackground(context, background, row, resources, localeCode, scale);
  context.restore();
}

/** The second half of `drawTemplate`. */
export function drawTemplateShapes(
  context: DrawingContext,
  { row, index, localeCode }: TemplateRenderInput,
  resources: RenderResources,
  scale: number,
  isExport = false,
): void {
  const environment: ShapeDrawEnvironment = {
    res: resources,
    localeCode,
    defaultDeviceBodyColor: row.defaultDeviceBodyColorData,
    view: { scale, isExport },
  };
  context.save();
  clipToTemplate(context, row, scale);
  context.translate(-ScreenshotRow.templateOriginX(row, index), 0);
  for (const shape of ScreenshotRow.visibleShapes(row, index)) {
    drawPlacedShape(context, shape, environment);
  }
  context.restore();
}

function clipToTemplate(context: DrawingContext, row: ScreenshotRow, scale: number) {
  const { width, height } = coveredPixels(row, scale);
  context.resetTransform();
  context.beginPath();
  context.rect(0, 0, width, height);
  context.clip();
  context.setTransform(scale, 0, 0, scale, 0, 0);
}

/** What lies below would shine through a last column or line that is covered in part only. */
function coveredPixels({ templateWidth, templateHeight }: ScreenshotRow, scale: number): Size {
  return { width: wholePixels(templateWidth * scale), height: wholePixels(templateHeight * scale) };
}

/** The nearest whole number if only rounding parts them, else the next one. */
function wholePixels(length: number): number {
  return Math.ceil(length - 1e-6);
}

/** Paints the screenshot's slice of its background. */
function drawBackground(
  context: DrawingContext,
  background: BackgroundFill,
  row: ScreenshotRow,
  resources: PictureResources,
  localeCode: string,
  scale: number,
): void {
  const { fill, width, left, blur } = background;
  const size = { width, height: row.templateHeight };
  const covered = coveredPixels(row, scale);
  const paint = (target: DrawingContext) =>
    paintBackground(target, fill, size, resources, localeCode);
  if (blur > 0) {
    const slice = { left, width: row.templateWidth, covered, blur: blur * scale };
    drawBlurred(context, size, slice, paint);
    return;
  }
  context.scale(
    covered.width / (row.templateWidth * scale),
    covered.height / (size.height * scale),
  );
  context.translate(-left, 0);
  paint(context);
}
