import type { Rect } from "#domain/core/geometry.ts";
import { DeviceCategory } from "#domain/deviceFrames/DeviceCategory.ts";
import { RectangleCornerRadii } from "#domain/deviceFrames/RectangleCornerRadii.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { inset } from "../paint/rects.ts";
import { drawScreenContent } from "./body.ts";
import type { ProgrammaticDeviceParams } from "./body.ts";
import { DeviceFrameLayout } from "./DeviceFrameLayout.ts";
import { black, drawInShape, fillCircle, fillShape, white, withShadow } from "./primitives.ts";

/** The parts in base units, from the upper left corner of the device. The screen is 16 to 10. */
const LID: Rect = { x: 22, y: 0, width: 596, height: 384 };
const SCREEN: Rect = { x: 32, y: 11, width: 576, height: 360 };
const BASE: Rect = { x: 0, y: 386, width: 640, height: 34 };
const RECESS: Rect = { x: 274, y: 386, width: 92, height: 8 };
const LID_RADII = RectangleCornerRadii.top(17);
const BASE_RADII = RectangleCornerRadii.make(2, 17, 17, 2);

/** Light on the front of the base, from its upper edge down; it shows on a black body, too. */
const BASE_LIGHT = [
  [0, white(0.5)],
  [0.07, white(0.3)],
  [0.14, white(0.16)],
  [0.6, white(0.06)],
  [0.72, black(0.04)],
  [1, black(0.4)],
] as const;
/** The ends of the base turn away from the viewer. */
const BASE_ENDS = [
  [0, black(0.4)],
  [0.03, black(0)],
  [0.97, black(0)],
  [1, black(0.4)],
] as const;

/** An open laptop, seen from the height of its keyboard: the lid stands behind the base. */
export function macBookFrame(
  context: DrawingContext,
  { category, size, bodyColor, screenshot }: ProgrammaticDeviceParams,
): void {
  const s = DeviceFrameLayout.fitScale(category, size);
  const body = DeviceCategory.bodyDimensions(category);
  const color = CodableColor.css(bodyColor);
  context.save();
  context.translate((size.width - body.width * s) / 2, (size.height - body.height * s) / 2);
  context.scale(s, s);

  withShadow(context, black(0.25), 4, 2, () => {
    fillShape(context, LID, LID_RADII, color);
    fillShape(context, BASE, BASE_RADII, color);
  });
  fillShape(context, LID, LID_RADII, white(0.22));
  fillShape(context, inset(LID, 1.6), RectangleCornerRadii.top(15.6), "#0a0a0c");
  context.fillStyle = "#050506";
  context.fillRect(LID.x + 2, LID.y + LID.height - 2, LID.width - 4, 5);

  drawInShape(context, SCREEN, RectangleCornerRadii.top(7), (layer) =>
    drawScreenContent(layer, screenshot, SCREEN),
  );
  fillCircle(context, body.width / 2, SCREEN.y / 2 + 0.6, 1.7, "#23252c");

  fillShape(context, BASE, BASE_RADII, color);
  fillShape(context, BASE, BASE_RADII, gradient(context, 0, BASE.y, 0, 420, BASE_LIGHT));
  fillShape(context, BASE, BASE_RADII, gradient(context, 0, 0, BASE.width, 0, BASE_ENDS));
  fillShape(context, RECESS, RectangleCornerRadii.make(0, 7, 7, 0), black(0.32));
  context.restore();
}

function gradient(
  context: DrawingContext,
  fromX: number,
  fromY: number,
  toX: number,
  toY: number,
  stops: readonly (readonly [location: number, color: string])[],
): CanvasGradient {
  const paint = context.createLinearGradient(fromX, fromY, toX, toY);
  for (const [location, color] of stops) paint.addColorStop(location, color);
  return paint;
}
