/** How many times more pixels a canvas may have than it shows. */
const MAX_SPARE = 4;

/**
 * Empties the canvas for a picture of so many pixels, and lets it show just those. Zoomed out and in
 * again it keeps its size: a new one takes fresh memory, which can take longer than the drawing.
 */
export function clearedContext(
  canvas: HTMLCanvasElement,
  columns: number,
  lines: number,
): CanvasRenderingContext2D | null {
  const fits = canvas.width >= columns && canvas.height >= lines;
  // Never set before the first picture, nor where browsers can't show a part of a canvas.
  const showsPart = canvas.style.getPropertyValue("object-view-box") !== "";
  if (!showsPart || !fits || canvas.width * canvas.height > MAX_SPARE * columns * lines) {
    // Even the same size, given anew, would take fresh memory.
    if (canvas.width !== columns) canvas.width = columns;
    if (canvas.height !== lines) canvas.height = lines;
  }
  const [right, bottom] = [canvas.width - columns, canvas.height - lines];
  canvas.style.setProperty("object-view-box", `inset(0 ${right}px ${bottom}px 0)`);
  const context = canvas.getContext("2d");
  context?.reset();
  return context;
}
