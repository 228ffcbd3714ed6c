/*
 * Pins down the catalog that a project's texts become, and how a catalog edited elsewhere is read
 * against the project. Most cases build a document around one headline, turn it into a catalog and
 * compare the JSON as a string, so that key order and blanks count. The last case goes the other
 * way and feeds hand-made JSON to the reader.
 */
import { describe, expect, it, test } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { TranslationCatalog } from "./TranslationCatalog.ts";

/**
 * The quote and the line feed must be escaped in the JSON, while the slash must stay as it is.
 */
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

describe("the file", () => {
  it("is laid out to the byte", () => {
    // German stands before English because the output sorts its keys, although the base language
    // is put in first. French has no text and so no entry.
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
    // Labels are trimmed before they are compared, so the first two count as one, and the empty
    // label adds nothing.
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

test("translations that aren't plain text are told", () => {
  const variations = { plural: { other: unit("%lld Tage") } };
  const strings = { HERO: { localizations: { fr: unit("Salut"), de: { variations } } } };
  // Decoding has to strip the byte order mark, since JSON.parse would throw on it and the result
  // would be empty.
  const text = `\uFEFF${JSON.stringify({ sourceLanguage: "en", strings, version: "1.0" })}`;
  // French is one plain string and passes; German varies by number and has no single text to show.
  // The project's own "Alt" makes no difference.
  expect(TranslationCatalog.unreadable(makeData({ text: "Alt" }), text)).toEqual([
    { key: "HERO", code: "de", text: headline.text, language: "de" },
  ]);
});
