import type { Size } from "#domain/core/geometry.ts";
import type { LoadedImage } from "./LoadedImage.ts";

/**
 * Decodes the picture at an address; nothing when it can't be. One that is larger than the room is
 * kept smaller, but still laid out by its natural size.
 */
export async function loadImage(address: string, room?: Size): Promise<LoadedImage | undefined> {
  const picture = new Image();
  // Without this, a picture from another origin would make a canvas unreadable.
  picture.crossOrigin = "anonymous";
  picture.src = address;
  try {
    await picture.decode();
    const { naturalWidth: width, naturalHeight: height } = picture;
    const scale = room ? Math.min(room.width / width, room.height / height) : 1;
    const source = scale < 1 ? await scaledDown(picture, scale) : picture;
    return { source, width, height };
  } catch {
    return undefined;
  }
}

function scaledDown(picture: HTMLImageElement, scale: number): Promise<ImageBitmap> {
  return createImageBitmap(picture, {
    resizeWidth: Math.max(1, Math.round(picture.naturalWidth * scale)),
    resizeHeight: Math.max(1, Math.round(picture.naturalHeight * scale)),
    resizeQuality: "high",
  });
}

/** A decoded picture with its address in the page, which whoever holds it revokes in the end. */
export interface ImageBlob extends LoadedImage {
  readonly address: string;
}

/** Decodes the bytes of a picture file; nothing when they are none. */
export async function loadImageBlob(bytes: BlobPart): Promise<ImageBlob | undefined> {
  const address = URL.createObjectURL(new Blob([bytes]));
  const image = await loadImage(address);
  if (image) return { ...image, address };
  URL.revokeObjectURL(address);
  return undefined;
}
