import type { Bounds } from "#domain/core/Bounds.ts";
import { ShadowConfig } from "./ShadowConfig.ts";
import type { ShapeFields } from "./shapeFields.ts";
import { ShapeRotation } from "./ShapeRotation.ts";

/** The buttons of a device drawn in code and the soft shadow of its body, as a share of its longer side. */
const GENERIC_DEVICE_OVERHANG = 0.03;

/** The box around the turned frame. */
export function aabb({ x, y, width, height, rotation }: ShapeFields): Bounds {
  if (rotation === 0) return { minX: x, minY: y, maxX: x + width, maxY: y + height };
  const radians = (rotation * Math.PI) / 180;
  const [cos, sin] = [Math.abs(Math.cos(radians)), Math.abs(Math.sin(radians))];
  const halfWidth = (width * cos + height * sin) / 2;
  const halfHeight = (width * sin + height * cos) / 2;
  const [centerX, centerY] = [x + width / 2, y + height / 2];
  return {
    minX: centerX - halfWidth,
    minY: centerY - halfHeight,
    maxX: centerX + halfWidth,
    maxY: centerY + halfHeight,
  };
}

/** The box around all that is drawn of the shape, its shadow included. */
export function visualAABB(shape: ShapeFields): Bounds {
  const overhang = drawnOverhang(shape);
  const { minX, minY, maxX, maxY } = aabb({
    ...shape,
    x: shape.x - overhang,
    y: shape.y - overhang,
    width: shape.width + 2 * overhang,
    height: shape.height + 2 * overhang,
  });
  const { shadow, rotation } = shape;
  if (!ShadowConfig.isActive(shadow)) return { minX, minY, maxX, maxY };
  const blur = ShadowConfig.REACH_PER_RADIUS * ShadowConfig.resolvedRadius(shadow);
  const offset = ShapeRotation.toCanvas(
    { x: ShadowConfig.resolvedOffsetX(shadow), y: ShadowConfig.resolvedOffsetY(shadow) },
    rotation,
  );
  return {
    minX: minX + Math.min(0, offset.x - blur),
    minY: minY + Math.min(0, offset.y - blur),
    maxX: maxX + Math.max(0, offset.x + blur),
    maxY: maxY + Math.max(0, offset.y + blur),
  };
}

/** How far the drawing of the shape itself goes beyond its frame. */
function drawnOverhang(shape: ShapeFields): number {
  if (shape.type === "text") {
    const plate = shape.textBackgroundColorData ? (shape.textBackgroundPadding ?? 0) : 0;
    const outline = shape.outlineColorData ? (shape.outlineWidth ?? 0) : 0;
    return Math.max(0, plate, outline);
  }
  // Pictures of real devices hold all that they show.
  const isGeneric = shape.type === "device" && shape.deviceFrameId === undefined;
  return isGeneric && shape.deviceCategory !== "invisible"
    ? GENERIC_DEVICE_OVERHANG * Math.max(shape.width, shape.height)
    : 0;
}
