/*
 * Checks the catalogs of translations against the English texts that interfaceTexts gathers from
 * the source, which serve as the catalogs' keys. The texts are gathered once and shared, while
 * each test reads the catalog of its language afresh. A catalog has to hold exactly these texts,
 * show the same values in each, and call controls by their translated names within sentences.
 */
import { readdirSync, readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { AppLanguage } from "#shared/AppLanguage.ts";
import { CATALOGS, interfaceTexts } from "./interfaceTexts.ts";

const texts = interfaceTexts();
const languages = AppLanguage.available.filter((code) => code !== "en");

test("every language but English has a catalog", () => {
  // Compares in order, so the available languages must be listed sorted by code; a stray file in
  // the folder fails as well.
  expect(readdirSync(CATALOGS).toSorted()).toEqual(languages.map((code) => `${code}.json`));
});

/** Controls that sentences name, and the words by which these are found. */
const NAMED: Readonly<Record<string, string>> = {
  "Display Type": '"Display Type"',
  Fix: "Fix uploads",
  General: "▸ General",
  "New Experiment": "choose New Experiment",
  "Replace All Screenshots": "Replace All Screenshots skips",
  "Review Changes": "Review Changes is",
  "Send changes to review": '"Send changes to review"',
  Settings: "in Settings",
  "Shrink to Fit": "turn on Shrink to Fit",
  "Upload to": "under Upload to",
};

test.each(languages)("sentences in %s call controls by the names that these have there", (code) => {
  const catalog = catalogOf(code);
  for (const [control, words] of Object.entries(NAMED)) {
    const sentences = [...texts].filter((text) => text.includes(words));
    // Without this a reworded sentence would no longer be found, and the check below would pass on
    // an empty list.
    expect(sentences).not.toEqual([]);
    // A sentence without a translation counts as wrong too.
    const others = sentences.filter((text) => !catalog[text]?.includes(catalog[control]!));
    expect(others.map((text) => [catalog[control], catalog[text]])).toEqual([]);
  }
});

test.each(languages)("%s has every text of the application, with its values", (code) => {
  const catalog = catalogOf(code);
  const entries = Object.entries(catalog);
  expect([...texts].filter((text) => !Object.hasOwn(catalog, text))).toEqual([]);
  // Pruned by collect-interface-texts.ts.
  expect(entries.filter(([text]) => !texts.has(text))).toEqual([]);
  expect(entries.filter(([text, own]) => !own || values(text) !== values(own))).toEqual([]);
});

function catalogOf(code: string): Readonly<Record<string, string>> {
  return JSON.parse(readFileSync(`${CATALOGS}/${code}.json`, "utf8")) as Record<string, string>;
}

/** Which values a text shows, and how, whatever their order. */
function values(text: string): string {
  // Values without a position are numbered as they come: "%@ of %lld" gives "1@,2lld", and so does
  // "%2$lld: %1$@". Swapping them without positions gives "1lld,2@", which differs.
  let next = 1;
  const shown = text.matchAll(/%(?:(\d+)\$)?(@|lld|d)/g);
  return Array.from(shown, ([, position, kind]) => `${position ?? next++}${kind}`)
    .toSorted()
    .join();
}
