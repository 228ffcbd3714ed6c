/** Where drawings land: a canvas of the page, or one that only exists in memory. */
export type DrawingContext = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;
