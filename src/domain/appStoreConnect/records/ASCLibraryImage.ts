/*
 * Decodes an image of the asset library, with the upload operations and state details that may
 * come with it, and condenses those details into one message. Both nested lists are read by the
 * decoders of their own records.
 */
import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";
import { ASCStateDetail } from "./ASCStateDetail.ts";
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
      stateDetails: attributes.optArray("stateDetails", ASCStateDetail.decode),
    },
  };
}

/** What the store says of the image's state. */
function stateMessage({ attributes }: ASCLibraryImage): string | undefined {
  // Absent details count as an empty list. The join then gives an empty text, which becomes
  // undefined, so callers need to test for one kind of "no message" only.
  return ASCStateDetail.texts(attributes.stateDetails).join(" ") || undefined;
}
