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
    return await pngFromImageFile(new Blob([bytes], { type }));
  } catch {
    // The edit that needs the picture tells the agent.
    return undefined;
  }
}
