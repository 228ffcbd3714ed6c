import type { LocaleState } from "../document/LocaleState.ts";
import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { LocaleService } from "../localization/LocaleService.ts";
import { ExportFileNaming } from "./ExportFileNaming.ts";
import type { ExportFormat } from "./ExportFileNaming.ts";

/** What an export draws, and where each picture goes. */
export interface ExportPlan {
  readonly format: ExportFormat;
  readonly rootFolderName: string;
  /** The pictures in the order in which they are drawn. */
  readonly jobs: readonly ExportJob[];
  readonly fileCount: number;
}

/** One drawing, written to one or more files. */
export interface ExportJob {
  readonly rowIndex: number;
  readonly templateIndex: number;
  readonly localeCode: string;
  /** Relative to the root folder, with "/" between the components. */
  readonly paths: readonly string[];
}

export interface ExportPlanOptions {
  readonly format: ExportFormat;
  /** "fastlane" is the layout that the tools of that name read. */
  readonly namingScheme: "standard" | "fastlane";
  /** The suffix as the user typed it. */
  readonly customSuffix?: string;
  /** Export this language only; one that the project lacks exports them all. */
  readonly localeFilter?: string;
}

/** Plans all screenshots of the rows. One that looks alike in several languages is drawn once. */
export function planExport(
  rows: readonly ScreenshotRow[],
  projectName: string,
  state: LocaleState,
  options: ExportPlanOptions,
): ExportPlan {
  const languages = exportedLanguages(state, options);
  const pathOf = pathNaming(rows, state, options);
  const jobs = rows.flatMap((row, rowIndex) =>
    languageGroups(row, languages, state).flatMap((group) =>
      row.templates.map((_, templateIndex) => ({
        rowIndex,
        templateIndex,
        localeCode: group[0]!,
        paths: group.map((code) => pathOf(rowIndex, templateIndex, code)),
      })),
    ),
  );
  const rootFolderName = ExportFileNaming.sanitizedRootFolderName(projectName);
  return makePlan(options.format, rootFolderName, jobs);
}

/** Plans the screenshots of one row in one language, side by side in a folder of its own. */
export function planRowExport(
  rows: readonly ScreenshotRow[],
  rowIndex: number,
  localeCode: string,
): ExportPlan {
  const row = rows[rowIndex]!;
  const jobs = row.templates.map((_, templateIndex) => ({
    rowIndex,
    templateIndex,
    localeCode,
    paths: [ExportFileNaming.rowScreenshotFileName(templateIndex)],
  }));
  return makePlan("png", ExportFileNaming.exportFolderName(row), jobs);
}

function makePlan(
  format: ExportFormat,
  rootFolderName: string,
  jobs: readonly ExportJob[],
): ExportPlan {
  const fileCount = jobs.reduce((count, job) => count + job.paths.length, 0);
  return { format, rootFolderName, jobs, fileCount };
}

function exportedLanguages(
  state: LocaleState,
  { localeFilter, namingScheme }: ExportPlanOptions,
): string[] {
  const all = state.locales.length > 0 ? state.locales.map(({ code }) => code) : ["en"];
  const chosen = localeFilter !== undefined && all.includes(localeFilter) ? [localeFilter] : all;
  if (namingScheme === "standard") return chosen;
  const folders = chosen.map(ExportFileNaming.fastlaneLocaleFolder);
  return chosen.filter((_, index) => folders.indexOf(folders[index]!) === index);
}

/** The languages in which the row looks as in the base language together, then each other alone. */
function languageGroups(
  row: ScreenshotRow,
  languages: readonly string[],
  state: LocaleState,
): string[][] {
  const isNeutral = (code: string) => LocaleService.rowIsLocaleNeutral(row, code, state);
  const neutral = languages.filter(isNeutral);
  const own = languages.filter((code) => !isNeutral(code)).map((code) => [code]);
  return neutral.length > 0 ? [neutral, ...own] : own;
}

type PathNaming = (rowIndex: number, templateIndex: number, localeCode: string) => string;

function pathNaming(
  rows: readonly ScreenshotRow[],
  state: LocaleState,
  { format, namingScheme, customSuffix }: ExportPlanOptions,
): PathNaming {
  if (namingScheme === "fastlane") {
    const earlier = rows.map((_, rowIndex) =>
      rows.slice(0, rowIndex).reduce((count, row) => count + row.templates.length, 0),
    );
    return (rowIndex, templateIndex, code) => {
      const number = earlier[rowIndex]! + templateIndex + 1;
      const row = rows[rowIndex]!;
      const name = ExportFileNaming.fastlaneFileName(number, row, customSuffix, format);
      return `${ExportFileNaming.fastlaneLocaleFolder(code)}/${name}`;
    };
  }
  const folders = rowFolderNames(rows);
  return (rowIndex, templateIndex, code) => {
    const row = rows[rowIndex]!;
    return [
      ...(state.locales.length > 1 ? [ExportFileNaming.languageComponent(code)] : []),
      ...(rows.length > 1 ? [folders[rowIndex]!] : []),
      ExportFileNaming.screenshotFileName(row, code, templateIndex, customSuffix, format),
    ].join("/");
  };
}

/** Rows of one name and size get " (2)", " (3)" after it; letter case doesn't tell folders apart. */
function rowFolderNames(rows: readonly ScreenshotRow[]): string[] {
  const counts = new Map<string, number>();
  return rows.map((row) => {
    const name = ExportFileNaming.exportFolderName(row);
    const count = (counts.get(name.toLowerCase()) ?? 0) + 1;
    counts.set(name.toLowerCase(), count);
    return count === 1 ? name : `${name} (${count})`;
  });
}
