/** The strokes and fills that device frames are drawn with. Lines lie wholly inside their shape. */
import type { Rect } from "#domain/core/geometry.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { continuousRoundedRect, insetRadii } from "../continuousRoundedRect.ts";
import type { CornerRadii } from "../continuousRoundedRect.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { drawWithin } from "../paint/drawWithin.ts";
import { setShadow } from "../paint/modelSpace.ts";
import { inset } from "../paint/rects.ts";
import { roundedRectPath } from "../paint/roundedRectPath.ts";

type Paint = string | CanvasGradient;

/** How much lighter than the body its buttons are. */
const BUTTON_LIGHTENING = 0.055;

export function black(opacity: number): string {
  return `rgba(0, 0, 0, ${opacity})`;
}

export function white(opacity: number): string {
  return `rgba(255, 255, 255, ${opacity})`;
}

/** The body colour a little lighter; its own opacity doesn't count. */
export function buttonColor({ red, green, blue }: CodableColor, opacity = 1): string {
  // Channels stop at 1: 0.5 becomes 0.555, but 0.98 becomes 1 and not 1.035.
  const lightened = [red, green, blue].map((channel) => Math.min(1, channel + BUTTON_LIGHTENING));
  const [r = 0, g = 0, b = 0] = lightened;
  return CodableColor.css(CodableColor.make(r, g, b, opacity));
}

/**
 * Whatever `draw` paints gets the shadow. Restoring the context afterwards ends it, so that later
 * shapes don't cast one.
 */
export function withShadow(
  context: DrawingContext,
  color: string,
  radius: number,
  dy: number,
  draw: () => void,
): void {
  context.save();
  setShadow(context, color, radius, 0, dy);
  draw();
  context.restore();
}

export function fillShape(
  context: DrawingContext,
  rect: Rect,
  radii: CornerRadii,
  paint: Paint,
): void {
  // Without a fresh path, the shapes drawn before would be filled again in this paint.
  context.beginPath();
  continuousRoundedRect(context, rect, radii);
  context.fillStyle = paint;
  context.fill();
}

export function strokeBorder(
  context: DrawingContext,
  rect: Rect,
  radii: CornerRadii,
  paint: Paint,
  width: number,
): void {
  // A canvas ignores a line width of zero and would stroke with the one set before.
  if (width <= 0) return;
  context.beginPath();
  continuousRoundedRect(context, inset(rect, width / 2), insetRadii(radii, width / 2));
  context.strokeStyle = paint;
  context.lineWidth = width;
  context.stroke();
}

/** Leaves a jagged edge, for what something else covers. */
export function clipToShape(context: DrawingContext, rect: Rect, radii: CornerRadii): void {
  // The clip narrows any clip already set and lasts until the caller restores the context, so call
  // this between a save and a restore.
  context.beginPath();
  continuousRoundedRect(context, rect, radii);
  context.clip();
}

/** Draws what lies within the shape, with a soft edge. */
export function drawInShape(
  context: DrawingContext,
  rect: Rect,
  radii: CornerRadii,
  draw: (layer: DrawingContext) => void,
): void {
  // Kept apart from the context's own current path, which stays as it was up to the call of
  // `drawWithin`.
  const path = new Path2D();
  continuousRoundedRect(path, rect, radii);
  drawWithin(context, path, rect, draw);
}

/**
 * Half the shorter side as radius rounds the ends fully, whether the button stands or lies: one of
 * 34 x 2.5 gets 1.25.
 */
export function sideButton(context: DrawingContext, rect: Rect, paint: Paint): void {
  fillShape(context, rect, Math.min(rect.width, rect.height) / 2, paint);
}

export function fillCapsule(context: DrawingContext, rect: Rect, paint: Paint): void {
  const { x, y, width, height } = rect;
  if (width <= 0 || height <= 0) return;
  roundedRectPath(context, x, y, width, height, Infinity);
  context.fillStyle = paint;
  context.fill();
}

export function fillCircle(
  context: DrawingContext,
  cx: number,
  cy: number,
  radius: number,
  paint: Paint,
): void {
  // `arc` throws for a negative radius; an empty circle has nothing to fill.
  if (radius <= 0) return;
  circlePath(context, cx, cy, radius);
  context.fillStyle = paint;
  context.fill();
}

export function strokeCircleBorder(
  context: DrawingContext,
  cx: number,
  cy: number,
  radius: number,
  paint: Paint,
  width: number,
): void {
  // The line's middle runs half its width inside the edge: radius 4 and width 0.5 give 3.75. A
  // line as wide as the whole circle leaves no path, and nothing is drawn.
  if (radius - width / 2 <= 0) return;
  circlePath(context, cx, cy, radius - width / 2);
  context.strokeStyle = paint;
  context.lineWidth = width;
  context.stroke();
}

/**
 * Only lays the path; the caller sets the paint and then fills or strokes.
 */
function circlePath(context: DrawingContext, cx: number, cy: number, radius: number): void {
  context.beginPath();
  context.arc(cx, cy, radius, 0, 2 * Math.PI);
}
