/*
 * Turns the store's JSON for treatments and their localizations into typed records. Both decoders
 * take the id first and then read the nested attributes. A localization's locale is read as
 * required, a treatment's name as optional.
 */
import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";

/** One of the other product pages that an experiment shows. */
export interface ASCExperimentTreatment {
  readonly id: string;
  /**
   * Code that reads the name must cope with its absence: `treatmentNamed` passes over such a
   * treatment, and `title` falls back to the typed name.
   */
  readonly attributes: { readonly name?: string };
}

/** A treatment in one language: what its screenshot sets belong to. */
export interface ASCTreatmentLocalization {
  readonly id: string;
  readonly attributes: { readonly locale: string };
}

/**
 * Shares its name with the interface, so one import can bring both the type and its decoder.
 */
export const ASCExperimentTreatment = { decode };
export const ASCTreatmentLocalization = { decode: decodeLocalization };

function decode(value: JsonValue): ASCExperimentTreatment {
  const object = new JsonObject(value, "ASCExperimentTreatment");
  const id = object.string("id");
  const attributes = new JsonObject(object.get("attributes"), "Attributes");
  return { id, attributes: { name: attributes.optString("name") } };
}

function decodeLocalization(value: JsonValue): ASCTreatmentLocalization {
  const object = new JsonObject(value, "ASCTreatmentLocalization");
  const id = object.string("id");
  const attributes = new JsonObject(object.get("attributes"), "Attributes");
  return { id, attributes: { locale: attributes.string("locale") } };
}
