/*
 * Works out which of a folder's pictures go to which language of a row, first as a plan to show
 * and then as the files to import. Both steps use the same planner with the row's size and a list
 * of language codes; they differ in whether the languages to be added are on that list. Nothing
 * here changes the document.
 */
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import type { LocaleDefinition } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import {
  type AddableLocales,
  type LocaleBatch,
  type LocaleFolderImportPlan,
  LocaleFolderImportPlanner,
} from "#domain/localization/LocaleFolderImportPlanner.ts";
import type { LocalePictures } from "../store/pictureActions.ts";
import type { LocaleFolderContents } from "./readLocaleFolder.ts";

/** What an import would do to the row as the project stands. */
export interface PlannedImport extends LocaleFolderImportPlan, AddableLocales {
  /** The languages that the user wants added, so far as the folder still has a use for them. */
  readonly adding: readonly LocaleDefinition[];
  /** How many pictures of the row it replaces. */
  readonly replaced: number;
}

/**
 * The batches cover just the languages already in the project, and so does the count of replaced
 * pictures. Wanted codes are filtered by what is addable: if "fr" was switched on and has since
 * joined the project, it appears in the batches and no longer in adding.
 */
export function planImport(
  document: ProjectData,
  row: ScreenshotRow,
  contents: LocaleFolderContents,
  wanted: ReadonlySet<string>,
): PlannedImport {
  const codes = projectCodes(document);
  const plan = planFor(row, contents, codes);
  const { addable, ignored } = LocaleFolderImportPlanner.addableLocales(plan, codes);
  return {
    ...plan,
    addable,
    ignored,
    adding: addable.map(({ locale }) => locale).filter(({ code }) => wanted.has(code)),
    replaced: DocumentEditing.screenshotsReplaced(
      document,
      row.id,
      plan.batches.map(({ localeCode, files }) => ({ localeCode, count: files.length })),
    ),
  };
}

/** The pictures to import, with those of the languages that are added. */
export function plannedPictures(
  document: ProjectData,
  row: ScreenshotRow,
  contents: LocaleFolderContents,
  { batches, adding }: PlannedImport,
): LocalePictures[] {
  const { files, sizes } = contents;
  const codes = [...projectCodes(document), ...adding.map(({ code }) => code)];
  // The shown batches lack the languages being added, so the folder is planned again with their
  // codes included. Without any, the plan at hand already has everything.
  const all = adding.length === 0 ? batches : planFor(row, contents, codes).batches;
  const pictures = (batch: LocaleBatch) =>
    batch.files.flatMap((path) => {
      // A path needs both its file and its measured size; one that lacks either is passed over.
      const file = files.get(path);
      const size = sizes.get(path);
      return file && size ? [{ file, path, size }] : [];
    });
  return all.map((batch) => ({ localeCode: batch.localeCode, pictures: pictures(batch) }));
}

function planFor(
  { templateWidth: width, templateHeight: height }: ScreenshotRow,
  { listing, sizes }: LocaleFolderContents,
  codes: readonly string[],
): LocaleFolderImportPlan {
  // Sizes are looked up by path, the same key that the listing uses for its files.
  return LocaleFolderImportPlanner.plan(listing, codes, { width, height }, (path) =>
    sizes.get(path),
  );
}

function projectCodes(document: ProjectData): string[] {
  return ProjectData.resolvedLocaleState(document).locales.map(({ code }) => code);
}
