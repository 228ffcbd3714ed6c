/** Plain shapes of the plane, y growing downward. */

export interface Point {
  readonly x: number;
  readonly y: number;
}

export interface Size {
  readonly width: number;
  readonly height: number;
}

export interface Rect extends Point, Size {}

/** A travel, as a pointer makes it. */
export interface Offset {
  readonly dx: number;
  readonly dy: number;
}
