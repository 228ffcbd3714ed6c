import type { Size } from "#domain/core/geometry.ts";
import { clamp } from "#domain/core/numbers.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { GradientConfig } from "#domain/document/fills/GradientConfig.ts";
import type { DrawingContext } from "../DrawingContext.ts";

/** A gradient laid over the box from (0, 0) to `size`. */
export function gradientStyle(
  context: DrawingContext,
  config: GradientConfig,
  size: Size,
): CanvasGradient {
  const gradient = emptyGradient(context, config, size);
  for (const { location, colorData } of config.stops) {
    gradient.addColorStop(clamp(location, 0, 1), CodableColor.css(colorData));
  }
  return gradient;
}

function emptyGradient(
  context: DrawingContext,
  { gradientType, angle, centerX, centerY }: GradientConfig,
  { width, height }: Size,
): CanvasGradient {
  // An angle of 0 points up, where the surface's angles point to the right.
  const direction = ((angle - 90) * Math.PI) / 180;
  const center = { x: centerX * width, y: centerY * height };
  switch (gradientType) {
    case "linear": {
      // Placed on the unit square and stretched with the box.
      const dx = 0.5 * Math.cos(direction);
      const dy = 0.5 * Math.sin(direction);
      return context.createLinearGradient(
        (0.5 - dx) * width,
        (0.5 - dy) * height,
        (0.5 + dx) * width,
        (0.5 + dy) * height,
      );
    }
    case "radial": {
      const farthestCorner = Math.hypot(
        Math.max(Math.abs(center.x), Math.abs(width - center.x)),
        Math.max(Math.abs(center.y), Math.abs(height - center.y)),
      );
      return context.createRadialGradient(
        center.x,
        center.y,
        0,
        center.x,
        center.y,
        farthestCorner,
      );
    }
    case "angular":
      return context.createConicGradient(direction, center.x, center.y);
  }
}
