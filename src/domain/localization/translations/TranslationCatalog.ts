import { isJsonRecord, type JsonRecord, type JsonValue } from "#domain/core/json.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { textOrder } from "#domain/core/textOrder.ts";
import { LocaleState } from "#domain/document/LocaleState.ts";
import type { LocaleDefinition } from "#domain/document/LocaleState.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import { LocaleCodeMatcher } from "../codes/LocaleCodeMatcher.ts";
import { LocaleService } from "../LocaleService.ts";

/**
 * The texts of a project as a String Catalog, which stands beside the document so that other tools
 * can translate them. The document stays the complete record of its own texts; other tools' entries
 * may hold more than it can, and are kept as they are.
 */
export interface TranslationCatalog {
  readonly sourceLanguage: string;
  /**
   * The strings by text key. The project's own have a comment, which names the rows that show the
   * text, and localizations by language code, the base language among them.
   */
  readonly strings: StringMap<JsonRecord>;
  readonly version: string;
}

export const TranslationCatalog = {
  baseTexts: translatableTexts,
  build,
  json: (catalog: TranslationCatalog): string => pretty(catalog),
  decode,
  localizations: localizationsOf,
  translation,
  unit,
  withBaseText,
  unreadable,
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
        { ...rowComment([...labels]), localizations: localizations(key, text, state) },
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

function visibleText({ text, richText }: CanvasShapeModel): string | undefined {
  const shown = text ?? (richText === undefined ? undefined : RichText.plainText(richText));
  return shown?.trim() ? shown : undefined;
}

function rowComment(labels: readonly string[]): { readonly comment?: string } {
  if (labels.length === 0) return {};
  return { comment: `${labels.length === 1 ? "Row" : "Rows"}: ${labels.join(", ")}` };
}

function localizations(key: string, baseText: string, state: LocaleState): JsonRecord {
  const translations = state.locales.slice(1).flatMap(({ code }) => {
    const text = LocaleState.override(state, code, key)?.text;
    return text?.trim() ? [[code, unit(text)] as const] : [];
  });
  return StringMap.from([[LocaleState.baseLocaleCode(state), unit(baseText)], ...translations]);
}

/** A finished translation as the file has it. */
function unit(value: string): JsonRecord {
  return { stringUnit: { state: TRANSLATED_STATE, value } };
}

/**
 * JSON as the translation tools of String Catalogs lay it out, to the byte: a blank on both sides of
 * the colon, sorted keys, an empty line in an empty object and no line feed at the end.
 */
function pretty(value: unknown, indentation = ""): string {
  if (typeof value !== "object" || value === null) return JSON.stringify(value);
  const inner = `${indentation}  `;
  const [open, close] = Array.isArray(value) ? "[]" : "{}";
  const members = Array.isArray(value)
    ? value.map((element) => inner + pretty(element, inner))
    : Object.entries(value)
        .sort(([a], [b]) => textOrder(a, b))
        .map(([key, member]) => `${inner}${JSON.stringify(key)} : ${pretty(member, inner)}`);
  return `${open}\n${members.join(",\n")}\n${indentation}${close}`;
}

/** None for a text that is no catalog. */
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
    Object.values(value["strings"]).every(isJsonRecord)
  );
}

/** The texts by language code; empty for a string that has none. */
function localizationsOf({ strings }: TranslationCatalog, key: string): JsonRecord {
  return record(strings[key]?.["localizations"]);
}

/**
 * The words of a string in a language: "" where nobody has translated it, undefined where they aren't
 * one plain text but vary with a number or the device.
 */
function translation(catalog: TranslationCatalog, key: string, code: string): string | undefined {
  const { sourceLanguage } = catalog;
  const localizations = localizationsOf(catalog, key);
  if (!Object.hasOwn(localizations, code)) return "";
  const value = plainText(localizations[code]);
  if (code === sourceLanguage) return value;
  const isNew = record(record(localizations[code])["stringUnit"])["state"] === "new";
  // Some tools put the base text there for whom is to translate it.
  return isNew && value === plainText(localizations[sourceLanguage]) ? "" : value;
}

function plainText(localization: JsonValue | undefined): string | undefined {
  const { stringUnit, variations, substitutions } = record(localization);
  const { value } = record(stringUnit);
  if (typeof value !== "string" || variations || substitutions) return undefined;
  // Blanks say nothing.
  return value.trim() === "" ? "" : value;
}

function record(value: JsonValue | undefined): JsonRecord {
  return isJsonRecord(value) ? value : {};
}

/**
 * The localizations of a string that gets another base text. Some tools put that in place of a translation
 * for whom is to make one: it changes, too, or it would pass for a translation.
 */
function withBaseText(
  catalog: TranslationCatalog,
  key: string,
  text: string,
): Record<string, JsonValue> {
  const localizations = StringMap.copy(localizationsOf(catalog, key));
  for (const [code, localization] of Object.entries(localizations)) {
    if (!plainText(localization) || translation(catalog, key, code) !== "") continue;
    const { stringUnit, ...others } = record(localization);
    localizations[code] = { ...others, stringUnit: { ...record(stringUnit), value: text } };
  }
  return localizations;
}

/** The languages into which the catalog can translate. */
function translatedLanguages(
  state: LocaleState,
  { sourceLanguage }: TranslationCatalog,
): readonly LocaleDefinition[] {
  return state.locales.slice(1).filter(({ code }) => code !== sourceLanguage);
}

/** A translation in the catalog that the project can't show. */
export interface UnreadableTranslation {
  readonly key: string;
  readonly code: string;
  readonly text: string;
  /** The language as the project names it. */
  readonly language: string;
  /** The project's code, where the catalog has another one for the same language. */
  readonly ownCode?: string;
}

/** Entries that aren't one plain text, and those of languages that the project writes otherwise. */
function unreadable(
  { rows, localeState }: ProjectData,
  text: string | null,
): readonly UnreadableTranslation[] {
  const catalog = text ? decode(text) : undefined;
  if (!catalog || !localeState) return [];
  const languages = translatedLanguages(localeState, catalog);
  const codes = languages.map(({ code }) => code);
  return [...new Map(translatableTexts(rows).map(({ key, text }) => [key, text]))].flatMap(
    ([key, text]) =>
      Object.keys(localizationsOf(catalog, key)).flatMap((code) => {
        const ownCode = LocaleCodeMatcher.otherSpelling(code, codes);
        const language = languages.find((locale) => locale.code === (ownCode ?? code))?.label;
        if (language === undefined) return [];
        if (ownCode !== undefined) return [{ key, code, text, language, ownCode }];
        const isShown = translation(catalog, key, code) !== undefined;
        return isShown ? [] : [{ key, code, text, language }];
      }),
  );
}

/** Whether the project has texts in more than its base language, or could have. */
function hasTranslations(state: LocaleState): boolean {
  return (
    state.locales.length > 1 ||
    Object.values(state.overrides).some((entries) => Object.keys(entries).length > 0)
  );
}
