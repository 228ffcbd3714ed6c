/*
 * Checks that withNews, given news written for another base language, switches the document to
 * that base and back without disturbing its texts or the order of its languages.
 */
import { expect, test } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { newWords, withNews } from "./withNews.ts";

test("news from before another base language was chosen leave the languages in their order", () => {
  const shapes = [makeShape({ id: "title", type: "text", text: "Hello" })];
  const texts = { fr: { title: { text: "Salut" } } };
  const data = makeDocument([makeRow({ shapes })], makeLocaleState(["en", "de", "fr"], texts));
  const strings = { title: { localizations: { de: newWords("Hallo", "") } } };
  // French is the source here while the document's base is English, which forces the switch in
  // both directions.
  const news = JSON.stringify({ sourceLanguage: "fr", version: "1.0", strings });
  const { localeState, rows } = withNews(data, news);
  expect(rows[0]?.shapes[0]?.text).toBe("Hello");
  expect(localeState?.locales.map(({ code }) => code)).toEqual(["en", "de", "fr"]);
  expect(localeState?.overrides).toMatchObject({
    de: { title: { text: "Hallo" } },
    fr: { title: { text: "Salut" } },
  });
});
