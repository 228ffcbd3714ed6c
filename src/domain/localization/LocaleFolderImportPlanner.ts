import { finderOrder } from "../core/finderOrder.ts";
import type { Size } from "../core/geometry.ts";
import type { LocaleDefinition } from "../document/LocaleState.ts";
import { ASCLanguageMatcher } from "./codes/ASCLanguageMatcher.ts";
import { GooglePlayLanguageMatcher } from "./codes/GooglePlayLanguageMatcher.ts";
import { LocaleCodeMatcher } from "./codes/LocaleCodeMatcher.ts";
import { LOCALE_PRESETS } from "./codes/localePresets.ts";

/** The pictures of a picked folder. */
export interface LocaleFolderListing {
  /** The names of the files at its top. */
  readonly files: readonly string[];
  readonly folders: readonly LocaleFolder[];
}

export interface LocaleFolder {
  readonly name: string;
  /** Paths from the picked folder on, with "/" between their parts, however deep they lie. */
  readonly files: readonly string[];
}

export interface LocaleFolderImportPlan {
  /** The batches are in the order of the languages, and their files in that of the screenshots. */
  readonly batches: readonly LocaleBatch[];
  /** Folders that are named like languages, but not imported. */
  readonly unmatchedLocaleFolders: readonly string[];
  readonly skippedForSize: readonly string[];
}

export interface LocaleBatch {
  readonly localeCode: string;
  readonly files: readonly string[];
}

export interface AddableLocales {
  readonly addable: readonly {
    readonly locale: LocaleDefinition;
    readonly folders: readonly string[];
  }[];
  readonly ignored: readonly string[];
}

/**
 * Plans the import of screenshots that another tool laid out by language into one row: a folder for
 * each language, or file names that carry it.
 */
export const LocaleFolderImportPlanner = {
  plan,
  canImportFolder,
  addableLocales,
  localeCodeInFileName,
};

/** Hebrew and Norwegian have two codes each: projects may use either, and so may folders. */
function withUsualCode(code: string): string {
  return code.toLowerCase().replace(/^iw\b/, "he").replace(/^nb\b/, "no");
}

/** Pictures that miss the row's screenshot size by more than a pixel are left out. */
function plan(
  listing: LocaleFolderListing,
  projectCodes: readonly string[],
  screenshotSize: Size,
  pixelSize: (path: string) => Size | undefined,
): LocaleFolderImportPlan {
  const filesByLanguage = new Map<string, string[]>();
  const unmatched: string[] = [];
  const skippedForSize: string[] = [];
  const accept = (path: string, code: string): void => {
    if (!isSameSize(pixelSize(path), screenshotSize)) skippedForSize.push(path);
    else filesByLanguage.set(code, [...(filesByLanguage.get(code) ?? []), path]);
  };

  for (const name of listing.files.toSorted(finderOrder)) {
    const code = localeCodeInFileName(name, projectCodes);
    if (code !== undefined) accept(name, code);
  }

  const foldersByLanguage = new Map<string, LocaleFolder[]>();
  for (const folder of listing.folders.toSorted((a, b) => finderOrder(a.name, b.name))) {
    const code = languageNamed(folder.name, projectCodes);
    if (code !== undefined) {
      foldersByLanguage.set(code, [...(foldersByLanguage.get(code) ?? []), folder]);
    } else if (LocaleCodeMatcher.looksLikeLocaleCode(folder.name)) {
      unmatched.push(folder.name);
    }
  }
  for (const [code, folders] of foldersByLanguage) {
    const chosen = preferredFolder(folders, code);
    for (const path of chosen?.files.toSorted(finderOrder) ?? []) accept(path, code);
    unmatched.push(...folders.filter((folder) => folder !== chosen).map(({ name }) => name));
  }

  return {
    batches: projectCodes.flatMap((localeCode) => {
      const files = filesByLanguage.get(localeCode);
      return files ? [{ localeCode, files }] : [];
    }),
    unmatchedLocaleFolders: unmatched.toSorted(finderOrder),
    skippedForSize,
  };
}

function isSameSize(size: Size | undefined, wanted: Size): boolean {
  return (
    size !== undefined &&
    Math.abs(size.width - wanted.width) <= 1 &&
    Math.abs(size.height - wanted.height) <= 1
  );
}

/**
 * The language that a folder or a part of a file name stands for: the one of that code, else one that
 * is uploaded under it, else the one that it is a variety of.
 */
function languageNamed(name: string, codes: readonly string[]): string | undefined {
  const folded = LocaleCodeMatcher.normalized(name);
  // Hong Kong writes traditional characters.
  const variety = folded === "zh-hk" ? "zh-hant" : folded;
  const usual = LocaleCodeMatcher.match(withUsualCode(variety), codes.map(withUsualCode));
  return (
    codes.find((code) => code.toLowerCase() === folded) ??
    codes.find((code) => storeCodes(code).includes(folded)) ??
    LocaleCodeMatcher.match(variety, codes) ??
    codes.find((code) => withUsualCode(code) === usual)
  );
}

/** The stores' codes in lower case, the App Store's first. */
function storeCodes(code: string): string[] {
  const { appStoreLanguageCode } = ASCLanguageMatcher;
  const { playLanguageCode } = GooglePlayLanguageMatcher;
  return [appStoreLanguageCode(code), playLanguageCode(code)].flatMap(
    (storeCode) => storeCode?.toLowerCase() ?? [],
  );
}

/** The one with the language's own code, else the App Store's, Google Play's, or the first. */
function preferredFolder(
  folders: readonly LocaleFolder[],
  projectCode: string,
): LocaleFolder | undefined {
  return (
    [projectCode.toLowerCase(), ...storeCodes(projectCode)]
      .map((code) => folders.find(({ name }) => LocaleCodeMatcher.normalized(name) === code))
      .find((folder) => folder !== undefined) ?? folders[0]
  );
}

/** "de" in "01_de.png": the first part of the name that belongs to a project language. */
function localeCodeInFileName(
  fileName: string,
  projectCodes: readonly string[],
): string | undefined {
  for (const token of fileName.replace(/\.[^.]*$/, "").split(/[_ .]/)) {
    if (!LocaleCodeMatcher.looksLikeLocaleCode(token)) continue;
    const code = languageNamed(token, projectCodes);
    if (code !== undefined) return code;
  }
  return undefined;
}

/** Whether a folder belongs to a project language or to one that could be added. */
function canImportFolder(folderName: string, projectCodes: readonly string[]): boolean {
  return (
    languageNamed(folderName, projectCodes) !== undefined || presetLocale(folderName) !== undefined
  );
}

/** The built-in language that a folder stands for. */
function presetLocale(folderName: string): LocaleDefinition | undefined {
  const codes = LOCALE_PRESETS.map(({ code }) => code);
  const named = languageNamed(folderName, codes);
  return LOCALE_PRESETS.find(({ code }) => code === named);
}

/** The languages that would give the unmatched folders a use. */
function addableLocales(
  { unmatchedLocaleFolders }: LocaleFolderImportPlan,
  projectCodes: readonly string[],
): AddableLocales {
  const folders = new Map<LocaleDefinition, string[]>();
  const ignored: string[] = [];
  for (const name of unmatchedLocaleFolders) {
    const locale = presetLocale(name);
    if (!locale || projectCodes.includes(locale.code)) ignored.push(name);
    else folders.set(locale, [...(folders.get(locale) ?? []), name]);
  }
  return { addable: [...folders].map(([locale, names]) => ({ locale, folders: names })), ignored };
}
