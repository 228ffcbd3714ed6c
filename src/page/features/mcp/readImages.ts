import { type PixelSize, pngFromImageFile } from "#page/lib/imageFiles.ts";

export type NamedPicture = PixelSize & {
  /** A PNG. */
  readonly data: Uint8Array;
};

/**
 * The picture files that a call names, by path; undefined for one that can't be read or is no
 * picture.
 */
export async function readImages(
  callId: string,
  paths: Iterable<string>,
): Promise<ReadonlyMap<string, NamedPicture | undefined>> {
  const pictures = new Map<string, NamedPicture | undefined>();
  for (const path of new Set(paths)) pictures.set(path, await readImage(callId, path));
  return pictures;
}

async function readImage(callId: string, path: string): Promise<NamedPicture | undefined> {
  try {
    const bytes = new Uint8Array(await host.readMcpFile(callId, path));
    // TIFF is the one kind that is decoded by its name.
    const type = /\.tiff?$/i.test(path) ? "image/tiff" : "";
    const picture = await pngFromImageFile(new Blob([bytes], { type }));
    return isWhole(picture.data) ? picture : undefined;
  } catch {
    // The edit that needs the picture tells the agent.
    return undefined;
  }
}

const PNG_SIGNATURE_BYTES = 8;
/** The length, name and checksum of a chunk, around its data. */
const CHUNK_FRAME_BYTES = 12;
const LAST_CHUNK = 0x49454e44;

/**
 * Whether the PNG has its last chunk. Agents name captures that are still being written, and the
 * browser draws what there is of them.
 */
function isWhole(png: Uint8Array): boolean {
  const view = new DataView(png.buffer, png.byteOffset, png.byteLength);
  let offset = PNG_SIGNATURE_BYTES;
  while (offset + CHUNK_FRAME_BYTES <= png.length) {
    if (view.getUint32(offset + 4) === LAST_CHUNK) return true;
    offset += CHUNK_FRAME_BYTES + view.getUint32(offset);
  }
  return false;
}
