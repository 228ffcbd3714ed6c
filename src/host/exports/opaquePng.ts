import type { EncodedImage } from "#shared/EncodedImage.ts";

const SIGNATURE = Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]);
/** Where the header tells the bits of a colour and the kind of colours. */
const DEPTH_AT = 24;
const TRUECOLOUR = 2;

/**
 * The file of a drawn picture, if that is a PNG of 8 bits a colour without an alpha channel: the App
 * Store takes no others. The refusal tells where it was to go.
 */
export function opaquePng(image: Partial<EncodedImage> | null | undefined, refusal: string) {
  const bytes = image?.format === "png" ? image.bytes : undefined;
  if (bytes instanceof Uint8Array && isOpaquePng(bytes)) return bytes;
  throw new Error(refusal);
}

function isOpaquePng(bytes: Uint8Array): boolean {
  return (
    SIGNATURE.equals(bytes.subarray(0, SIGNATURE.length)) &&
    bytes[DEPTH_AT] === 8 &&
    bytes[DEPTH_AT + 1] === TRUECOLOUR
  );
}
