/** Every way in which a language code of a store or a folder meets one of a project. */
import { expect, it } from "vitest";
import { ASCLanguageMatcher } from "./ASCLanguageMatcher.ts";
import { ASCLocaleMatcher } from "./ASCLocaleMatcher.ts";
import { GooglePlayLanguageMatcher } from "./GooglePlayLanguageMatcher.ts";
import { LocaleCodeMatcher } from "./LocaleCodeMatcher.ts";
import { LocaleDisplayName } from "./LocaleDisplayName.ts";
import { LOCALE_PRESETS } from "./localePresets.ts";

it.each([
  ["pt-BR", ["pt", "pt-PT"], "pt"],
  ["pt_br", ["pt-BR", "pt"], "pt-BR"],
  ["ZH-hant", ["zh", "zh-Hant"], "zh-Hant"],
  ["en-US", ["en_US"], undefined],
  ["eng", ["en"], undefined],
])("%s among %j belongs to %s", (code, projectCodes, owner) => {
  expect(LocaleCodeMatcher.match(code, projectCodes)).toBe(owner);
});

it.each([
  ["pt_BR", "pt-BR"],
  ["pt-br", "pt-BR"],
  ["zh-Hans", "zh"],
  ["nb", "no"],
  ["de-DE", "de"],
  ["de", undefined],
  ["en-GB", undefined],
  ["not a code", undefined],
])("%s may be another spelling: %s", (code, own) => {
  const projectCodes = ["en", "de", "pt-BR", "zh", "no"];
  expect(LocaleCodeMatcher.otherSpelling(code, projectCodes)).toBe(own);
});

it("knows the shape of a language code", () => {
  const tokens = ["de", "en_US", "zh-Hans-CN", "english", "e", "en-", "en-US-x-y"];
  expect(tokens.filter(LocaleCodeMatcher.looksLikeLocaleCode)).toEqual(tokens.slice(0, 3));
});

it("gives each App Store localization to one language", () => {
  const [us, gb, au, fr] = ["en-US", "en-GB", "en-AU", "fr-FR"].map((locale) => ({
    attributes: { locale },
  }));
  const owned = ASCLocaleMatcher.assign(["en", "en-GB"], [us!, gb!, au!, fr!]);
  expect(Object.fromEntries(owned)).toEqual({ en: [us, au], "en-GB": [gb] });
});

it.each([
  ["en", "en-US"],
  ["EN", "en-US"],
  ["zh-hant", "zh-Hant"],
  ["pt-PT", "pt-PT"],
  ["de-DE", "de-DE"],
  ["AR-sa", "ar-SA"],
  ["en-IN", undefined],
  ["en_US", undefined],
])("%s is %s in the App Store", (code, storeCode) => {
  expect(ASCLanguageMatcher.appStoreLanguageCode(code)).toBe(storeCode);
});

it("lacks the built-in languages that a store doesn't have", () => {
  const codes = LOCALE_PRESETS.map(({ code }) => code);
  const missing = (find: (code: string) => string | undefined) =>
    codes.filter((code) => !find(code));
  expect(missing(ASCLanguageMatcher.appStoreLanguageCode).join(" ")).toBe(
    "bg sr fa fil lt lv et kk uz sw af my km ne si mn az ka hy be sq mk bs is mt ga cy eu gl",
  );
  expect(missing(GooglePlayLanguageMatcher.playLanguageCode).join(" ")).toBe("uz bs mt ga cy");
});

it.each([
  ["he", "iw-IL"],
  ["es-MX", "es-419"],
  ["EN", "en-US"],
  ["en-IN", "en-IN"],
  ["zh-hans", undefined],
])("%s is %s on Google Play", (code, playCode) => {
  expect(GooglePlayLanguageMatcher.playLanguageCode(code)).toBe(playCode);
});

it.each([
  [
    ["en", "en-US", "fr"],
    ["en-US", "fr"],
  ],
  [
    ["en", "en-GB"],
    ["en", "en-GB"],
  ],
  [["pt-BR", "pt"], ["pt-BR"]],
  [["zh", "zh-Hans", "uz"], ["zh"]],
])("of %j, %j upload by default", (codes, uploading) => {
  expect([...GooglePlayLanguageMatcher.defaultUploadCodes(codes)]).toEqual(uploading);
});

it.each([
  ["pt-BR", "Portuguese (Brazil)"],
  ["zh-Hant", "Chinese (Traditional)"],
  ["es-419", "Spanish (Latin America)"],
  ["xq", "xq"],
  ["not a code", "not a code"],
])("%s reads as %s", (code, name) => {
  expect(LocaleDisplayName.of(code)).toBe(name);
});
