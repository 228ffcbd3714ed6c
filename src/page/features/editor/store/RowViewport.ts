import type { Rect } from "#domain/core/geometry.ts";

/** What the view of a row offers the store. */
export interface RowViewport {
  /** The x, in row units, of the middle of what is visible of the row. */
  readonly visibleCenterX: () => number;
  /** Whether that x of the row is visible. */
  readonly shows: (x: number) => boolean;
  readonly scrollToTemplate: (index: number) => void;
  /** Scrolls no further than it takes to see the place, with handles around it. */
  readonly reveal: (place: Rect) => void;
}
