import { isJsonRecord } from "../core/json.ts";
import { StringMap } from "../core/StringMap.ts";
import { textOrder } from "../core/textOrder.ts";
import { LocaleState } from "../document/LocaleState.ts";
import type { ShapeLocaleOverride } from "../document/LocaleState.ts";
import type { ProjectData } from "../document/ProjectData.ts";
import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { RichText } from "../text/RichText.ts";
import { LocaleOverrideField } from "./LocaleOverrideField.ts";
import { LocaleService } from "./LocaleService.ts";
import { writeOverrides } from "./overrideWrites.ts";

/**
 * The texts of a project as a String Catalog, which stands beside the document so that other tools
 * can translate them. The document stays the complete record.
 */
export interface TranslationCatalog {
  readonly sourceLanguage: string;
  /** By text key. */
  readonly strings: StringMap<CatalogEntry>;
  readonly version: string;
}

interface CatalogEntry {
  /** The rows that show the text. */
  readonly comment?: string;
  /** By language code, the base language among them. */
  readonly localizations: StringMap<Localization>;
}

interface Localization {
  readonly stringUnit: { readonly state: string; readonly value: string };
}

export const TranslationCatalog = {
  build,
  json: (catalog: TranslationCatalog): string => pretty(catalog),
  decode,
  loading,
  hasTranslations,
};

const TRANSLATED_STATE = "translated";

function build(rows: readonly ScreenshotRow[], state: LocaleState): TranslationCatalog {
  const strings = new Map<string, { readonly text: string; readonly labels: Set<string> }>();
  for (const { key, text, label } of translatableTexts(rows)) {
    const string = strings.get(key) ?? { text, labels: new Set() };
    if (label) string.labels.add(label);
    strings.set(key, string);
  }
  return {
    sourceLanguage: LocaleState.baseLocaleCode(state),
    strings: StringMap.from(
      [...strings].map(([key, { text, labels }]) => [
        key,
        { comment: rowComment([...labels]), localizations: localizations(key, text, state) },
      ]),
    ),
    version: "1.0",
  };
}

/** The text shapes with something to read. */
function translatableTexts(
  rows: readonly ScreenshotRow[],
): readonly { readonly key: string; readonly text: string; readonly label: string }[] {
  return rows.flatMap((row) =>
    row.shapes.flatMap((shape) => {
      const text = shape.type === "text" ? visibleText(shape) : undefined;
      if (text === undefined) return [];
      return { key: LocaleService.textTranslationKey(shape), text, label: row.label.trim() };
    }),
  );
}

function visibleText({
  text,
  richText,
}: {
  readonly text?: string;
  readonly richText?: string;
}): string | undefined {
  const shown = text ?? (richText === undefined ? undefined : RichText.plainText(richText));
  return shown?.trim() ? shown : undefined;
}

function rowComment(labels: readonly string[]): string | undefined {
  if (labels.length === 0) return undefined;
  return `${labels.length === 1 ? "Row" : "Rows"}: ${labels.join(", ")}`;
}

function localizations(key: string, baseText: string, state: LocaleState): StringMap<Localization> {
  const translations = state.locales.slice(1).flatMap(({ code }) => {
    const value = visibleText(LocaleState.override(state, code, key) ?? {});
    return value === undefined ? [] : [[code, unit(value)] as const];
  });
  return StringMap.from([[LocaleState.baseLocaleCode(state), unit(baseText)], ...translations]);
}

function unit(value: string): Localization {
  return { stringUnit: { state: TRANSLATED_STATE, value } };
}

/**
 * JSON as the translation tools of String Catalogs lay it out, to the byte: a blank on both sides of
 * the colon, sorted keys, an empty line in an empty object and no line feed at the end.
 */
function pretty(value: unknown, indentation = ""): string {
  if (typeof value !== "object" || value === null) return JSON.stringify(value);
  const inner = `${indentation}  `;
  const members = Object.entries(value)
    .filter(([, member]) => member !== undefined)
    .sort(([a], [b]) => textOrder(a, b))
    .map(([key, member]) => `${inner}${JSON.stringify(key)} : ${pretty(member, inner)}`);
  return `{\n${members.join(",\n")}\n${indentation}}`;
}

/** None for a text that is no catalog of plain texts: plural and device variations aren't read. */
function decode(text: string): TranslationCatalog | undefined {
  let value: unknown;
  try {
    value = JSON.parse(text.replace(/^\uFEFF/, ""));
  } catch {
    return undefined;
  }
  return isCatalog(value) ? value : undefined;
}

function isCatalog(value: unknown): value is TranslationCatalog {
  return (
    isJsonRecord(value) &&
    typeof value["sourceLanguage"] === "string" &&
    typeof value["version"] === "string" &&
    isJsonRecord(value["strings"]) &&
    Object.values(value["strings"]).every(
      (entry) =>
        isJsonRecord(entry) &&
        isJsonRecord(entry["localizations"]) &&
        Object.values(entry["localizations"]).every(isLocalization),
    )
  );
}

function isLocalization(value: unknown): value is Localization {
  const stringUnit = isJsonRecord(value) ? value["stringUnit"] : undefined;
  return (
    isJsonRecord(stringUnit) &&
    typeof stringUnit["state"] === "string" &&
    typeof stringUnit["value"] === "string"
  );
}

/** The keys that a catalog can translate. */
function representedKeys(rows: readonly ScreenshotRow[]): ReadonlySet<string> {
  return new Set(translatableTexts(rows).map(({ key }) => key));
}

/**
 * Takes over the catalog's translations. An empty value clears one; a language without a value keeps
 * what it has. Base texts never change through a catalog.
 */
function merging(
  state: LocaleState,
  catalog: TranslationCatalog,
  rows: readonly ScreenshotRow[],
): LocaleState {
  const keys = representedKeys(rows);
  const strings = Object.entries(catalog.strings).filter(([key]) => keys.has(key));
  const codes = state.locales
    .slice(1)
    .map(({ code }) => code)
    .filter((code) => code !== catalog.sourceLanguage);
  return codes.reduce((merged, code) => {
    return writeOverrides(merged, code, (entries) => {
      for (const [key, { localizations: translations }] of strings) {
        if (!Object.hasOwn(translations, code)) continue;
        const override = entries.entry(key) ?? {};
        const translated = withTranslation(override, translations[code]!.stringUnit.value);
        if (translated !== override) entries.replace(key, translated);
      }
    });
  }, state);
}

/** Equal words keep the formatting that the document has for them. */
function withTranslation(override: ShapeLocaleOverride, value: string): ShapeLocaleOverride {
  const { text, richText } = override;
  const current = text ?? (richText && RichText.plainText(richText));
  if (value !== "" && value === current) return override;
  return { ...LocaleOverrideField.clear("text", override), text: value || undefined };
}

/** A text that is no catalog changes nothing, and neither does any for a document without languages. */
function loading(data: ProjectData, text: string | null | undefined): ProjectData {
  const catalog = text ? decode(text) : undefined;
  if (!catalog || !data.localeState) return data;
  const localeState = merging(data.localeState, catalog, data.rows);
  return localeState === data.localeState ? data : { ...data, localeState };
}

/** Whether the project has texts in more than its base language, or could have. */
function hasTranslations(state: LocaleState): boolean {
  return (
    state.locales.length > 1 ||
    Object.values(state.overrides).some((entries) => Object.keys(entries).length > 0)
  );
}
