import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";

/** Reads one record of an answer. Its errors begin with the record's name and reach the user. */
export type Decode<T> = (value: JsonValue) => T;

/** Reads an answer that lists records. */
export function decodeList<T>(decode: Decode<T>): Decode<T[]> {
  return (response) => new JsonObject(response, "ASCListResponse").array("data", decode);
}

/** Reads an answer that holds one record. */
export function decodeSingle<T>(decode: Decode<T>): Decode<T> {
  return (response) => decode(new JsonObject(response, "ASCSingleResponse").get("data") ?? null);
}

export interface ASCResourceReference {
  readonly type: string;
  readonly id: string;
}

export const ASCResourceReference = { decode: decodeReference };

function decodeReference(value: JsonValue): ASCResourceReference {
  const object = new JsonObject(value, "ASCResourceReference");
  return { type: object.string("type"), id: object.string("id") };
}
