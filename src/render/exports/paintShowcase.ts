import type { Size } from "#domain/core/geometry.ts";
import type { ShowcaseExportConfig } from "#domain/export/ShowcaseExportConfig.ts";
import type { ShowcaseLayout } from "#domain/export/ShowcaseLayout.ts";
import { continuousRoundedRect, insetRadii } from "../continuousRoundedRect.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { drawPicture } from "../paint/drawPicture.ts";
import { drawWithin } from "../paint/drawWithin.ts";
import { setShadow, transformScale } from "../paint/modelSpace.ts";
import { paintBackground } from "../paint/paintBackground.ts";
import { inset } from "../paint/rects.ts";
import type { PictureResources } from "../RenderResources.ts";

const SHADOW_COLOR = "rgba(0, 0, 0, 0.25)";

/** Paints in layout units. */
export function paintShowcaseBackground(
  context: DrawingContext,
  config: ShowcaseExportConfig,
  { totalWidth, totalHeight }: ShowcaseLayout,
  resources: PictureResources,
): void {
  paintBackground(context, config, { width: totalWidth, height: totalHeight }, resources);
}

/** Puts a drawn screenshot on its place of the sheet, in layout units. */
export function paintShowcaseTile(
  context: DrawingContext,
  tile: CanvasImageSource,
  place: number,
  { width, height }: Size,
  layout: ShowcaseLayout,
): void {
  const x = layout.horizontalPadding + (place % layout.columns) * (width + layout.spacing);
  const line = Math.floor(place / layout.columns);
  const y = layout.verticalPadding + line * (height + layout.spacing);
  const rect = { x, y, width, height };
  const radius = layout.cornerRadius;
  context.save();
  // The black silhouette casts the shadow. It is a pixel smaller than the screenshot, whose soft
  // edge would let it through.
  const hidden = 1 / transformScale(context);
  context.beginPath();
  continuousRoundedRect(context, inset(rect, hidden), insetRadii(radius, hidden));
  setShadow(context, SHADOW_COLOR, layout.shadowRadius, 0, layout.shadowY);
  context.fillStyle = "#000";
  context.fill();
  context.shadowColor = "transparent";
  const outline = new Path2D();
  continuousRoundedRect(outline, rect, radius);
  drawWithin(context, outline, rect, (layer) => drawPicture(layer, tile, rect));
  context.restore();
}
