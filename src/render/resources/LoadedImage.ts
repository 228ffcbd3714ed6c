/** A decoded picture. */
export interface LoadedImage {
  /** What is drawn; it may have been scaled down. */
  readonly source: CanvasImageSource;
  /** The natural size, by which the picture is always laid out. */
  readonly width: number;
  readonly height: number;
}
