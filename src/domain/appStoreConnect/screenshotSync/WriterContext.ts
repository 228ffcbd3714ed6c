import type { StoreRetryPolicy } from "#domain/store/StoreRetryPolicy.ts";
import type { ASCScreenshotApi, ASCSyncLog } from "./ASCScreenshotApi.ts";

export interface WriterSettings {
  readonly api: ASCScreenshotApi;
  readonly isDemoMode: () => boolean;
  /** The wait between two looks at a set that isn't yet as it should be. */
  readonly pollIntervalMs?: number;
  /** How often a reservation is tried, or the creation of a set. */
  readonly retryPolicy?: StoreRetryPolicy;
  /** How often a reservation is tried while the store still counts the set as full. */
  readonly fullSetRetryPolicy?: StoreRetryPolicy;
  readonly sleep?: (ms: number, signal?: AbortSignal) => Promise<void>;
  /** Hears of a leftover that couldn't be deleted. */
  readonly cleanupFailed?: (error: unknown) => void;
  readonly log?: ASCSyncLog;
}

export type WriterContext = Required<WriterSettings>;
