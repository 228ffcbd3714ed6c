import type { Size } from "#domain/core/geometry.ts";
import type { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import type { LoadedImage } from "../resources/LoadedImage.ts";
import { drawPicture } from "./drawPicture.ts";
import { paintTiles } from "./paintTiles.ts";

/**
 * Paints a picture over the box from (0, 0) to `size`, in the fill mode and opacity of `config`. What
 * reaches beyond the box is for the caller to cut.
 */
export function paintImage(
  context: DrawingContext,
  picture: LoadedImage,
  config: BackgroundImageConfig,
  size: Size,
): void {
  if (picture.width <= 0 || picture.height <= 0) return;
  context.save();
  context.globalAlpha *= config.opacity;
  if (config.fillMode === "tile") {
    paintTiles(context, picture, config, size);
  } else if (config.fillMode === "stretch") {
    drawPicture(context, picture.source, { x: 0, y: 0, ...size });
  } else {
    const choose = config.fillMode === "fill" ? Math.max : Math.min;
    const scale = choose(size.width / picture.width, size.height / picture.height);
    const width = picture.width * scale;
    const height = picture.height * scale;
    drawPicture(context, picture.source, {
      x: (size.width - width) / 2,
      y: (size.height - height) / 2,
      width,
      height,
    });
  }
  context.restore();
}
