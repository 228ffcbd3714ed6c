import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import type { ASCAppScreenshot } from "../records/ASCAppScreenshot.ts";
import type { ASCScreenshotApi, ASCSyncLog } from "./ASCScreenshotApi.ts";
import type { ASCScreenshotSetWriter } from "./createASCScreenshotSetWriter.ts";

/** Where drawn screenshots wait for their upload. */
export interface ASCScreenshotFiles {
  beginSession(): Promise<string>;
  /** Deletes the session's files too. */
  discardSession(sessionId: string): Promise<void>;
  /** Whether the file is still there as it was staged. */
  verify(file: StagedScreenshotFile): Promise<boolean>;
  /** Keeps a small picture of a screenshot of the store. */
  download(sessionId: string, screenshot: ASCAppScreenshot): Promise<StagedScreenshotFile>;
  /** A file that looks the same and has other bytes. */
  demoRemovedCopy(sessionId: string, file: StagedScreenshotFile): Promise<StagedScreenshotFile>;
}

/** What planning and applying share. */
export interface SyncContext {
  readonly api: ASCScreenshotApi;
  readonly files: ASCScreenshotFiles;
  readonly isDemoMode: () => boolean;
  /** The time in milliseconds. */
  readonly clock: () => number;
  readonly sleep: (ms: number, signal?: AbortSignal) => Promise<void>;
  readonly log: ASCSyncLog;
  readonly writer: ASCScreenshotSetWriter;
}
