/*
 * Turns the store's JSON for a library image into a typed record and words the state it reports.
 * Only the id is read as required; the fields inside the attributes may each be missing, so a
 * reader has to settle what an absent state means.
 */
import type { JsonValue } from "../core/json.ts";
import { JsonObject } from "../core/JsonObject.ts";
import { ASCUploadOperation } from "./ASCUploadOperation.ts";

/** An image of the app's asset library. */
export interface ASCLibraryImage {
  readonly id: string;
  readonly attributes: {
    readonly fileName?: string;
    readonly state?: string;
    readonly uploadOperations?: readonly ASCUploadOperation[];
    readonly stateDetails?: readonly ASCStateDetail[];
  };
}

export interface ASCStateDetail {
  readonly code?: string;
  readonly message?: string;
}

export const ASCLibraryImage = { decode, stateMessage };

function decode(value: JsonValue): ASCLibraryImage {
  const object = new JsonObject(value, "LibraryImage");
  const id = object.string("id");
  const attributes = new JsonObject(object.get("attributes"), "Attributes");
  return {
    id,
    attributes: {
      fileName: attributes.optString("fileName"),
      state: attributes.optString("state"),
      uploadOperations: attributes.optArray("uploadOperations", ASCUploadOperation.decode),
      stateDetails: attributes.optArray("stateDetails", (json) => {
        const detail = new JsonObject(json, "StateDetail");
        return { code: detail.optString("code"), message: detail.optString("message") };
      }),
    },
  };
}

/** What the store says of the image's state. */
function stateMessage({ attributes }: ASCLibraryImage): string | undefined {
  // A missing message gives way to the code, but an empty one doesn't: it stays "" and is dropped
  // below.
  const texts = (attributes.stateDetails ?? []).map(({ code, message }) => message ?? code);
  // Details of message "Too small" and of code "BAD" alone give "Too small BAD"; with no text
  // left, the empty join becomes undefined.
  return texts.filter(Boolean).join(" ") || undefined;
}
