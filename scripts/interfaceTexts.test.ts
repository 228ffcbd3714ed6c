import { readdirSync, readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { AppLanguage } from "#shared/AppLanguage.ts";
import { CATALOGS, interfaceTexts } from "./interfaceTexts.ts";

const texts = interfaceTexts();
const languages = AppLanguage.available.filter((code) => code !== "en");

test("every language but English has a catalog", () => {
  expect(readdirSync(CATALOGS).toSorted()).toEqual(languages.map((code) => `${code}.json`));
});

test.each(languages)("%s has every text of the application, with its values", (code) => {
  const catalog: unknown = JSON.parse(readFileSync(`${CATALOGS}/${code}.json`, "utf8"));
  const entries = Object.entries(catalog as Record<string, string>);
  expect([...texts].filter((text) => !Object.hasOwn(catalog as object, text))).toEqual([]);
  // Pruned by collect-interface-texts.ts.
  expect(entries.filter(([text]) => !texts.has(text))).toEqual([]);
  expect(entries.filter(([text, own]) => !own || values(text) !== values(own))).toEqual([]);
});

/** Which values a text shows, and how, whatever their order. */
function values(text: string): string {
  let next = 1;
  const shown = text.matchAll(/%(?:(\d+)\$)?(@|lld|d)/g);
  return Array.from(shown, ([, position, kind]) => `${position ?? next++}${kind}`)
    .toSorted()
    .join();
}
