import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";

/** One request that sends a part of a file, as the store wants it. */
export interface ASCUploadOperation {
  readonly method: string;
  readonly url: string;
  /** The number of bytes that go there, from `offset` on. */
  readonly length: number;
  readonly offset: number;
  readonly requestHeaders: readonly { readonly name: string; readonly value: string }[];
}

export const ASCUploadOperation = { decode };

function decode(value: JsonValue): ASCUploadOperation {
  const object = new JsonObject(value, "ASCUploadOperation");
  return {
    method: object.string("method"),
    url: object.string("url"),
    length: object.number("length"),
    offset: object.number("offset"),
    requestHeaders: object.array("requestHeaders", (json) => {
      const header = new JsonObject(json, "ASCUploadHeader");
      return { name: header.string("name"), value: header.string("value") };
    }),
  };
}
