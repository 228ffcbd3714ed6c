import type { Offset, Point } from "../core/geometry.ts";
import { roundedHalfAway } from "../core/numbers.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { ShapeRotation } from "../document/shapes/ShapeRotation.ts";

/** Degrees between the angles that a held Shift lands on. */
const SNAP_STEP = 15;

/** Turning a shape by the knob on a stem above its top edge. */
export const RotateGeometry = { knobLocal, knobOffset, delta, snappedDelta };

/** The knob from the shape's centre, in the shape's own axes. */
function knobLocal(shape: CanvasShapeModel, stem: number): Point {
  return { x: 0, y: -(shape.height / 2 + stem) };
}

/** The knob from the shape's centre, in canvas axes. */
function knobOffset(shape: CanvasShapeModel, stem: number): Point {
  return ShapeRotation.toCanvas(knobLocal(shape, stem), shape.rotation);
}

/**
 * Degrees swept about the centre by a pointer that went down at `from` and travelled on. It jumps by
 * 360 where the pointer crosses the line to the left of the centre.
 */
function delta(from: Point, translation: Offset): number {
  return degreesOf(from.x + translation.dx, from.y + translation.dy) - degreesOf(from.x, from.y);
}

/** The turn changed so that the shape ends on a multiple of `SNAP_STEP`. */
function snappedDelta(base: number, turn: number): number {
  return roundedHalfAway((base + turn) / SNAP_STEP) * SNAP_STEP - base;
}

function degreesOf(x: number, y: number): number {
  return (Math.atan2(y, x) * 180) / Math.PI;
}
