import type { ASCAppScreenshot } from "../records/ASCAppScreenshot.ts";
import type { ASCAppScreenshotSet } from "../records/ASCAppScreenshotSet.ts";
import type { ASCScreenshotSetParent } from "../ASCScreenshotSetParent.ts";
import type { ASCUploadOperation } from "../records/ASCUploadOperation.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";

/** A lookup that the caller repeats itself is tried once. */
export interface PollOptions {
  readonly singleAttempt?: boolean;
}

/** What a screenshot sync asks of the store; each call fails with a `StoreCallError`. */
export interface ASCScreenshotApi {
  listScreenshotSets(parent: ASCScreenshotSetParent): Promise<readonly ASCAppScreenshotSet[]>;
  createScreenshotSet(
    parent: ASCScreenshotSetParent,
    displayType: string,
  ): Promise<ASCAppScreenshotSet>;
  listScreenshots(setId: string, poll?: PollOptions): Promise<readonly ASCAppScreenshot[]>;
  screenshot(screenshotId: string, poll?: PollOptions): Promise<ASCAppScreenshot>;
  /** The ids of the set's screenshots. */
  listScreenshotOrder(setId: string): Promise<readonly string[]>;
  setScreenshotOrder(setId: string, screenshotIds: readonly string[]): Promise<void>;
  deleteScreenshot(screenshotId: string): Promise<void>;
  /** The new screenshot tells where its bytes go. */
  reserveScreenshot(setId: string, fileName: string, fileSize: number): Promise<ASCAppScreenshot>;
  /** Sends the part of the file that the operation names. */
  uploadChunk(
    operation: ASCUploadOperation,
    file: StagedScreenshotFile,
    signal?: AbortSignal,
  ): Promise<void>;
  /** Says that all bytes are sent. */
  commitScreenshot(screenshotId: string, file: StagedScreenshotFile): Promise<void>;
}

/** Writes to the upload log. */
export type ASCSyncLog = (
  message: string,
  details?: Readonly<Record<string, string | number | boolean>>,
  error?: unknown,
) => void;
