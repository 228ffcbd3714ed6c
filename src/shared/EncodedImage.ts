/** A drawn picture as a finished file, which the host writes as it is. */
export interface EncodedImage {
  /** A PNG is one without an alpha channel: stores refuse others. */
  readonly format: "png" | "jpeg";
  readonly bytes: Uint8Array;
}
