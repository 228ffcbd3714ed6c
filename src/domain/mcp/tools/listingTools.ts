/*
 * Declares the tools that list App Store Connect apps and read or change their listing texts. The
 * field arguments of update_app_store_metadata are built from ASC_METADATA_FIELDS when the module
 * loads, so they follow that list, while update_app_store_description spells out its one field by
 * hand.
 */
import {
  ASC_METADATA_FIELDS,
  ASCMetadataField,
} from "#domain/appStoreConnect/metadata/ASCMetadataField.ts";
import { Schema } from "../Schema.ts";
import { storeMetadataProperties } from "./storeProperties.ts";

/**
 * Each metadata field becomes an optional string under its argumentKey; locale alone is required.
 * Keys must differ from each other and from "locale", since a later equal key would silently
 * replace the earlier one. The call to fieldDescription above its declaration works because
 * function declarations are hoisted; a const arrow function there would throw during loading.
 */
const localeChanges = Schema.object(
  {
    locale: Schema.string("Exact App Store locale code"),
    ...Object.fromEntries(
      ASC_METADATA_FIELDS.map((field) => [
        ASCMetadataField.argumentKey(field),
        Schema.string(fieldDescription(field)),
      ]),
    ),
  },
  ["locale"],
);

function fieldDescription(field: ASCMetadataField): string {
  const limit = ASCMetadataField.limit(field);
  // Comparing with undefined keeps a limit of 0 in the text. A limit of 30 adds "(maximum 30
  // characters)" to the field's name; without one the bare name is the description.
  return limit === undefined ? field : `${field} (maximum ${limit} characters)`;
}

/** Apps of App Store Connect and the texts of their listings. */
export const listingTools = {
  list_app_store_apps: {
    description:
      "List App Store Connect apps visible to the " +
      "configured key, with the projects linked to each.",
    inputSchema: Schema.object({}),
  },

  get_app_store_metadata: {
    description:
      "Read every App Store version and its localized listing text, plus app name, " +
      "subtitle and privacy URL. Discover exact locale codes before updating metadata.",
    inputSchema: Schema.object(storeMetadataProperties),
  },

  update_app_store_metadata: {
    description:
      "Update supplied listing fields per locale. Version fields apply to every editable " +
      "version unless version_id is given; name, subtitle and privacy_policy_url apply " +
      "to app info. Lengths are validated before any write. Missing locales and rejected " +
      "updates are reported as skipped. This tool does not translate.",
    inputSchema: Schema.object(
      {
        ...storeMetadataProperties,
        locales: Schema.array(
          localeChanges,
          "Per-locale changes; omitted fields stay unchanged, empty strings clear them",
        ),
      },
      ["locales"],
    ),
  },

  update_app_store_description: {
    description:
      "Update only localized descriptions on every editable App Store " +
      "version (or version_id). Only existing locales are updated; others " +
      "are reported as skipped. Read get_app_store_metadata first.",
    inputSchema: Schema.object(
      {
        ...storeMetadataProperties,
        descriptions: Schema.array(
          Schema.object(
            {
              locale: Schema.string("Exact App Store locale code"),
              description: Schema.string("Full localized description"),
            },
            ["locale", "description"],
          ),
          "Localized descriptions",
        ),
      },
      ["descriptions"],
    ),
  },
};
