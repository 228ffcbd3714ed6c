/*
 * Checks that a thrown value of any type, even `undefined`, is sorted into a failure kind without
 * reading its message. Store errors are built with one fixed store, as the kind depends on the
 * failure alone.
 */
import { expect, test } from "vitest";
import { APP_STORE_CONNECT, StoreCallError } from "./StoreCallError.ts";
import type { StoreFailure } from "./StoreCallError.ts";
import { StoreUploadFailure } from "./StoreUploadFailure.ts";

const storeError = (failure: StoreFailure) => new StoreCallError(failure, APP_STORE_CONNECT);

// The second case is a plain object, not an `Error`: its own `uploadFailure` is returned as it is.
// An "http" failure also keeps its status.
test.each([
  [new DOMException("The user stopped it", "AbortError"), { kind: "cancelled" }],
  [{ uploadFailure: { kind: "unreadable_images" } }, { kind: "unreadable_images" }],
  [
    storeError({ kind: "http", status: 429, message: "Slow down" }),
    { kind: "http_error", errorCode: 429 },
  ],
  [storeError({ kind: "transport", transport: "offline", message: "" }), { kind: "transport" }],
  [storeError({ kind: "decoding", message: "" }), { kind: "decoding_failed" }],
  [storeError({ kind: "auth", message: "" }), { kind: "auth" }],
  [storeError({ kind: "file", message: "" }), { kind: "stale_plan" }],
  [new Error("Something"), { kind: "unknown" }],
  [undefined, { kind: "unknown" }],
])("%o is classified", (error, failure) => {
  expect(StoreUploadFailure.classify(error)).toEqual(failure);
});
