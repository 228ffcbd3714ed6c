import type { Size } from "#domain/core/geometry.ts";
import type { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { scratchSurface } from "../drawingSurface.ts";
import type { LoadedImage } from "../resources/LoadedImage.ts";
import { drawPicture } from "./drawPicture.ts";
import { modelViewport, transformScale } from "./modelSpace.ts";

/** However small the tiles, a drawing ends. */
const MAX_TILES = 10_000;

/**
 * Repeats a picture over the box from (0, 0) to `size`, at its natural size times the tile scale.
 * Spacing counts in sides of a tile, offset in steps from one tile to the next. Only what the
 * surface shows is drawn.
 */
export function paintTiles(
  context: DrawingContext,
  picture: LoadedImage,
  config: BackgroundImageConfig,
  size: Size,
): void {
  const { b, c } = context.getTransform();
  if (b !== 0 || c !== 0) paintTurnedTiles(context, picture, config, size);
  else paintUprightTiles(context, picture, config, size);
}

/** The soft edges of turned tiles would show lines between them: they are turned as one picture. */
function paintTurnedTiles(
  context: DrawingContext,
  picture: LoadedImage,
  config: BackgroundImageConfig,
  size: Size,
): void {
  const scale = transformScale(context);
  const upright = scratchSurface(size.width * scale, size.height * scale, context);
  upright.scale(upright.canvas.width / size.width, upright.canvas.height / size.height);
  paintUprightTiles(upright, picture, config, size);
  drawPicture(context, upright.canvas, { x: 0, y: 0, ...size });
}

function paintUprightTiles(
  context: DrawingContext,
  picture: LoadedImage,
  config: BackgroundImageConfig,
  size: Size,
): void {
  const view = modelViewport(context);
  const width = picture.width * config.tileScaleX;
  const height = picture.height * config.tileScaleY;
  const lefts = tileStarts(config, "X", width, size.width, view && [view.left, view.right]);
  const tops = tileStarts(config, "Y", height, size.height, view && [view.top, view.bottom]);

  let drawn = 0;
  for (const y of tops) {
    for (const x of lefts) {
      if (drawn++ === MAX_TILES) return;
      drawPicture(context, picture.source, { x, y, width, height });
    }
  }
}

/** Where the tiles that show in the box begin along one axis. */
function tileStarts(
  config: BackgroundImageConfig,
  axis: "X" | "Y",
  side: number,
  length: number,
  view: readonly [from: number, to: number] = [0, length],
): number[] {
  const from = Math.max(0, view[0]);
  const to = Math.min(length, view[1]);
  const offset = config[`tileOffset${axis}`];
  const step = side * (1 + config[`tileSpacing${axis}`]);
  if (!(step > 0)) return [];
  const starts: number[] = [];
  const first = Math.floor(from / step - offset) + offset;
  for (let tile = 0; tile < MAX_TILES; tile++) {
    const start = (first + tile) * step;
    if (start >= to) break;
    if (start + side > from) starts.push(start);
  }
  return starts;
}
