import type { Size } from "#domain/core/geometry.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ShadowConfig } from "#domain/document/shapes/ShadowConfig.ts";
import { drawDevice } from "../devices/drawDevice.ts";
import type { DeviceView } from "../devices/modelRequestFor.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { drawAsLayer } from "../paint/drawAsLayer.ts";
import { drawFinely } from "../paint/drawFinely.ts";
import { drawSoftShadow } from "../paint/drawSoftShadow.ts";
import { setShadow } from "../paint/modelSpace.ts";
import type { RenderResources } from "../RenderResources.ts";
import { areLettersSmooth } from "../text/areLettersSmooth.ts";
import { drawImageShape } from "./drawImageShape.ts";
import { drawOutlinedShape, isFilledOnce } from "./drawOutlinedShape.ts";
import { drawSvg } from "./drawSvg.ts";
import { drawText } from "./drawText.ts";
import { shapeReach } from "./shapeReach.ts";

/** What every shape of a row is drawn with. */
export interface ShapeDrawEnvironment {
  readonly res: RenderResources;
  /** The language of the texts. */
  readonly localeCode: string;
  readonly defaultDeviceBodyColor: CodableColor;
  readonly view: DeviceView;
}

/**
 * Draws a shape at its place on a context in row coordinates. Its opacity and shadow act once, on
 * all that the shape draws together.
 */
export function drawPlacedShape(
  context: DrawingContext,
  shape: CanvasShapeModel,
  environment: ShapeDrawEnvironment,
): void {
  const { x, y, width, height, opacity, rotation, shadow } = shape;
  if (width <= 0 || height <= 0 || opacity <= 0) return;

  context.save();
  context.globalAlpha *= Math.min(1, opacity);
  context.translate(x + width / 2, y + height / 2);
  context.rotate((rotation * Math.PI) / 180);
  context.translate(-width / 2, -height / 2);
  if (ShadowConfig.isActive(shadow) || opacity < 1) drawJoined(context, shape, environment);
  else drawShapeContent(context, shape, environment);
  context.restore();
}

function drawJoined(
  context: DrawingContext,
  shape: CanvasShapeModel,
  environment: ShapeDrawEnvironment,
): void {
  const { opacity, shadow } = shape;
  const { isExport } = environment.view;
  const draw = (target: DrawingContext): void => drawShapeContent(target, shape, environment);
  const reach = shapeReach(context, shape);
  let castsShadow = false;
  if (ShadowConfig.isActive(shadow)) {
    setShadowOf(context, shadow);
    // Files have it as the browser blurs it.
    castsShadow = isExport || !drawSoftShadow(context, reach, draw);
  }
  // What lies far beside the surface has no shadow there, unless it is a picture.
  const actsOnce = isFilledOnce(shape) && !(castsShadow && isExport);
  if ((castsShadow || opacity < 1) && !actsOnce) {
    drawAsLayer(context, reach, draw, isExport);
  } else {
    draw(context);
  }
}

function setShadowOf(context: DrawingContext, shadow: ShadowConfig): void {
  setShadow(
    context,
    CodableColor.css(ShadowConfig.resolvedColor(shadow), ShadowConfig.resolvedOpacity(shadow)),
    ShadowConfig.resolvedRadius(shadow),
    ShadowConfig.resolvedOffsetX(shadow),
    ShadowConfig.resolvedOffsetY(shadow),
  );
}

/** Draws a shape into its own box, from (0, 0) to its size. */
function drawShapeContent(
  context: DrawingContext,
  shape: CanvasShapeModel,
  environment: ShapeDrawEnvironment,
): void {
  const draw = (target: DrawingContext): void => drawByType(target, shape, environment);
  if (hasLetters(shape) && !areLettersSmooth()) {
    drawFinely(context, shapeReach(context, shape), draw);
  } else {
    draw(context);
  }
}

function hasLetters({ type, svgContent = "" }: CanvasShapeModel): boolean {
  return type === "text" || (type === "svg" && svgContent.includes("<text"));
}

function drawByType(
  context: DrawingContext,
  shape: CanvasShapeModel,
  { res, localeCode, defaultDeviceBodyColor, view }: ShapeDrawEnvironment,
): void {
  const size: Size = { width: shape.width, height: shape.height };
  switch (shape.type) {
    case "rectangle":
    case "circle":
    case "star":
      return drawOutlinedShape(context, shape, size, res);
    case "text":
      return drawText(context, shape, size, localeCode);
    case "image":
      return drawImageShape(context, shape, size, res);
    case "svg":
      return drawSvg(context, shape, size, res);
    case "device":
      return drawDevice(context, shape, res, defaultDeviceBodyColor, view);
  }
}
