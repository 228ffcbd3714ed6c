import type { Rect } from "#domain/core/geometry.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { scratchSurface } from "../drawingSurface.ts";
import { REACH_PER_BLUR, shownArea } from "./drawAsLayer.ts";

/** Pixels of a surface. What is blurred more looks the same drawn smaller and enlarged. */
const ENOUGH_BLUR = 6;

/**
 * Draws the shadow that is set on `context` from a small picture of what casts it, and takes it off
 * the context: blurring all its pixels takes longer than the rest of a screenshot. False if it is too
 * sharp for that.
 *
 * @param reach the part of the current coordinates that the drawing can touch
 */
export function drawSoftShadow(
  context: DrawingContext,
  reach: Rect,
  draw: (target: DrawingContext) => void,
): boolean {
  const { shadowBlur, shadowColor, shadowOffsetX, shadowOffsetY } = context;
  const share = ENOUGH_BLUR / shadowBlur;
  if (share > 2 / 3) return false;
  const casting = shownArea(context, reach);
  context.shadowColor = "transparent";
  context.shadowBlur = 0;
  context.shadowOffsetX = 0;
  context.shadowOffsetY = 0;
  if (casting.width <= 0 || casting.height <= 0) return true;

  const spread = REACH_PER_BLUR * shadowBlur;
  const [left, top] = [casting.x - spread, casting.y - spread];
  const caster = scratchSurface(
    (casting.width + 2 * spread) * share,
    (casting.height + 2 * spread) * share,
  );
  caster.setTransform(share, 0, 0, share, -left * share, -top * share);
  const { a, b, c, d, e, f } = context.getTransform();
  caster.transform(a, b, c, d, e, f);
  draw(caster);

  const { width, height } = caster.canvas;
  const shadow = scratchSurface(width, height);
  shadow.shadowColor = shadowColor;
  shadow.shadowBlur = ENOUGH_BLUR;
  // What casts it stays outside.
  shadow.shadowOffsetX = width;
  shadow.drawImage(caster.canvas, -width, 0);

  context.save();
  context.resetTransform();
  const place = [left + shadowOffsetX, top + shadowOffsetY] as const;
  context.drawImage(shadow.canvas, ...place, width / share, height / share);
  context.restore();
  return true;
}
