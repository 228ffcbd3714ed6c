import type { ASCAppInfoLocalization } from "../records/ASCAppInfoLocalization.ts";
import { draftRules } from "./draftRules.ts";

const FIELDS = ["name", "subtitle", "privacyPolicyUrl"] as const;

type Field = (typeof FIELDS)[number];

/** The texts that all versions of an app share, in one language, as the user edits them. */
export interface ASCAppInfoLocaleDraft extends Readonly<Record<Field, string>> {
  /** The localization's id. */
  readonly id: string;
  readonly locale: string;
  /** What the store has. */
  readonly original: ASCAppInfoLocalization["attributes"];
}

const rules = draftRules(FIELDS);

export const ASCAppInfoLocaleDraft = { ...rules, make };

function make({ id, attributes }: ASCAppInfoLocalization): ASCAppInfoLocaleDraft {
  return { id, locale: attributes.locale, original: attributes, ...rules.texts(attributes) };
}
