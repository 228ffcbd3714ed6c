import type { Point } from "#domain/core/geometry.ts";

/** Maps a point of the window to row units, kept inside the row. */
export type ToModel = (clientX: number, clientY: number) => Point;

/** The pointer as it was last heard of. The page may scroll under it. */
export interface PointerState {
  readonly clientX: number;
  readonly clientY: number;
  readonly shiftKey: boolean;
  readonly altKey: boolean;
}

interface Press {
  readonly pointerId: number;
  readonly strip: Element;
  /** Where the pointer went down, in row units. */
  readonly start: Point;
  last: PointerState;
}

export interface ShapePress extends Press {
  readonly kind: "shape";
  readonly shapeId: string;
  /** The press landed on one of several selected shapes; a click leaves it alone selected. */
  readonly collapse: boolean;
  isDragging: boolean;
}

export interface EmptyPress extends Press {
  readonly kind: "empty";
  readonly origin: Point;
  readonly isAdditive: boolean;
  isSweeping: boolean;
}

interface ResizePress extends Press {
  readonly kind: "resize";
}

interface RotatePress extends Press {
  readonly kind: "rotate";
  /** The knob from the shape's centre at the press, in row units. */
  readonly from: Point;
}

/** What the pointer that is down on a row's canvas does. */
export type CanvasPress = ShapePress | EmptyPress | ResizePress | RotatePress;
