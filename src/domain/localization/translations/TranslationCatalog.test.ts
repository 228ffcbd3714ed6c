import { describe, expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { RichText } from "#domain/text/RichText.ts";
import { TranslationCatalog } from "./TranslationCatalog.ts";

const headline = makeShape({ id: "HERO", type: "text", text: 'Say "hi"\n/ all' });

function makeData(german?: ShapeLocaleOverride): ProjectData {
  return makeDocument(
    [makeRow({ label: "Hero", shapes: [headline] })],
    makeLocaleState(["en", "de", "fr"], german && { de: { HERO: german } }),
  );
}

function catalogOf({ rows, localeState }: ProjectData): string {
  return TranslationCatalog.json(TranslationCatalog.build(rows, localeState!));
}

const unit = (value: string) => ({ stringUnit: { state: "translated", value } });

function edited(localizations: Record<string, unknown>): string {
  const strings = { HERO: { localizations }, UNKNOWN: { localizations: { de: unit("Nichts") } } };
  return `\uFEFF${JSON.stringify({ sourceLanguage: "en", strings, version: "1.0" })}`;
}

const loaded = (data: ProjectData, localizations: Record<string, unknown>): ProjectData =>
  TranslationCatalog.loading(data, edited(localizations));

const germanOf = (data: ProjectData) => data.localeState?.overrides["de"]?.["HERO"];

describe("the file", () => {
  it("is laid out to the byte", () => {
    expect(catalogOf(makeData({ text: "Gr\u00FC\u00DFe" }))).toBe(String.raw`{
  "sourceLanguage" : "en",
  "strings" : {
    "HERO" : {
      "comment" : "Row: Hero",
      "localizations" : {
        "de" : {
          "stringUnit" : {
            "state" : "translated",
            "value" : "Grüße"
          }
        },
        "en" : {
          "stringUnit" : {
            "state" : "translated",
            "value" : "Say \"hi\"\n/ all"
          }
        }
      }
    }
  },
  "version" : "1.0"
}`);
  });

  it("has an empty line where no text is to be translated", () => {
    const data = makeDocument([makeRow()], makeLocaleState(["en", "de"]));
    expect(catalogOf(data)).toBe(
      '{\n  "sourceLanguage" : "en",\n  "strings" : {\n\n  },\n  "version" : "1.0"\n}',
    );
  });

  it("names the rows of a string once each", () => {
    const rows = ["Hero", " Hero ", "", "More"].map((label) =>
      makeRow({ label, shapes: [headline] }),
    );
    const { strings } = TranslationCatalog.build(rows, makeLocaleState(["en"]));
    expect(strings["HERO"]?.comment).toBe("Rows: Hero, More");
    const unnamed = TranslationCatalog.build([rows[2]!], makeLocaleState(["en"]));
    expect(TranslationCatalog.json(unnamed)).not.toContain("comment");
  });

  it("leaves out blank translations and languages without one", () => {
    expect(catalogOf(makeData({ text: " " }))).toBe(catalogOf(makeData()));
  });
});

describe("an edited file", () => {
  it.each([
    { value: "Neu", german: { text: "Neu", fontSize: 9 }, why: "replaces a translation" },
    { value: "", german: { fontSize: 9 }, why: "clears one with an empty value" },
  ])("$why", ({ value, german }) => {
    const data = makeData({ text: "Alt", richText: "runs", fontSize: 9 });
    expect(germanOf(loaded(data, { de: unit(value) }))).toEqual(german);
  });

  it("leaves the formatting of words that it didn't change", () => {
    const richText = RichText.encode([{ text: "Hallo", bold: true }]);
    const data = makeData({ text: "Hallo", richText });
    expect(loaded(data, { de: unit("Hallo") })).toBe(data);
  });

  it("translates words that had a format only, but not into themselves", () => {
    const richText = RichText.encode([{ text: "Hallo", bold: true }]);
    const data = makeData({ richText });
    expect(loaded(data, { de: unit(headline.text!) })).toBe(data);
    expect(germanOf(loaded(data, { de: unit("Hallo") }))).toEqual({ text: "Hallo", richText });
    expect(germanOf(loaded(data, { de: unit("Neu") }))).toEqual({ text: "Neu" });
  });

  it("changes neither base texts nor languages that it doesn't name or the project doesn't have", () => {
    const data = makeData({ text: "Alt" });
    expect(loaded(data, { en: unit("Changed"), es: unit("Hola") })).toBe(data);
  });

  it("of another base language writes no translation into the present one", () => {
    const catalog = TranslationCatalog.json({
      sourceLanguage: "de",
      strings: {
        HERO: { localizations: { de: unit("Hallo"), en: unit("Hi"), fr: unit("Salut") } },
      },
      version: "1.0",
    });
    const merged = TranslationCatalog.loading(makeData(), catalog);
    expect(merged.localeState?.overrides).toEqual({ fr: { HERO: { text: "Salut" } } });
  });

  it.each(["{", "[]", '{"sourceLanguage":"en","strings":[],"version":"1.0"}'])(
    "that is no catalog changes nothing: %s",
    (content) => {
      const data = makeData({ text: "Alt" });
      expect(TranslationCatalog.loading(data, content)).toBe(data);
    },
  );

  it("is taken over but for what isn't plain text, which is told", () => {
    const variations = { plural: { other: unit("%lld Tage") } };
    const localizations = { fr: unit("Salut"), de: { variations } };
    const data = makeData({ text: "Alt" });
    expect(loaded(data, localizations).localeState?.overrides).toEqual({
      de: { HERO: { text: "Alt" } },
      fr: { HERO: { text: "Salut" } },
    });
    expect(TranslationCatalog.unreadable(data, edited(localizations))).toEqual([
      { key: "HERO", code: "de", text: headline.text, language: "de" },
    ]);
  });

  it("with the base text for whom is to translate it has no translation yet", () => {
    const data = makeData();
    const copied = { stringUnit: { state: "new", value: "Hi" } };
    expect(loaded(data, { en: unit("Hi"), de: copied, fr: copied })).toBe(data);
  });
});
