/** The handle of a drawn screenshot that the host keeps on disk until a store takes it. */
export interface StagedScreenshotFile {
  readonly id: string;
  /** In bytes. */
  readonly fileSize: number;
  /** Of the file's bytes, as 32 lower-case hex digits. */
  readonly md5: string;
}
