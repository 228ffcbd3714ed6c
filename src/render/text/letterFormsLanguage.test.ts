import { expect, test } from "vitest";
import { letterFormsLanguage } from "./letterFormsLanguage.ts";

test.each([
  ["zh-Hant", "zh-Hant"],
  ["zh_TW", "zh-TW"],
  ["ja", "ja"],
  ["kok", "en"],
  ["de", "en"],
])("a text in %s has the letter forms of %s", (localeCode, language) => {
  expect(letterFormsLanguage(localeCode)).toBe(language);
});
