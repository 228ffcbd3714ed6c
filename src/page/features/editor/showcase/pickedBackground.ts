import { type ImageBlob, loadImageBlob } from "#render/resources/loadImage.ts";

/** The background picture that was picked for showcase sheets; it belongs to no project. */
export interface PickedBackground {
  readonly png: Uint8Array<ArrayBuffer>;
  readonly image: ImageBlob;
}

/** Nothing when the bytes are no picture. */
export async function pickedBackground(
  png: Uint8Array<ArrayBuffer>,
): Promise<PickedBackground | undefined> {
  const image = await loadImageBlob(png);
  return image && { png, image };
}
