/** What the view of a row offers the store. */
export interface RowViewport {
  /** The x, in row units, of the middle of what is visible of the row. */
  readonly visibleCenterX: () => number;
  readonly scrollToTemplate: (index: number) => void;
}
