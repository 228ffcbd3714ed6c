/*
 * Sorts failed store calls by kind and status, for callers that must choose between repeating and
 * giving up. An error that isn't a StoreCallError has no status, isn't transient and is fatal for
 * reads.
 */
import { StoreCallError } from "#domain/store/StoreCallError.ts";
import { StoreRetryPolicy } from "#domain/store/StoreRetryPolicy.ts";

export function httpStatus(error: unknown): number | undefined {
  return error instanceof StoreCallError ? error.httpStatus : undefined;
}

/** Whether the same call may well succeed a moment later. */
export function isTransient(error: unknown): boolean {
  if (!(error instanceof StoreCallError)) return false;
  const { failure } = error;
  if (failure.kind === "http") return StoreRetryPolicy.allowsRetryOfStatus(failure.status, true);
  return (
    failure.kind === "transport" && StoreRetryPolicy.allowsRetryOfTransport(failure.transport, true)
  );
}

/** Whether reading again is of no use. */
export function isFatalForReads(error: unknown): boolean {
  if (!(error instanceof StoreCallError)) return true;
  const { kind } = error.failure;
  // Missing authentication or permission won't change by asking again, while a 404 or 500 still
  // leaves reading worthwhile.
  if (kind === "http") return error.httpStatus === 401 || error.httpStatus === 403;
  return kind !== "transport";
}
