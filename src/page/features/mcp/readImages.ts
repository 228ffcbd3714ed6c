import { failureText } from "#domain/core/failureText.ts";
import { type PixelSize, pngFromImageFile } from "#page/lib/imageFiles.ts";

export type NamedPicture = PixelSize & {
  /** A PNG. */
  readonly data: Uint8Array;
};

/** The picture files that a call names, by path; for one that can't be used, why, where it is known. */
export type NamedPictures = ReadonlyMap<string, NamedPicture | string | undefined>;

export async function readImages(callId: string, paths: Iterable<string>): Promise<NamedPictures> {
  const pictures = new Map<string, NamedPicture | string | undefined>();
  for (const path of new Set(paths)) pictures.set(path, await readImage(callId, path));
  return pictures;
}

async function readImage(callId: string, path: string): Promise<NamedPicture | string | undefined> {
  // The edit that needs the picture tells the agent.
  const bytes = await host.readMcpFile(callId, path).catch(() => undefined);
  if (!bytes) return undefined;
  // TIFF is the one kind that is decoded by its name.
  const type = /\.tiff?$/i.test(path) ? "image/tiff" : "";
  return await pngFromImageFile(new Blob([new Uint8Array(bytes)], { type })).catch(failureText);
}
