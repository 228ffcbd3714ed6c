/** What flat devices have in common: a metal rim around a sheet of black glass, and buttons. */
import type { Rect } from "#domain/core/geometry.ts";
import { insetRadii } from "#render/continuousRoundedRect.ts";
import type { CornerRadii } from "#render/continuousRoundedRect.ts";
import { fillShape } from "#render/devices/primitives.ts";
import { inset } from "#render/paint/rects.ts";
import { bentMetal, paintRim } from "./metal.ts";
import type { Metal } from "./metal.ts";
import { css, mix, scaled } from "./paint.ts";

export interface Slab {
  readonly body: Rect;
  readonly radii: CornerRadii;
  readonly rimWidth: number;
  readonly metal: Metal;
}

type Side = "left" | "right" | "top";

const GLASS_EDGE: Metal = { color: [0.1, 0.1, 0.11], polish: 0.9 };

export function drawSlab(surface: CanvasRenderingContext2D, slab: Slab): void {
  const { body, radii, rimWidth } = slab;
  drawFrame(surface, slab);
  drawGlass(surface, inset(body, rimWidth), insetRadii(radii, rimWidth));
}

/** The metal rim, and the dark inside that shows in the gaps between the parts set into it. */
export function drawFrame(
  surface: CanvasRenderingContext2D,
  { body, radii, rimWidth, metal }: Slab,
): void {
  const under = rimWidth / 2;
  fillShape(surface, inset(body, under), insetRadii(radii, under), "#08080a");
  paintRim(surface, body, radii, rimWidth, metal);
}

/** A sheet of black glass that catches light on its rounded edge, with a gap around it. */
export function drawGlass(
  surface: CanvasRenderingContext2D,
  sheet: Rect,
  radii: CornerRadii,
): void {
  fillShape(surface, sheet, radii, "#000");
  paintRim(surface, inset(sheet, 1.5), insetRadii(radii, 1.5), 5, GLASS_EDGE);
  fillShape(surface, inset(sheet, 6), insetRadii(radii, 6), "#060607");
}

/** A button that stands `depth` out of the body; `from` and `length` run along its side. */
export function drawButton(
  surface: CanvasRenderingContext2D,
  { body, metal }: Pick<Slab, "body" | "metal">,
  side: Side,
  from: number,
  length: number,
  depth: number,
): void {
  // The body, drawn later, covers the foot of the button.
  const foot = 4;
  const thickness = depth + foot;
  const rect = {
    left: { x: body.x - depth, y: body.y + from, width: thickness, height: length },
    right: { x: body.x + body.width - foot, y: body.y + from, width: thickness, height: length },
    top: { x: body.x + from, y: body.y - depth, width: length, height: thickness },
  }[side];
  const paint = {
    left: bentMetal(surface, rect, "across", metal, [-1, -0.2]),
    right: bentMetal(surface, rect, "across", metal, [0.2, 1]),
    top: bentMetal(surface, rect, "down", metal, [-1, -0.2]),
  }[side];
  fillShape(surface, rect, 5, css(scaled(metal.color, 0.35)));
  fillShape(surface, inset(rect, 0.9), 4, paint);
}

/** The joints that part a metal rim for the antennas, as bands across the whole picture. */
export function drawAntennaBreaks(
  surface: CanvasRenderingContext2D,
  { body, radii, rimWidth, metal }: Slab,
  bands: readonly Rect[],
): void {
  const joint: Metal = { color: mix(metal.color, [0.45, 0.45, 0.46], 0.3), polish: 0 };
  surface.save();
  surface.beginPath();
  for (const { x, y, width, height } of bands) surface.rect(x, y, width, height);
  surface.clip();
  paintRim(surface, body, radii, rimWidth, joint);
  surface.restore();
}
