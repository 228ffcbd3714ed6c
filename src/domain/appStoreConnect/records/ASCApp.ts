/*
 * Decodes an app record from the store's JSON into a typed value, reading the id itself and
 * leaving the attributes to a function of their own.
 */
import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";

export interface ASCApp {
  readonly id: string;
  readonly attributes: ASCAppAttributes;
}

export interface ASCAppAttributes {
  readonly name: string;
  readonly bundleId: string;
  readonly sku?: string;
  readonly primaryLocale?: string;
}

export const ASCApp = { decode, decodeAttributes };

function decode(value: JsonValue): ASCApp {
  const object = new JsonObject(value, "ASCApp");
  return { id: object.string("id"), attributes: decodeAttributes(object.get("attributes")) };
}

/**
 * Exported too, so attributes can be decoded without a record around them. It accepts undefined
 * because `get` may find none.
 */
function decodeAttributes(value: JsonValue | undefined): ASCAppAttributes {
  const object = new JsonObject(value, "ASCApp.Attributes");
  return {
    name: object.string("name"),
    bundleId: object.string("bundleId"),
    sku: object.optString("sku"),
    primaryLocale: object.optString("primaryLocale"),
  };
}
