import type { Size } from "#domain/core/geometry.ts";
import type { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { scratchSurface } from "../drawingSurface.ts";
import type { LoadedImage } from "../resources/LoadedImage.ts";
import { drawPicture } from "./drawPicture.ts";
import { modelViewport, transformScale } from "./modelSpace.ts";

/** More of them are painted as a pattern: however small the tiles, a drawing ends. */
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

  if (lefts.length * tops.length > MAX_TILES) {
    paintPattern(context, picture, config, size);
    return;
  }
  for (const y of tops) {
    for (const x of lefts) drawPicture(context, picture.source, { x, y, width, height });
  }
}

/** Has the browser repeat a single tile with the gaps beside it. */
function paintPattern(
  context: DrawingContext,
  picture: LoadedImage,
  config: BackgroundImageConfig,
  size: Size,
): void {
  const width = picture.width * config.tileScaleX;
  const height = picture.height * config.tileScaleY;
  const stepX = width * (1 + config.tileSpacingX);
  const stepY = height * (1 + config.tileSpacingY);
  const scale = transformScale(context);
  const tile = scratchSurface(stepX * scale, stepY * scale, context);
  const [acrossX, acrossY] = [stepX / tile.canvas.width, stepY / tile.canvas.height];
  tile.scale(1 / acrossX, 1 / acrossY);
  drawPicture(tile, picture.source, { x: 0, y: 0, width, height });

  const pattern = context.createPattern(tile.canvas, "repeat")!;
  const [left, top] = [config.tileOffsetX * stepX, config.tileOffsetY * stepY];
  pattern.setTransform(new DOMMatrix([acrossX, 0, 0, acrossY, left, top]));
  context.fillStyle = pattern;
  context.fillRect(0, 0, size.width, size.height);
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
