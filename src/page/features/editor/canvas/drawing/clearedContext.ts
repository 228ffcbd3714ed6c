/** Other browsers get canvases of their pictures' size. */
const SHOWS_PARTS = CSS.supports("object-view-box", "inset(0)");

/** Each side of a new canvas has room for the next zoom step, which is 1.25 times as large at 100 %. */
const ROOM = 1.25;

/** How many times more pixels a canvas may have than it shows: half the zoom still leaves it be. */
const MAX_SPARE = 7;

/** Larger ones get no room, which would take too much memory. */
const MOST_PIXELS_WITH_ROOM = 2 ** 20;

/**
 * Empties the canvas for a picture of so many pixels, and lets it show just those. Zoomed in and out
 * it keeps its size: a new one takes fresh memory, which can take longer than the drawing.
 */
export function clearedContext(
  canvas: HTMLCanvasElement,
  columns: number,
  lines: number,
): CanvasRenderingContext2D | null {
  const pixels = columns * lines;
  const fits = canvas.width >= columns && canvas.height >= lines;
  if (!SHOWS_PARTS || !fits || canvas.width * canvas.height > MAX_SPARE * pixels) {
    const room = SHOWS_PARTS && pixels <= MOST_PIXELS_WITH_ROOM ? ROOM : 1;
    resize(canvas, Math.ceil(columns * room), Math.ceil(lines * room));
  }
  const [right, bottom] = [canvas.width - columns, canvas.height - lines];
  canvas.style.setProperty("object-view-box", `inset(0 ${right}px ${bottom}px 0)`);
  const context = canvas.getContext("2d");
  context?.reset();
  return context;
}

/** Even the same size, given anew, would take fresh memory. */
function resize(canvas: HTMLCanvasElement, width: number, height: number): void {
  if (canvas.width !== width) canvas.width = width;
  if (canvas.height !== height) canvas.height = height;
}
