import type { Size } from "#domain/core/geometry.ts";
import type { BackgroundPaint } from "#domain/document/fills/BackgroundFields.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import type { PictureResources } from "../RenderResources.ts";
import { paintFill } from "./paintFill.ts";

/** Paints the fill of a row, a screenshot or a showcase sheet over the box from (0, 0) to `size`. */
export function paintBackground(
  context: DrawingContext,
  background: BackgroundPaint,
  size: Size,
  resources: PictureResources,
  localeCode?: string,
): void {
  paintFill(context, Fill.ofBackground(background), size, resources, { localeCode });
}
