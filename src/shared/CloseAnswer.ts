/**
 * What the page says when its window is to close: true when nothing would be lost, false when a save
 * failed, or what would end before it is finished.
 */
export type CloseAnswer = boolean | UnfinishedWork;

/** An upload, an export, or texts that weren't sent. Its texts ask whether it may be given up. */
export interface UnfinishedWork {
  readonly title: string;
  readonly message: string;
}
