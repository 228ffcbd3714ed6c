import type { ASCAppStoreVersionLocalization } from "../records/ASCAppStoreVersionLocalization.ts";
import { draftRules } from "./draftRules.ts";

const FIELDS = [
  "description",
  "keywords",
  "promotionalText",
  "whatsNew",
  "marketingUrl",
  "supportUrl",
] as const;

type Field = (typeof FIELDS)[number];

/** The texts of one app version in one language, as the user edits them. */
export interface ASCVersionLocaleDraft extends Readonly<Record<Field, string>> {
  /** The localization's id. */
  readonly id: string;
  readonly versionId: string;
  readonly locale: string;
  /** What the store has. */
  readonly original: ASCAppStoreVersionLocalization["attributes"];
}

const rules = draftRules(FIELDS);

export const ASCVersionLocaleDraft = { ...rules, make };

function make(
  versionId: string,
  { id, attributes }: ASCAppStoreVersionLocalization,
): ASCVersionLocaleDraft {
  const { locale } = attributes;
  return { id, versionId, locale, original: attributes, ...rules.texts(attributes) };
}
