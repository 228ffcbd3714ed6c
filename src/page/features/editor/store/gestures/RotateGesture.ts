import { RotateGeometry } from "#domain/canvas/RotateGeometry.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import {
  type Gesture,
  type GestureStart,
  type GestureStep,
  shapeStep,
  staysInReach,
  UNCHANGED,
} from "./Gesture.ts";

/** Turns the pressed shape around its centre. */
export interface RotateGesture extends Gesture {
  readonly kind: "rotate";
  /** The turn in degrees. */
  readonly delta: number;
}

export const RotateGesture = { begin, update, step };

function begin(start: GestureStart): RotateGesture {
  return { ...start, ...UNCHANGED, kind: "rotate", delta: 0 };
}

function update(gesture: RotateGesture, turn: number, snaps: boolean): RotateGesture {
  const { shape } = gesture;
  const delta = snaps ? RotateGeometry.snappedDelta(shape.rotation, turn) : turn;
  const shown = turned(shape, delta);
  if (delta === gesture.delta || !staysInReach(gesture, shown)) return gesture;
  return { ...gesture, delta, shown: [shown] };
}

function step(gesture: RotateGesture): GestureStep | undefined {
  const { delta } = gesture;
  return delta === 0 ? undefined : shapeStep(gesture, (current) => turned(current, delta));
}

function turned(shape: CanvasShapeModel, degrees: number): CanvasShapeModel {
  return {
    ...shape,
    rotation: CanvasShapeModel.normalizedRotation(shape.rotation + degrees),
  };
}
