/** A drawn picture on its way to the host, which writes it to a file. */
export type EncodedImage = PngPixels | JpegFile;

/** Pixels for a PNG without alpha, which the host encodes. */
export interface PngPixels {
  readonly format: "png";
  readonly width: number;
  readonly height: number;
  /** Red, green, blue and alpha of each pixel, rows from the top. Every alpha is 255. */
  readonly rgba: Uint8Array | Uint8ClampedArray;
}

/** A finished file, which the host writes as it is. */
export interface PictureFile {
  readonly format: "png" | "jpeg";
  readonly bytes: Uint8Array;
}

export interface JpegFile {
  readonly format: "jpeg";
  readonly bytes: Uint8Array;
}
