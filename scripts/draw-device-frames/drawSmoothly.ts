/** Samples a side for each pixel: edges and fine textures come out even at any slope. */
const SAMPLES = 4;
/** Rows drawn at a time, which bounds the size of the enlarged surface. */
const BAND_HEIGHT = 256;
/** Rows drawn above and below each band and dropped: shadows come from what the surface holds. */
const MARGIN = 96;

export interface Rows {
  readonly from: number;
  readonly to: number;
}

/** These rows of the picture that `draw` paints, drawn enlarged and reduced again. */
export function drawSmoothly(
  width: number,
  rows: Rows,
  draw: (surface: CanvasRenderingContext2D) => void,
): ImageData {
  const canvas = document.createElement("canvas");
  canvas.width = width * SAMPLES;
  canvas.height = (BAND_HEIGHT + 2 * MARGIN) * SAMPLES;
  const surface = canvas.getContext("2d", { willReadFrequently: true })!;
  const picture = new ImageData(width, rows.to - rows.from);
  for (let top = rows.from; top < rows.to; top += BAND_HEIGHT) {
    surface.resetTransform();
    surface.clearRect(0, 0, canvas.width, canvas.height);
    surface.setTransform(SAMPLES, 0, 0, SAMPLES, 0, (MARGIN - top) * SAMPLES);
    surface.save();
    draw(surface);
    surface.restore();
    const height = Math.min(BAND_HEIGHT, rows.to - top);
    const samples = surface.getImageData(0, MARGIN * SAMPLES, canvas.width, height * SAMPLES);
    const start = (top - rows.from) * width * 4;
    reduce(samples.data, picture.data.subarray(start, start + height * width * 4), width);
  }
  return picture;
}

/** The mean colour of the samples of each pixel, weighed by their opacity. */
function reduce(samples: Uint8ClampedArray, pixels: Uint8ClampedArray, width: number): void {
  const stride = width * SAMPLES * 4;
  for (let pixel = 0; pixel * 4 < pixels.length; pixel++) {
    const first = Math.floor(pixel / width) * SAMPLES * stride + (pixel % width) * SAMPLES * 4;
    let [red, green, blue, alpha] = [0, 0, 0, 0];
    for (let row = 0; row < SAMPLES; row++) {
      const start = first + row * stride;
      for (let at = start; at < start + SAMPLES * 4; at += 4) {
        const opacity = samples[at + 3]!;
        if (opacity === 0) continue;
        red += samples[at]! * opacity;
        green += samples[at + 1]! * opacity;
        blue += samples[at + 2]! * opacity;
        alpha += opacity;
      }
    }
    const opacity = Math.round(alpha / (SAMPLES * SAMPLES));
    if (opacity === 0) continue;
    pixels[pixel * 4] = Math.round(red / alpha);
    pixels[pixel * 4 + 1] = Math.round(green / alpha);
    pixels[pixel * 4 + 2] = Math.round(blue / alpha);
    pixels[pixel * 4 + 3] = opacity;
  }
}
