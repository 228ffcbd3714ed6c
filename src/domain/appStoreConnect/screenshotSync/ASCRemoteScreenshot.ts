import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";

/** A screenshot that a set of App Store Connect holds. */
export interface ASCRemoteScreenshot {
  readonly id: string;
  /** Its place in the set, from 0. */
  readonly index: number;
  readonly fileName: string;
  /** The MD5 of its bytes, or "unavailable:<id>", which nothing equals. */
  readonly checksum: string;
  readonly width?: number;
  readonly height?: number;
  readonly previewFile?: StagedScreenshotFile;
  /** Why there is no preview, when one was asked for. */
  readonly previewError?: string;
  readonly deliveryState?: string;
}
