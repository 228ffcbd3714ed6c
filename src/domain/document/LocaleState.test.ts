/*
 * Checks which language counts as the base, and what holds where a document or a list has no
 * languages.
 */
import { expect, test } from "vitest";
import { makeDocument, makeLocaleState } from "#test/documents.ts";
import { LocaleState } from "./LocaleState.ts";
import { ProjectData } from "./ProjectData.ts";

test("the first language is the base, and English where there is none", () => {
  // "de" is active but "fr" comes first, so the active language isn't the base.
  const state = makeLocaleState(["fr", "de"], {}, "de");
  expect([LocaleState.isBaseLocale(state), LocaleState.isBaseLocale(state, "fr")]).toEqual([
    false,
    true,
  ]);
  expect(LocaleState.isBaseLocale(makeLocaleState([]), "en")).toBe(true);
  // A code that isn't listed serves as its own label.
  expect(LocaleState.languageLabel(state, "xx")).toBe("xx");
});

test("documents without languages share one default state", () => {
  const state = ProjectData.resolvedLocaleState(makeDocument([]));
  // Compares identity: both documents must get the one shared object.
  expect(ProjectData.resolvedLocaleState(ProjectData.make([]))).toBe(state);
  expect(LocaleState.languageLabel(state)).toBe("English");
});
