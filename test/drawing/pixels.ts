/** What a test sees of a drawing in a browser. */
import type { DrawingContext } from "#render/DrawingContext.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";

export function surface(width: number, height: number): DrawingContext {
  const canvas = document.createElement("canvas");
  canvas.width = width;
  canvas.height = height;
  return canvas.getContext("2d", { willReadFrequently: true })!;
}

/** Red, green, blue and alpha of the pixel that holds the point, each 0 to 255. */
export function pixelAt(context: DrawingContext, x: number, y: number): number[] {
  return [...context.getImageData(Math.floor(x), Math.floor(y), 1, 1).data];
}

/** The box of the pixels that are at least half covered. */
export function inkBounds(context: DrawingContext) {
  const { width, height } = context.canvas;
  const { data } = context.getImageData(0, 0, width, height);
  const bounds = { left: width, top: height, right: 0, bottom: 0 };
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      if (data[4 * (y * width + x) + 3]! < 128) continue;
      bounds.left = Math.min(bounds.left, x);
      bounds.top = Math.min(bounds.top, y);
      bounds.right = Math.max(bounds.right, x + 1);
      bounds.bottom = Math.max(bounds.bottom, y + 1);
    }
  }
  return bounds;
}

/** A picture of one colour, or of several side by side, as a drawing is given it. */
export function pictureOf(width: number, height: number, ...colors: readonly string[]) {
  const context = surface(width, height);
  for (const [i, color] of colors.entries()) {
    context.fillStyle = color;
    context.fillRect((i * width) / colors.length, 0, width / colors.length, height);
  }
  return { source: context.canvas, width, height };
}

/** The pixels of a picture file. */
export async function decoded({ bytes }: Pick<EncodedImage, "bytes">): Promise<ImageData> {
  const picture = await createImageBitmap(new Blob([new Uint8Array(bytes)]));
  const context = surface(picture.width, picture.height);
  context.drawImage(picture, 0, 0);
  return context.getImageData(0, 0, picture.width, picture.height);
}
