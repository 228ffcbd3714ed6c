import { StoreCallError } from "./StoreCallError.ts";
import type { StoreTransport } from "./StoreCallError.ts";
import { storeDelay } from "./storeDelay.ts";

/** How often and after which pauses a store call is tried again. */
export interface StoreRetryPolicy {
  /** The first one included; below 1 counts as 1. */
  readonly maxAttempts: number;
  /** The first pause, which doubles with every further attempt. */
  readonly baseDelayMs: number;
  readonly maxDelayMs: number;
  /** The longest pause that a store may ask for. */
  readonly maxRetryAfterMs: number;
}

const DEFAULT: StoreRetryPolicy = {
  maxAttempts: 3,
  baseDelayMs: 500,
  maxDelayMs: 8000,
  maxRetryAfterMs: 60_000,
};

export const StoreRetryPolicy = {
  DEFAULT,
  /** Callers that repeat on their own take this. */
  SINGLE_ATTEMPT: { ...DEFAULT, maxAttempts: 1 },
  isIdempotent,
  allowsRetryOfStatus,
  allowsRetryOfTransport,
  reachedServer,
  mayHaveActed,
  delayMs,
  attempting,
};

const IDEMPOTENT_METHODS = new Set(["GET", "HEAD", "DELETE", "PUT", "OPTIONS"]);
const RETRYABLE_STATUSES = new Set([408, 429, 500, 502, 503, 504]);

/** What an attempt throws to be run again. It never leaves the loop of `attempting`. */
export class Retryable extends Error {
  override readonly name = "Retryable";
  readonly underlying: unknown;
  /** The store's "Retry-After" header. */
  readonly retryAfter: string | undefined;

  constructor(underlying: unknown, retryAfter?: string) {
    super("Retryable");
    this.underlying = underlying;
    this.retryAfter = retryAfter;
  }
}

function isIdempotent(method: string): boolean {
  return IDEMPOTENT_METHODS.has(method.toUpperCase());
}

function allowsRetryOfStatus(status: number, repeatable: boolean): boolean {
  return repeatable && RETRYABLE_STATUSES.has(status);
}

/** A request that never reached the store may always be sent again. */
function allowsRetryOfTransport(transport: StoreTransport, repeatable: boolean): boolean {
  return neverArrived(transport) || (transport === "ambiguous" && repeatable);
}

/** Whether a failed write may have left something in the store that needs cleaning up. */
function reachedServer(error: unknown): boolean {
  return !(
    error instanceof StoreCallError &&
    error.failure.kind === "transport" &&
    neverArrived(error.failure.transport)
  );
}

/**
 * Whether the store may have done what a failed call asked for: the answer got lost, or the store had
 * trouble of its own, which says nothing of what it had done by then.
 */
function mayHaveActed(error: unknown): boolean {
  if (!(error instanceof StoreCallError)) return false;
  const { failure } = error;
  if (failure.kind === "http") return failure.status === 408 || failure.status >= 500;
  return failure.kind === "transport" && !neverArrived(failure.transport);
}

function neverArrived(transport: StoreTransport): boolean {
  return transport === "offline" || transport === "undelivered";
}

/** The pause after a failed attempt, the first being 0. Of "Retry-After" only whole seconds count. */
function delayMs(policy: StoreRetryPolicy, attempt: number, retryAfter?: string): number {
  const seconds = Number(retryAfter?.trim());
  return Number.isInteger(seconds) && seconds > 0
    ? Math.min(seconds * 1000, policy.maxRetryAfterMs)
    : Math.min(policy.baseDelayMs * 2 ** attempt, policy.maxDelayMs);
}

interface AttemptOptions {
  readonly signal?: AbortSignal;
  readonly sleep?: (ms: number) => Promise<void>;
}

/** Runs the body again for as long as it throws `Retryable` and the policy has attempts left. */
async function attempting<T>(
  policy: StoreRetryPolicy,
  body: () => Promise<T>,
  { signal, sleep = (ms) => storeDelay(ms, signal) }: AttemptOptions = {},
): Promise<T> {
  for (let attempt = 0; ; attempt += 1) {
    signal?.throwIfAborted();
    try {
      return await body();
    } catch (error) {
      if (!(error instanceof Retryable)) throw error;
      if (attempt >= Math.max(1, policy.maxAttempts) - 1) throw error.underlying;
      await sleep(delayMs(policy, attempt, error.retryAfter));
    }
  }
}
