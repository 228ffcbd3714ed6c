import type { Rect, Size } from "#domain/core/geometry.ts";

/** The rectangle of a size around a centre. */
export function centered(cx: number, cy: number, { width, height }: Size): Rect {
  return { x: cx - width / 2, y: cy - height / 2, width, height };
}

/** The rectangle shrunk by an amount on every side; a negative amount grows it. */
export function inset({ x, y, width, height }: Rect, amount: number): Rect {
  return {
    x: x + amount,
    y: y + amount,
    width: width - 2 * amount,
    height: height - 2 * amount,
  };
}
