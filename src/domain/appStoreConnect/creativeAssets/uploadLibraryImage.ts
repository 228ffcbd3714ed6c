import { WordedError } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import { deleteOrGone } from "#domain/store/deleteOrGone.ts";
import { ASCLibraryImage } from "../records/ASCLibraryImage.ts";
import type { ASCAssetLibraryApi } from "./ASCAssetLibraryApi.ts";
import { AssetSlot } from "./AssetSlot.ts";

export interface LibrarySettings {
  readonly api: ASCAssetLibraryApi;
  readonly libraryId: string;
  /** How long the library may work on a new picture before it is placed all the same. */
  readonly processingTimeoutMs: number;
  readonly pollIntervalMs: number;
  readonly sleep: (ms: number) => Promise<void>;
  readonly uniqueSuffix: () => string;
  readonly signal?: AbortSignal;
}

/** The id of the library's picture with the slot's bytes, uploaded unless it is there already. */
export async function uploadLibraryImage(
  settings: LibrarySettings,
  { file, rowLabel }: AssetSlot,
): Promise<string> {
  const { api, libraryId, signal } = settings;
  const fileName = AssetSlot.fileName(file.md5);
  const name = AssetSlot.referenceName(rowLabel, file.md5);
  const { imageId, isNameTaken } = await findLibraryImage(settings, fileName, name);
  if (imageId !== undefined) return imageId;

  signal?.throwIfAborted();
  const freeName = isNameTaken ? `${name} · ${settings.uniqueSuffix()}` : name;
  const image = await api.reserveLibraryImage(libraryId, fileName, file.fileSize, freeName);
  const orDelete = async (work: () => Promise<void>): Promise<void> => {
    try {
      await work();
    } catch (error) {
      await tryToDelete(api, image.id);
      throw error;
    }
  };
  await orDelete(async () => {
    for (const operation of image.attributes.uploadOperations ?? []) {
      signal?.throwIfAborted();
      await api.uploadChunk(operation, file, signal);
    }
    signal?.throwIfAborted();
  });
  await commit(api, image.id);
  await orDelete(() => untilProcessed(settings, image.id, rowLabel));
  return image.id;
}

/** One that seems to fail may have arrived: only the image tells whether it is to be deleted. */
async function commit(api: ASCAssetLibraryApi, imageId: string): Promise<void> {
  try {
    await api.commitLibraryImage(imageId);
  } catch (error) {
    const image = await api.libraryImage(imageId).catch(() => undefined);
    const { state = "AWAITING_UPLOAD" } = image?.attributes ?? {};
    if (state !== "AWAITING_UPLOAD") return;
    if (image) await tryToDelete(api, imageId);
    throw error;
  }
}

interface Found {
  readonly imageId?: string;
  readonly isNameTaken: boolean;
}

/** What earlier uploads left under the name: a picture to use again, or leftovers to clear. */
async function findLibraryImage(
  { api, libraryId, signal }: LibrarySettings,
  fileName: string,
  referenceName: string,
): Promise<Found> {
  let isNameTaken = false;
  for (const { id, attributes } of await api.libraryImages(libraryId, referenceName)) {
    signal?.throwIfAborted();
    const { state = "AWAITING_UPLOAD" } = attributes;
    const matches = attributes.fileName === fileName;
    if (state === "FAILED" || state === "REJECTED") {
      if (!(await tryToDelete(api, id))) isNameTaken = true;
    } else if (state === "AWAITING_UPLOAD") {
      if (await tryToDelete(api, id)) continue;
      if (matches) return { imageId: id, isNameTaken };
      isNameTaken = true;
    } else if (state === "ARCHIVED" || !matches) {
      isNameTaken = true;
    } else {
      return { imageId: id, isNameTaken };
    }
  }
  return { isNameTaken };
}

/** Whether the picture is gone. The store keeps those that are in use, which is no failure here. */
export async function tryToDelete(api: ASCAssetLibraryApi, imageId: string): Promise<boolean> {
  try {
    await deleteOrGone(api.deleteLibraryImage(imageId));
    return true;
  } catch {
    return false;
  }
}

async function untilProcessed(
  { api, processingTimeoutMs, pollIntervalMs, sleep }: LibrarySettings,
  imageId: string,
  rowLabel: string,
): Promise<void> {
  for (let waited = 0; waited <= processingTimeoutMs; waited += pollIntervalMs) {
    if (waited > 0) await sleep(pollIntervalMs);
    const image = await api.libraryImage(imageId);
    const { state = "" } = image.attributes;
    if (state === "FAILED" || state === "REJECTED") {
      const reason = ASCLibraryImage.stateMessage(image);
      throw new WordedError(
        reason
          ? wording("App Store Connect could not process the image for %@: %@", rowLabel, reason)
          : wording("App Store Connect could not process the image for %@.", rowLabel),
      );
    }
    if (state !== "AWAITING_UPLOAD" && state !== "UPLOAD_COMPLETE") return;
  }
}
