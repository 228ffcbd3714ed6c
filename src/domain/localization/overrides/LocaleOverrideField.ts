import { englishList } from "#domain/core/englishList.ts";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";

export type StoredOverrideField = Exclude<keyof ShapeLocaleOverride, symbol>;

interface FieldDefinition {
  readonly stored: readonly StoredOverrideField[];
  /** English, translated where it is shown. */
  readonly label: string;
  /** The inspector section whose header counts the field. */
  readonly group: OverrideFieldGroup;
}

export type OverrideFieldGroup = "geometry" | "translation" | "typography" | "media";

/** Every list and summary has this order. */
const DEFINITIONS = {
  positionX: { stored: ["offsetX"], label: "X position", group: "geometry" },
  positionY: { stored: ["offsetY"], label: "Y position", group: "geometry" },
  width: { stored: ["offsetWidth"], label: "Width", group: "geometry" },
  height: { stored: ["offsetHeight"], label: "Height", group: "geometry" },
  text: { stored: ["text", "richText", "clearsRichText"], label: "Text", group: "translation" },
  font: { stored: ["fontName"], label: "Font", group: "typography" },
  fontSize: { stored: ["fontSize"], label: "Size", group: "typography" },
  fontWeight: { stored: ["fontWeight"], label: "Weight", group: "typography" },
  textAlign: { stored: ["textAlign"], label: "Alignment", group: "typography" },
  italic: { stored: ["italic"], label: "Italic", group: "typography" },
  uppercase: { stored: ["uppercase"], label: "Uppercase", group: "typography" },
  letterSpacing: { stored: ["letterSpacing"], label: "Letter Spacing", group: "typography" },
  lineSpacing: { stored: ["lineSpacing"], label: "Line Spacing", group: "typography" },
  lineHeight: { stored: ["lineHeightMultiple"], label: "Line Height", group: "typography" },
  image: { stored: ["overrideImageFileName"], label: "Image", group: "media" },
  crop: { stored: ["imageCrop"], label: "Crop", group: "media" },
} as const satisfies Record<string, FieldDefinition>;

/** A property that a language can change, as the user thinks of it. */
export type LocaleOverrideField = keyof typeof DEFINITIONS;

export const LOCALE_OVERRIDE_FIELDS = Object.keys(DEFINITIONS) as readonly LocaleOverrideField[];

export const LocaleOverrideField = {
  isSet,
  anySet,
  clear,
  fieldsOf,
  label,
  group,
  summary,
  overriddenHelp,
};

function isSet(field: LocaleOverrideField, override: ShapeLocaleOverride): boolean {
  return DEFINITIONS[field].stored.some((key) => override[key] !== undefined);
}

type InDefinitions = (typeof DEFINITIONS)[LocaleOverrideField]["stored"][number];

/** What users don't see as a property. Every other stored field needs its place in `DEFINITIONS`. */
const OF_NO_PROPERTY: Readonly<Record<Exclude<StoredOverrideField, InDefinitions>, true>> = {
  autoFit: true,
};

/** The fields that a text's style is made of, by the same names in shapes and overrides. */
export const TEXT_STYLE_FIELDS = Object.values(DEFINITIONS)
  .filter((definition) => definition.group === "typography")
  .flatMap((definition) => definition.stored);

function anySet(override: ShapeLocaleOverride): boolean {
  const fields = Object.keys(override) as StoredOverrideField[];
  return fields.some((field) => override[field] !== undefined && !(field in OF_NO_PROPERTY));
}

function clear(field: LocaleOverrideField, override: ShapeLocaleOverride): ShapeLocaleOverride {
  return withoutFields(override, DEFINITIONS[field].stored);
}

/** Unknown keys stay; the very same entry when no field is to go. */
export function withoutFields(
  override: ShapeLocaleOverride,
  fields: readonly StoredOverrideField[],
): ShapeLocaleOverride {
  if (fields.length === 0) return override;
  // Not a copy from which they are deleted: that makes a slow object, and there are thousands.
  const kept: Record<PropertyKey, unknown> = {};
  for (const key of Reflect.ownKeys(override) as StoredOverrideField[]) {
    if (!fields.includes(key)) kept[key] = override[key];
  }
  return kept;
}

function fieldsOf(override: ShapeLocaleOverride): ReadonlySet<LocaleOverrideField> {
  return new Set(LOCALE_OVERRIDE_FIELDS.filter((field) => isSet(field, override)));
}

function label(field: LocaleOverrideField): string {
  return DEFINITIONS[field].label;
}

function group(field: LocaleOverrideField): OverrideFieldGroup {
  return DEFINITIONS[field].group;
}

function summary(fields: ReadonlySet<LocaleOverrideField>): string {
  return englishList(LOCALE_OVERRIDE_FIELDS.filter((field) => fields.has(field)).map(label));
}

function overriddenHelp(fields: ReadonlySet<LocaleOverrideField>, languageName: string): string {
  return `Overridden for ${languageName}: ${summary(fields)}`;
}
