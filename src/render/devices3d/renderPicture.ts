import type { PerspectiveCamera, Scene, WebGLRenderer } from "three";
import type { Size } from "#domain/core/geometry.ts";

/** The renderer's canvas is square, with sides of so many pixels. */
const TILE = 1024;

/**
 * A picture of the scene, drawn in tiles: a renderer whose canvas changes its size needs longer for
 * that than for the picture. It is copied out of the graphics driver, which may lose it and would
 * hold up whoever draws it.
 */
export function renderPicture(
  renderer: WebGLRenderer,
  scene: Scene,
  camera: PerspectiveCamera,
  { width, height }: Size,
): Promise<ImageBitmap> {
  const gl = renderer.getContext();
  const picture = new ImageData(width, height);
  const pixels = new Uint8Array(4 * TILE * TILE);
  if (renderer.domElement.width !== TILE) renderer.setSize(TILE, TILE, false);
  renderer.setScissorTest(true);
  for (let top = 0; top < height; top += TILE) {
    for (let left = 0; left < width; left += TILE) {
      const columns = Math.min(TILE, width - left);
      const lines = Math.min(TILE, height - top);
      renderer.setViewport(0, 0, columns, lines);
      renderer.setScissor(0, 0, columns, lines);
      camera.setViewOffset(width, height, left, top, columns, lines);
      renderer.render(scene, camera);
      gl.readPixels(0, 0, columns, lines, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
      for (let line = 0; line < lines; line++) {
        // The driver counts lines from the bottom.
        const start = 4 * (lines - 1 - line) * columns;
        const row = pixels.subarray(start, start + 4 * columns);
        picture.data.set(row, 4 * ((top + line) * width + left));
      }
    }
  }
  camera.clearViewOffset();
  divideByAlpha(picture.data);
  return createImageBitmap(picture);
}

/** Along edges the driver has colours multiplied by their opacity, which a picture has not. */
function divideByAlpha(data: Uint8ClampedArray): void {
  for (let index = 3; index < data.length; index += 4) {
    const alpha = data[index]!;
    if (alpha === 0 || alpha === 255) continue;
    for (let channel = index - 3; channel < index; channel++) {
      data[channel] = (data[channel]! * 255) / alpha;
    }
  }
}
