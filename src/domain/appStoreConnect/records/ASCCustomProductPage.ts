/*
 * Decodes custom product pages and their versions, two separate records that each have an id and
 * nested attributes. A page must have a name, while a version's number and state may be absent.
 * Whether something can be edited is asked of the version, since the page itself carries no state.
 */
import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";

/** A variant of the app's page that the developer links to. */
export interface ASCCustomProductPage {
  readonly id: string;
  readonly attributes: { readonly name: string };
}

export interface ASCCustomProductPageVersion {
  readonly id: string;
  readonly attributes: {
    readonly version?: string;
    readonly state?: string;
  };
}

export const ASCCustomProductPage = { decode };
export const ASCCustomProductPageVersion = { decode: decodeVersion, isEditable };

function decode(value: JsonValue): ASCCustomProductPage {
  const object = new JsonObject(value, "ASCCustomProductPage");
  const id = object.string("id");
  const attributes = new JsonObject(object.get("attributes"), "Attributes");
  return { id, attributes: { name: attributes.string("name") } };
}

function decodeVersion(value: JsonValue): ASCCustomProductPageVersion {
  const object = new JsonObject(value, "ASCCustomProductPageVersion");
  const id = object.string("id");
  const attributes = new JsonObject(object.get("attributes"), "Attributes");
  return {
    id,
    attributes: {
      version: attributes.optString("version"),
      state: attributes.optString("state"),
    },
  };
}

function isEditable({ attributes }: ASCCustomProductPageVersion): boolean {
  // The match is exact, and a missing state counts as not editable. The list is shorter than the
  // one for app versions: a page version in review is closed.
  return ["PREPARE_FOR_SUBMISSION", "REJECTED"].includes(attributes.state ?? "");
}
