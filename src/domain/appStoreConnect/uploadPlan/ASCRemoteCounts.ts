import type { RemoteScreenshotCounts } from "#domain/store/StoreRemoteScreenshotStatus.ts";

/**
 * The screenshots that the store has, by the id of the localization and then by the display type's
 * value in the store. A localization without an entry is unknown, not empty.
 */
export type ASCRemoteCounts = Readonly<Record<string, RemoteScreenshotCounts | undefined>>;
