import { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { ScreenshotSize } from "../document/rows/ScreenshotSize.ts";
import { ASCLanguageMatcher } from "../localization/codes/ASCLanguageMatcher.ts";

export type ExportFormat = "png" | "jpeg";

/**
 * The file and folder names of exports, saved images and staged uploads. Names keep every letter of
 * every script; only what some file system refuses or drops is changed.
 */
export const ExportFileNaming = {
  sanitizedFileName,
  shortFileName,
  isSafePathComponent,
  languageComponent,
  fitsLanguage,
  sanitizedFileSuffix,
  formattedFileSuffix,
  exportFolderName,
  screenshotFileName,
  fastlaneFileName,
  fastlaneLocaleFolder,
  rowScreenshotFileName,
  rowImageFileName,
  sanitizedRootFolderName,
  projectPrefixedFolderName,
};

// oxlint-disable-next-line no-control-regex
const INVALID_PATH_CHARS = /[\x00-\x1f\x7f/\\:*?"<>|]+/g;
const NAME_EDGES = /^[\s._-]+|[\s._-]+$/g;
/** Device names, which Windows refuses with any ending too. */
const WINDOWS_RESERVED = /^(?:con|prn|aux|nul|com[1-9]|lpt[1-9])(?:\.|$)/i;

const INVALID_SUFFIX_CHARS = /[^A-Za-z0-9._-]+/g;
const SUFFIX_EDGES = /^[._-]+|[._-]+$/g;
const MAX_SUFFIX_LENGTH = 64;

/** A component of a path may be 255 long, with all that stands beside the name. */
const MAX_NAME_BYTES = 140;
/** What then is left for a language, beside the longest suffix. */
const MAX_LANGUAGE_BYTES = 40;
const GRAPHEMES = new Intl.Segmenter("en", { granularity: "grapheme" });
const UTF_8 = new TextEncoder();

/** "01" for the first; numbers from 100 on keep all their digits. */
function ordinal(index: number): string {
  return String(index + 1).padStart(2, "0");
}

/** Puts one "_" in place of each run of refused characters, and nothing at the start. */
function collapseRuns(text: string, refused: RegExp): string {
  return text.replace(refused, (_run, offset: number) => (offset === 0 ? "" : "_"));
}

/** The name as one component of a path; it may come out empty. */
function sanitizedFileName(name: string): string {
  const plain = collapseRuns(name, INVALID_PATH_CHARS).replace(NAME_EDGES, "");
  return WINDOWS_RESERVED.test(plain) ? `${plain}_` : plain;
}

/** What a component of a path holds of a project's or row's name, beside numbers, sizes and suffixes. */
function shortFileName(name: string): string {
  return sanitizedFileName(shortened(name));
}

function shortened(name: string): string {
  let bytes = 0;
  for (const { segment, index } of GRAPHEMES.segment(name)) {
    bytes += UTF_8.encode(segment).length;
    if (bytes > MAX_NAME_BYTES) return name.slice(0, index);
  }
  return name;
}

function isSafePathComponent(name: string): boolean {
  return name !== "" && sanitizedFileName(name) === name;
}

const UNSAFE_IN_LANGUAGE = new RegExp(
  `~|${INVALID_PATH_CHARS.source}|${NAME_EDGES.source}`,
  INVALID_PATH_CHARS.flags,
);

/**
 * A language's code as one component of a path. Codes come from files and agents and can hold
 * anything; what a path refuses is spelled out, so that no two languages share a name.
 */
function languageComponent(localeCode: string): string {
  const spelled = localeCode.replace(UNSAFE_IN_LANGUAGE, (run) =>
    Array.from(run, (character) => `~${character.codePointAt(0)!.toString(16)}`).join(""),
  );
  return WINDOWS_RESERVED.test(spelled) ? `${spelled}~` : spelled;
}

/** Whether exports, uploads and pictures can name a language so, beside all else in a name. */
function fitsLanguage(localeCode: string): boolean {
  return UTF_8.encode(languageComponent(localeCode)).length <= MAX_LANGUAGE_BYTES;
}

/** What file names can hold of a user's suffix; it may come out empty. */
function sanitizedFileSuffix(raw: string): string {
  return collapseRuns(raw, INVALID_SUFFIX_CHARS)
    .replace(SUFFIX_EDGES, "")
    .slice(0, MAX_SUFFIX_LENGTH);
}

/** What a user's suffix adds to a file name, its "_" included. */
function formattedFileSuffix(raw: string): string {
  const suffix = sanitizedFileSuffix(raw);
  return suffix && `_${suffix}`;
}

function rowComponent(row: ScreenshotRow): string {
  return shortFileName(ScreenshotRow.displayLabel(row)) || "row";
}

/** "Hero — 1242x2688" */
function exportFolderName(row: ScreenshotRow): string {
  const size = ScreenshotSize.tag({ width: row.templateWidth, height: row.templateHeight });
  return sanitizedFileName(`${shortened(ScreenshotRow.displayLabel(row))} — ${size}`) || "row";
}

/** "01_Hero_en.png", in exports and store uploads alike. */
function screenshotFileName(
  row: ScreenshotRow,
  localeCode: string,
  index: number,
  customSuffix = "",
  format: ExportFormat = "png",
): string {
  const suffix = formattedFileSuffix(customSuffix);
  const name = `${ordinal(index)}_${rowComponent(row)}_${languageComponent(localeCode)}`;
  return `${name}${suffix}.${format}`;
}

/** "01_Hero.png", the number counting from 1 across all rows of a language. */
function fastlaneFileName(
  number: number,
  row: ScreenshotRow,
  customSuffix = "",
  format: ExportFormat = "png",
): string {
  const suffix = formattedFileSuffix(customSuffix);
  return `${ordinal(number - 1)}_${rowComponent(row)}${suffix}.${format}`;
}

/** The App Store's code for the language. */
function fastlaneLocaleFolder(localeCode: string): string {
  return languageComponent(ASCLanguageMatcher.appStoreLanguageCode(localeCode) ?? localeCode);
}

function rowScreenshotFileName(index: number): string {
  return `${ordinal(index)}_screenshot.png`;
}

/** `suffix` comes in its final form: it follows the label directly. */
function rowImageFileName(
  label: string,
  index: number,
  suffix = "",
  format: ExportFormat = "png",
): string {
  const name = shortFileName(label);
  return `${ordinal(index)}${name && `_${name}`}${suffix}.${format}`;
}

function sanitizedRootFolderName(projectName: string): string {
  return shortFileName(projectName) || "Screenshots";
}

/** "Demo showcase" */
function projectPrefixedFolderName(base: string, projectName: string): string {
  const project = shortFileName(projectName);
  return project ? `${project} ${base}` : base;
}
