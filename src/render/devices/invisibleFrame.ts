/*
 * Draws a device that has no body, just its screen content and an outline kept inside the box.
 */
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { inset } from "../paint/rects.ts";
import { drawScreenContent } from "./body.ts";
import type { ProgrammaticDeviceParams } from "./body.ts";
import { drawInShape, fillShape, strokeBorder } from "./primitives.ts";

/** Draws only the screenshot, rounded and outlined. It goes halfway under the outline. */
export function invisibleFrame(context: DrawingContext, params: ProgrammaticDeviceParams): void {
  const { size, invisibleCornerRadius: radius, invisibleOutlineWidth: outlineWidth } = params;
  const box = { x: 0, y: 0, ...size };
  const outline = CodableColor.css(params.invisibleOutlineColor);
  // Insetting by half the outline on each side would leave no content: 50 - 80 is below zero.
  if (outlineWidth >= Math.min(size.width, size.height)) {
    fillShape(context, box, radius, outline);
    return;
  }
  // With an outline of 10 and a radius of 40, the content is inset by 5 and rounded by 35.
  const content = inset(box, outlineWidth / 2);
  drawInShape(context, content, Math.max(0, radius - outlineWidth / 2), (layer) =>
    drawScreenContent(layer, params.screenshot, content),
  );
  strokeBorder(context, box, radius, outline, outlineWidth);
}
