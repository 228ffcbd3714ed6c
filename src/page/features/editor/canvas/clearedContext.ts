/** How much wider and taller a canvas becomes than a picture that no longer fits it. */
const ROOM = 1.25;
/** How many times more pixels a canvas may have than it shows. */
const MAX_SPARE = 4;

/**
 * Empties the canvas for a picture of so many pixels, and lets it show just those. Most steps of the
 * zoom leave the canvas its size: a new one takes fresh memory, which can take longer than drawing.
 */
export function clearedContext(
  canvas: HTMLCanvasElement,
  columns: number,
  lines: number,
): CanvasRenderingContext2D | null {
  const fits = canvas.width >= columns && canvas.height >= lines;
  // Never set before the first picture, nor where browsers can't show a part of a canvas.
  const showsPart = canvas.style.getPropertyValue("object-view-box") !== "";
  if (!showsPart) {
    resize(canvas, columns, lines);
  } else if (!fits || canvas.width * canvas.height > MAX_SPARE * columns * lines) {
    resize(canvas, Math.ceil(ROOM * columns), Math.ceil(ROOM * lines));
  }
  const [right, bottom] = [canvas.width - columns, canvas.height - lines];
  canvas.style.setProperty("object-view-box", `inset(0 ${right}px ${bottom}px 0)`);
  const context = canvas.getContext("2d");
  context?.reset();
  return context;
}

/** Even the same size, given anew, would cost as much as another one. */
function resize(canvas: HTMLCanvasElement, width: number, height: number): void {
  if (canvas.width !== width) canvas.width = width;
  if (canvas.height !== height) canvas.height = height;
}
