/** Texts of a project that lose lines in some language, measured in their own fonts. */
import { ProjectData } from "#domain/document/ProjectData.ts";
import { TextOverflowCheck } from "#domain/store/TextOverflowCheck.ts";
import type { UploadIssue } from "#domain/store/UploadIssue.ts";
import type { RenderResources } from "../RenderResources.ts";
import { textOverflows } from "../text/measureText.ts";
import { loadEveryLanguage } from "./loadEveryLanguage.ts";

type Loader = Pick<RenderResources, "load">;

/** As cells of the translation table. */
export async function overflowingTranslations(
  data: ProjectData,
  loader: Loader,
): Promise<ReadonlySet<string>> {
  await loadEveryLanguage(data, loader);
  const state = ProjectData.resolvedLocaleState(data);
  return TextOverflowCheck.overflowingTranslations(data.rows, state, textOverflows);
}

/** As warnings before an upload. */
export async function overflowUploadIssues(
  data: ProjectData,
  loader: Loader,
): Promise<readonly UploadIssue[]> {
  await loadEveryLanguage(data, loader);
  const state = ProjectData.resolvedLocaleState(data);
  return TextOverflowCheck.uploadIssues(data.rows, state, textOverflows);
}
