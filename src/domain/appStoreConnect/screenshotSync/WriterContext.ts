import type { StoreRetryPolicy } from "#domain/store/StoreRetryPolicy.ts";
import type { ASCScreenshotApi, ASCSyncLog } from "./ASCScreenshotApi.ts";

export interface WriterSettings {
  readonly api: ASCScreenshotApi;
  readonly isDemoMode: () => boolean;
  /** Between two looks at a set that isn't yet as it should be. */
  readonly pollIntervalMs?: number;
  /** Of one reservation, and of creating a set. */
  readonly retryPolicy?: StoreRetryPolicy;
  /** Of a reservation while the store still counts the set as full. */
  readonly fullSetRetryPolicy?: StoreRetryPolicy;
  readonly sleep?: (ms: number, signal?: AbortSignal) => Promise<void>;
  /** Hears of a leftover that couldn't be deleted. */
  readonly cleanupFailed?: (error: unknown) => void;
  readonly log?: ASCSyncLog;
}

export type WriterContext = Required<WriterSettings>;
