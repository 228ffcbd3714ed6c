/** A PNG no longer than the limit on either side; null for what is no picture. */
export async function makeThumbnail(
  picture: Blob,
  maxDimension: number,
): Promise<Uint8Array | null> {
  const image = await createImageBitmap(picture).catch(() => null);
  if (!image) return null;
  const scale = Math.min(1, maxDimension / Math.max(image.width, image.height));
  const edge = (length: number): number => Math.max(1, Math.round(length * scale));
  const canvas = new OffscreenCanvas(edge(image.width), edge(image.height));
  const context = canvas.getContext("2d")!;
  context.imageSmoothingQuality = "high";
  context.drawImage(image, 0, 0, canvas.width, canvas.height);
  image.close();
  const png = await canvas.convertToBlob();
  return new Uint8Array(await png.arrayBuffer());
}
