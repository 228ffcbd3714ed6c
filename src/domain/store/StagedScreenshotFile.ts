/** The handle of a drawn screenshot that the host keeps on disk until a store takes it. */
export interface StagedScreenshotFile {
  readonly id: string;
  /** The size in bytes. */
  readonly fileSize: number;
  /** The hash of the file's bytes, as 32 lower-case hex digits. */
  readonly md5: string;
}
