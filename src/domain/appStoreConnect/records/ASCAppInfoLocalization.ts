/*
 * Decodes the texts that an app has in one language, apart from any version, for use in the
 * metadata drafts.
 */
import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";

export interface ASCAppInfoLocalization {
  readonly id: string;
  readonly attributes: {
    /**
     * Required, unlike the texts, because the drafts are sorted by it and the language list is
     * built from it.
     */
    readonly locale: string;
    readonly name?: string;
    readonly subtitle?: string;
    readonly privacyPolicyUrl?: string;
    /**
     * Neither this nor `privacyChoicesUrl` is a field of `ASCMetadataField`, so no limit is
     * defined for them there.
     */
    readonly privacyPolicyText?: string;
    readonly privacyChoicesUrl?: string;
  };
}

export const ASCAppInfoLocalization = { decode };

function decode(value: JsonValue): ASCAppInfoLocalization {
  const object = new JsonObject(value, "ASCAppInfoLocalization");
  const id = object.string("id");
  const attributes = new JsonObject(object.get("attributes"), "ASCAppInfoLocalization.Attributes");
  return {
    id,
    attributes: {
      locale: attributes.string("locale"),
      name: attributes.optString("name"),
      subtitle: attributes.optString("subtitle"),
      privacyPolicyUrl: attributes.optString("privacyPolicyUrl"),
      privacyPolicyText: attributes.optString("privacyPolicyText"),
      privacyChoicesUrl: attributes.optString("privacyChoicesUrl"),
    },
  };
}
