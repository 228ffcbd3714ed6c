/** Converts between model units, which the current transform maps, and the surface's pixels. */
import type { Point, Rect } from "#domain/core/geometry.ts";
import type { DrawingContext } from "../DrawingContext.ts";

/** The standard deviation of a shadow's blur makes half of what a surface calls its blur. */
const SHADOW_BLUR_PER_RADIUS = 2;

export interface ViewportBounds {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

/** How many pixels a model unit covers, whatever the rotation. */
export function transformScale(context: DrawingContext): number {
  const { a, b, c, d } = context.getTransform();
  return Math.sqrt(Math.abs(a * d - b * c)) || 1;
}

/**
 * Sets a shadow given in model units. A surface casts shadows in pixels whatever its transform, so
 * blur and offset are converted here, the offset along the current axes.
 */
export function setShadow(
  context: DrawingContext,
  color: string,
  radius: number,
  dx: number,
  dy: number,
): void {
  const { a, b, c, d } = context.getTransform();
  context.shadowColor = color;
  context.shadowBlur = SHADOW_BLUR_PER_RADIUS * radius * transformScale(context);
  context.shadowOffsetX = a * dx + c * dy;
  context.shadowOffsetY = b * dx + d * dy;
}

/** The part of model space that the surface shows; none where paint is spread beyond its shape. */
export function modelViewport(context: DrawingContext): ViewportBounds | undefined {
  if (context.filter !== "none" || castsShadow(context)) return undefined;
  const { width, height } = context.canvas;
  const bounds = boundsOf({ x: 0, y: 0, width, height }, context.getTransform().inverse());
  return Object.values(bounds).every(Number.isFinite) ? bounds : undefined;
}

function castsShadow({ shadowBlur, shadowOffsetX, shadowOffsetY }: CanvasShadowStyles): boolean {
  return shadowBlur > 0 || shadowOffsetX !== 0 || shadowOffsetY !== 0;
}

/** The axis-aligned bounds of a rectangle after a transform. */
export function boundsOf(rect: Rect, transform: DOMMatrix): ViewportBounds {
  const corners: Point[] = [
    { x: rect.x, y: rect.y },
    { x: rect.x + rect.width, y: rect.y },
    { x: rect.x, y: rect.y + rect.height },
    { x: rect.x + rect.width, y: rect.y + rect.height },
  ].map((corner) => transform.transformPoint(corner));
  const xs = corners.map(({ x }) => x);
  const ys = corners.map(({ y }) => y);
  return {
    left: Math.min(...xs),
    top: Math.min(...ys),
    right: Math.max(...xs),
    bottom: Math.max(...ys),
  };
}
