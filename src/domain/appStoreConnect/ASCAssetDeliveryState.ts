/*
 * Reads what the store reports about an uploaded picture from JSON and tells whether delivery is
 * complete or has failed. The state stays plain text, so a value unknown here survives decoding.
 */
import type { JsonValue } from "../core/json.ts";
import { JsonObject } from "../core/JsonObject.ts";

/** How far the store got with an uploaded picture. */
export interface ASCAssetDeliveryState {
  readonly state?: string;
  readonly errors?: readonly ASCAssetDeliveryError[];
  readonly warnings?: readonly ASCAssetDeliveryError[];
}

export interface ASCAssetDeliveryError {
  readonly code?: string;
  readonly message?: string;
}

export const ASCAssetDeliveryState = {
  decode,
  // Case doesn't matter. A missing state, or any other one, is neither complete nor failed, so a
  // false here doesn't mean failure.
  isComplete: ({ state }: ASCAssetDeliveryState): boolean => state?.toUpperCase() === "COMPLETE",
  isFailed: ({ state }: ASCAssetDeliveryState): boolean => state?.toUpperCase() === "FAILED",
};

function decode(value: JsonValue): ASCAssetDeliveryState {
  const object = new JsonObject(value, "ASCAssetDeliveryState");
  return {
    state: object.optString("state"),
    errors: object.optArray("errors", decodeError),
    warnings: object.optArray("warnings", decodeError),
  };
}

function decodeError(value: JsonValue): ASCAssetDeliveryError {
  const object = new JsonObject(value, "ASCAssetDeliveryError");
  return { code: object.optString("code"), message: object.optString("message") };
}
