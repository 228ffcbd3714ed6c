import { type Wording } from "#domain/core/Wording.ts";
import type { ASCScreenshotSetDiff } from "./ASCScreenshotSetDiff.ts";

/** A plan holds for this long after it was made. */
export const PLAN_LIFETIME_MS = 15 * 60 * 1000;

/** What a sync would change, for review before anything is written. Times are in milliseconds. */
export interface ASCScreenshotSyncPlan {
  readonly id: string;
  readonly createdAt: number;
  readonly expiresAt: number;
  readonly projectId: string;
  readonly projectModifiedAt: number;
  readonly appId: string;
  readonly sets: readonly ASCScreenshotSetDiff[];
  /** What the user should know of the plan as a whole. */
  readonly issues: readonly Wording[];
  /** Holds the drawn screenshots and the store's previews. */
  readonly sessionId: string;
}

/** Tells one state of a project from another. */
export interface ASCDocumentStamp {
  readonly projectId: string;
  /** The time in milliseconds since 1970. */
  readonly modifiedAt: number;
  /** Equal contents have the same one. */
  readonly revision: string;
}
