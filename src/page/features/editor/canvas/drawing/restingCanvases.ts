/**
 * Canvases that were scrolled out of view keep their pictures, to show them at once when they come
 * back; but only the last ones, or a large project would fill the memory.
 */

/** Room for 45 screenshots at 100 % on a dense screen: the browser takes up to three times as much. */
const MOST_BYTES = 128 * 2 ** 20;

/** What is told when a canvas's picture is gone. The one that has rested longest is the first. */
const resting = new Map<HTMLCanvasElement, () => void>();

/**
 * Lets the canvas rest until the answer is called. Its picture may go meanwhile.
 */
export function rest(canvas: HTMLCanvasElement, onGone: () => void): () => void {
  resting.set(canvas, onGone);
  let bytes = [...resting.keys()].reduce((sum, one) => sum + bytesOf(one), 0);
  for (const [oldest, tell] of resting) {
    if (bytes <= MOST_BYTES) break;
    bytes -= bytesOf(oldest);
    resting.delete(oldest);
    dropPixels(oldest);
    tell();
  }
  return () => void resting.delete(canvas);
}

/** Frees the memory at once: the garbage collector doesn't see how large they are. */
export function dropPixels(canvas: HTMLCanvasElement): void {
  canvas.width = 0;
  canvas.height = 0;
}

/** Whether it was never drawn, or has lost its picture since. */
export function isEmpty(canvas: HTMLCanvasElement): boolean {
  return canvas.width === 0;
}

function bytesOf({ width, height }: HTMLCanvasElement): number {
  return 4 * width * height;
}
