/** The tallest screenshot on screen at 100 %. */
const MAX_DISPLAY_HEIGHT = 500;

/** The screen pixels that a row unit takes; at 100 % never more than one. */
export function displayScale(templateHeight: number, zoom: number): number {
  return Math.min(1, MAX_DISPLAY_HEIGHT / templateHeight) * zoom;
}
