/*
 * Decodes the store texts of one language. The id and the locale are required, while each text may
 * be absent, so a language that is only partly filled in can still be read.
 */
import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";

/** The texts of an app version, or of a custom product page, in one language. */
export interface ASCAppStoreVersionLocalization {
  readonly id: string;
  readonly attributes: {
    readonly locale: string;
    readonly description?: string;
    readonly keywords?: string;
    readonly promotionalText?: string;
    readonly whatsNew?: string;
    readonly marketingUrl?: string;
    readonly supportUrl?: string;
  };
}

export const ASCAppStoreVersionLocalization = { decode };

function decode(value: JsonValue): ASCAppStoreVersionLocalization {
  const object = new JsonObject(value, "ASCAppStoreVersionLocalization");
  const id = object.string("id");
  // The second argument is the name that errors carry, so a missing locale is reported under
  // "ASCAppStoreVersionLocalization.Attributes.locale" and not under the outer record.
  const attributes = new JsonObject(
    object.get("attributes"),
    "ASCAppStoreVersionLocalization.Attributes",
  );
  return {
    id,
    attributes: {
      locale: attributes.string("locale"),
      description: attributes.optString("description"),
      keywords: attributes.optString("keywords"),
      promotionalText: attributes.optString("promotionalText"),
      whatsNew: attributes.optString("whatsNew"),
      marketingUrl: attributes.optString("marketingUrl"),
      supportUrl: attributes.optString("supportUrl"),
    },
  };
}
