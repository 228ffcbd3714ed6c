import { expect, it } from "vitest";
import { ASCLanguageMatcher } from "./codes/ASCLanguageMatcher.ts";
import { GooglePlayLanguageMatcher } from "./codes/GooglePlayLanguageMatcher.ts";
import { LocaleFolderImportPlanner } from "./LocaleFolderImportPlanner.ts";
import type { LocaleFolderListing } from "./LocaleFolderImportPlanner.ts";
import { LOCALE_PRESETS } from "./codes/localePresets.ts";

const row = { width: 1290, height: 2796 };

function plan(
  projectCodes: readonly string[],
  folderNames: readonly string[],
  files: readonly string[] = [],
  sizes: Readonly<Record<string, { width: number; height: number } | undefined>> = {},
) {
  const listing: LocaleFolderListing = {
    files,
    folders: folderNames.map((name) => ({ name, files: [`${name}/10.png`, `${name}/9.png`] })),
  };
  const sizeOf = (path: string) => (path in sizes ? sizes[path] : row);
  return LocaleFolderImportPlanner.plan(listing, projectCodes, row, sizeOf);
}

it("imports one folder for each language, in the project's order", () => {
  const planned = plan(["en", "de"], ["images", "de-DE", "en-GB", "en-US", "xx"]);
  expect(planned).toEqual({
    batches: [
      { localeCode: "en", files: ["en-US/9.png", "en-US/10.png"] },
      { localeCode: "de", files: ["de-DE/9.png", "de-DE/10.png"] },
    ],
    unmatchedLocaleFolders: ["en-GB", "xx"],
    skippedForSize: [],
  });
  const { addable, ignored } = LocaleFolderImportPlanner.addableLocales(planned, ["en", "de"]);
  expect(addable).toEqual([
    { locale: { code: "en-GB", label: "English (UK)" }, folders: ["en-GB"] },
  ]);
  expect(ignored).toEqual(["xx"]);
});

it("knows every language by the names that the stores' own tools give its folder", () => {
  for (const { code } of LOCALE_PRESETS) {
    const stores = [
      ASCLanguageMatcher.appStoreLanguageCode(code),
      GooglePlayLanguageMatcher.playLanguageCode(code),
    ].filter((name) => name !== undefined);
    for (const name of stores) expect(plan([code], [name]).batches, name).toHaveLength(1);
  }
});

it.each([
  ["iw-IL", ["en", "he"], "he"],
  ["nb-NO", ["en", "no"], "no"],
  ["nb-NO", ["no", "nb"], "nb"],
  ["iw-IL", ["en", "iw"], "iw"],
  ["he", ["en", "iw"], "iw"],
  ["zh-CN", ["zh-Hant", "zh-Hans"], "zh-Hans"],
  ["zh-TW", ["zh", "zh-Hant"], "zh-Hant"],
  ["zh-HK", ["zh", "zh-Hant"], "zh-Hant"],
  ["es-419", ["es", "es-MX"], "es-MX"],
  ["es-419", ["es"], "es"],
  ["zh-TW", ["zh-Hans"], undefined],
])("takes the folder %s among %j for %s", (name, codes, code) => {
  expect(plan(codes, [name]).batches.map(({ localeCode }) => localeCode)).toEqual(
    code === undefined ? [] : [code],
  );
});

it("offers to add the languages of such folders", () => {
  const planned = plan(["en"], ["iw-IL", "nb-NO", "zh-CN", "zh-TW"]);
  const { addable, ignored } = LocaleFolderImportPlanner.addableLocales(planned, ["en"]);
  expect(addable.map(({ locale }) => locale.code)).toEqual(["he", "no", "zh", "zh-Hant"]);
  expect(ignored).toEqual([]);
});

it("leaves out pictures that miss the size by more than a pixel or can't be measured", () => {
  const files = ["1_en.png", "2_en.png", "3_en.png"];
  const planned = plan(["en"], [], files, {
    "1_en.png": { width: 1289, height: 2797 },
    "2_en.png": { width: 1290, height: 2794 },
    "3_en.png": undefined,
  });
  expect(planned.batches).toEqual([{ localeCode: "en", files: ["1_en.png"] }]);
  expect(planned.skippedForSize).toEqual(["2_en.png", "3_en.png"]);
});

it("offers one language for all folders that stand for it", () => {
  const planned = plan(["en"], ["fr-CH", "fr-BE"]);
  const { addable } = LocaleFolderImportPlanner.addableLocales(planned, ["en"]);
  expect(addable).toEqual([
    { locale: { code: "fr", label: "French" }, folders: ["fr-BE", "fr-CH"] },
  ]);
});

it.each([
  ["01_de.png", ["en", "de"], "de"],
  ["en-US_1.png", ["en", "en-US"], "en-US"],
  ["en-US_1.png", ["en"], "en"],
  ["first screen.png", ["en"], undefined],
])("finds in %s among %j the language %s", (name, codes, code) => {
  expect(LocaleFolderImportPlanner.localeCodeInFileName(name, codes)).toBe(code);
});
