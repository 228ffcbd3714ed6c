import type { GPImageType } from "./GPImageType.ts";

/** An open edit of an app's store listing: its changes show once it is committed. */
export interface GPEdit {
  readonly packageName: string;
  readonly id: string;
  /** Whether the demo opened it, not the store. */
  readonly demo: boolean;
}

/** What a listing shows in one language for one kind of device. */
export interface GPImageSet {
  readonly language: string;
  readonly imageType: GPImageType;
}
