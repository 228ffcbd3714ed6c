import { CodableColor } from "#domain/document/CodableColor.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { inset } from "../paint/rects.ts";
import { drawScreenContent } from "./body.ts";
import type { ProgrammaticDeviceParams } from "./body.ts";
import { clipToShape, strokeBorder } from "./primitives.ts";

/** Only the screenshot, rounded and outlined. It goes halfway under the outline. */
export function invisibleFrame(context: DrawingContext, params: ProgrammaticDeviceParams): void {
  const { size, invisibleCornerRadius: radius, invisibleOutlineWidth: outlineWidth } = params;
  const box = { x: 0, y: 0, ...size };
  context.save();
  clipToShape(context, box, radius);

  const content = inset(box, Math.min(outlineWidth, size.width, size.height) / 2);
  context.save();
  clipToShape(context, content, Math.max(0, radius - outlineWidth / 2));
  drawScreenContent(context, params.screenshot, content);
  context.restore();

  const outline = CodableColor.css(params.invisibleOutlineColor);
  strokeBorder(context, box, radius, outline, outlineWidth);
  context.restore();
}
