import { ASCMetadataField } from "./ASCMetadataField.ts";

type Texts<F extends ASCMetadataField> = Readonly<Record<F, string>>;
type StoredTexts<F extends ASCMetadataField> = Readonly<Partial<Record<F, string>>>;

/** What the two kinds of drafts have in common: edited texts, and those that the store has. */
export function draftRules<F extends ASCMetadataField>(fields: readonly F[]) {
  type Draft = Texts<F> & { readonly original: StoredTexts<F> };

  const changed = (draft: Draft) =>
    fields.filter((field) => draft[field] !== (draft.original[field] ?? ""));

  return {
    FIELDS: fields,

    isChanged: (draft: Draft): boolean => changed(draft).length > 0,

    exceedsLimits: (draft: Draft): boolean =>
      fields.some((field) => ASCMetadataField.exceedsLimit(field, draft[field])),

    changedAttributes: (draft: Draft): Readonly<Record<string, string>> =>
      Object.fromEntries(changed(draft).map((field) => [field, draft[field]])),

    /** The draft after the store took these texts. */
    markedSaved: <D extends Draft>(draft: D, saved: StoredTexts<F>): D => ({
      ...draft,
      original: { ...draft.original, ...saved },
    }),

    /** Empty for what the store doesn't have. */
    texts: (stored: StoredTexts<F>): Texts<F> =>
      Object.fromEntries(fields.map((field) => [field, stored[field] ?? ""])) as Texts<F>,
  };
}
