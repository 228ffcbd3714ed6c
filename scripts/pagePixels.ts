/** Hands pixels from a page in the browser to the script that opened it. */

declare global {
  /** The RGBA pixels of the picture at an address, deflated. */
  var pixelsOf: (address: string) => Promise<Uint8Array>;
}

globalThis.pixelsOf = async (address) => {
  const image = new Image();
  image.src = address;
  await image.decode();
  const context = new OffscreenCanvas(image.width, image.height).getContext("2d")!;
  context.drawImage(image, 0, 0);
  return deflated(context.getImageData(0, 0, image.width, image.height));
};

export async function deflated({ data }: ImageData): Promise<Uint8Array> {
  const stream = new Blob([data]).stream().pipeThrough(new CompressionStream("deflate"));
  return new Uint8Array(await new Response(stream).arrayBuffer());
}
