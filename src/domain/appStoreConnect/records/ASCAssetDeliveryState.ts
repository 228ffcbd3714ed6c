/*
 * Decodes the delivery state of an uploaded picture along with its errors and warnings, and tests
 * the state for success or failure.
 */
import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";
import { ASCStateDetail } from "./ASCStateDetail.ts";

/** How far the store got with an uploaded picture. */
export interface ASCAssetDeliveryState {
  readonly state?: string;
  readonly errors?: readonly ASCStateDetail[];
  readonly warnings?: readonly ASCStateDetail[];
}

export const ASCAssetDeliveryState = {
  decode,
  // Case is ignored. A missing state, or one of another name, is neither complete nor failed, so a
  // false here doesn't imply failure.
  isComplete: ({ state }: ASCAssetDeliveryState): boolean => state?.toUpperCase() === "COMPLETE",
  isFailed: ({ state }: ASCAssetDeliveryState): boolean => state?.toUpperCase() === "FAILED",
};

function decode(value: JsonValue): ASCAssetDeliveryState {
  const object = new JsonObject(value, "ASCAssetDeliveryState");
  return {
    state: object.optString("state"),
    errors: object.optArray("errors", ASCStateDetail.decode),
    warnings: object.optArray("warnings", ASCStateDetail.decode),
  };
}
