import { StoreCallError } from "./StoreCallError.ts";

/** What kind of thing went wrong in a store upload, whatever its message says. */
export interface StoreUploadFailure {
  readonly kind:
    | "cancelled"
    | "http_error"
    | "transport"
    | "decoding_failed"
    | "auth"
    /** What was reviewed no longer holds. */
    | "stale_plan"
    | "nothing_selected"
    | "unreadable_images"
    | "unknown";
  /** The status of an "http_error". */
  readonly errorCode?: number;
}

const UNKNOWN: StoreUploadFailure = { kind: "unknown" };

export const StoreUploadFailure = { UNKNOWN, classify };

/** An error with an `uploadFailure` knows best itself. */
function classify(error: unknown): StoreUploadFailure {
  if (error instanceof Error && error.name === "AbortError") return { kind: "cancelled" };
  if (classifiesItself(error)) return error.uploadFailure;
  if (!(error instanceof StoreCallError)) return UNKNOWN;
  const { failure } = error;
  switch (failure.kind) {
    case "http":
      return { kind: "http_error", errorCode: failure.status };
    case "decoding":
      return { kind: "decoding_failed" };
    case "file":
      return { kind: "stale_plan" };
    default:
      return { kind: failure.kind };
  }
}

function classifiesItself(error: unknown): error is { readonly uploadFailure: StoreUploadFailure } {
  return typeof error === "object" && error !== null && "uploadFailure" in error;
}
