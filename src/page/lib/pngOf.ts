/** A decoded picture as a PNG file. */
export function pngOf(picture: ImageBitmap): Promise<Blob> {
  const surface = new OffscreenCanvas(picture.width, picture.height);
  const context = surface.getContext("2d");
  if (!context) throw new Error("No 2D context");
  context.drawImage(picture, 0, 0);
  return surface.convertToBlob({ type: "image/png" });
}
