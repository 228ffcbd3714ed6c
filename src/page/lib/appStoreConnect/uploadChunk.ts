/*
 * Sends a chunk of a staged file through the host and lets a signal stop it midway.
 */
import type { ASCScreenshotApi } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotApi.ts";
import { unwrapped } from "./unwrapped.ts";

/** An abort ends the transfer on the host's side, too. */
export function uploadChunk(demo: boolean): ASCScreenshotApi["uploadChunk"] {
  return async (operation, file, signal) => {
    const stop = () => host.appStoreConnect.stopUpload(file);
    signal?.addEventListener("abort", stop);
    try {
      await unwrapped(host.appStoreConnect.uploadChunk(operation, file, demo));
    } finally {
      signal?.removeEventListener("abort", stop);
      // Thrown from `finally`, the abort replaces the host's own error, so callers see a cancel
      // and not a failed upload.
      signal?.throwIfAborted();
    }
  };
}
