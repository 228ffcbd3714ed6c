interface FieldSpec {
  /** The most characters, as people count them. */
  readonly limit?: number;
  /** Belongs to the app as a whole, not to one version. */
  readonly isAppInfo?: boolean;
  readonly isURL?: boolean;
}

const SPECS = {
  description: { limit: 4000 },
  keywords: { limit: 100 },
  promotionalText: { limit: 170 },
  whatsNew: { limit: 4000 },
  marketingUrl: { isURL: true },
  supportUrl: { isURL: true },
  name: { limit: 30, isAppInfo: true },
  subtitle: { limit: 30, isAppInfo: true },
  privacyPolicyUrl: { isAppInfo: true, isURL: true },
} as const satisfies Record<string, FieldSpec>;

/** A text of the store's listing that has a value for each language, named as the store does. */
export type ASCMetadataField = keyof typeof SPECS;

export const ASC_METADATA_FIELDS = Object.keys(SPECS) as readonly ASCMetadataField[];

const GRAPHEMES = new Intl.Segmenter("en", { granularity: "grapheme" });

export const ASCMetadataField = {
  characterCount,
  limit,
  exceedsLimit,
  isAppInfo: (field: ASCMetadataField): boolean => spec(field).isAppInfo ?? false,
  isURL: (field: ASCMetadataField): boolean => spec(field).isURL ?? false,
  argumentKey,
};

function spec(field: ASCMetadataField): FieldSpec {
  return SPECS[field];
}

/** An emoji made of several code points counts once. */
function characterCount(text: string): number {
  return Array.from(GRAPHEMES.segment(text)).length;
}

function limit(field: ASCMetadataField): number | undefined {
  return spec(field).limit;
}

function exceedsLimit(field: ASCMetadataField, text: string): boolean {
  const most = limit(field) ?? Infinity;
  return text.length > most && characterCount(text) > most;
}

/** What agents call the field: "whats_new". */
function argumentKey(field: ASCMetadataField): string {
  return field.replaceAll(/[A-Z]/g, (capital) => `_${capital.toLowerCase()}`);
}
