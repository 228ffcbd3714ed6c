import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";

/** A screenshot as the project draws it, staged on the host. */
export interface ASCLocalScreenshot {
  /** The staged file's id. */
  readonly id: string;
  /** Its place in its row, from 0. */
  readonly index: number;
  readonly fileName: string;
  readonly file: StagedScreenshotFile;
  /** The MD5 of its bytes in lower-case hex. */
  readonly checksum: string;
  readonly width: number;
  readonly height: number;
}
