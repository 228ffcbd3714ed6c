import { CodableColor } from "#domain/document/CodableColor.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { inset } from "../paint/rects.ts";
import { drawScreenContent } from "./body.ts";
import type { ProgrammaticDeviceParams } from "./body.ts";
import { drawInShape, strokeBorder } from "./primitives.ts";

/** Only the screenshot, rounded and outlined. It goes halfway under the outline. */
export function invisibleFrame(context: DrawingContext, params: ProgrammaticDeviceParams): void {
  const { size, invisibleCornerRadius: radius, invisibleOutlineWidth: outlineWidth } = params;
  const box = { x: 0, y: 0, ...size };
  const content = inset(box, Math.min(outlineWidth, size.width, size.height) / 2);
  drawInShape(context, content, Math.max(0, radius - outlineWidth / 2), (layer) =>
    drawScreenContent(layer, params.screenshot, content),
  );

  const outline = CodableColor.css(params.invisibleOutlineColor);
  strokeBorder(context, box, radius, outline, outlineWidth);
}
