import { mapFew } from "#domain/core/mapFew.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { ExportPlan } from "#domain/export/ExportPlan.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import type { RenderResources } from "../RenderResources.ts";
import { createRowArtwork } from "../screenshotFiles/createRowArtwork.ts";
import { FILES_AT_ONCE } from "../screenshotFiles/fileWorkers.ts";
import { forDocument } from "../screenshotFiles/forDocument.ts";
import { screenshotFile } from "../screenshotFiles/screenshotFile.ts";

/** Ends when the picture is written to every one of the paths. */
export type WriteRender = (paths: readonly string[], image: EncodedImage) => Promise<void>;

export interface ExportOptions {
  readonly signal?: AbortSignal | undefined;
  readonly onProgress?: ((filesWritten: number) => void) | undefined;
}

export interface ExportOutcome {
  /** The pictures that failed to load, each once. */
  readonly unrenderable: readonly string[];
}

/** Draws every screenshot of a plan and writes it, several at a time. */
export async function exportProject(
  plan: ExportPlan,
  data: ProjectData,
  resources: RenderResources,
  write: WriteRender,
  { signal, onProgress }: ExportOptions = {},
): Promise<ExportOutcome> {
  const rowIn = rowsByLanguage(data);
  const isInOneLanguage = new Set(plan.jobs.map(({ localeCode }) => localeCode)).size < 2;
  const artwork = isInOneLanguage ? undefined : createRowArtwork();
  const shared = { ...forDocument(resources, data), artwork };
  const unrenderable = new Set<string>();
  const failed = new AbortController();
  let filesWritten = 0;

  await mapFew(plan.jobs, FILES_AT_ONCE, async ({ rowIndex, templateIndex, localeCode, paths }) => {
    signal?.throwIfAborted();
    const row = rowIn(rowIndex, localeCode);
    const input = { row, index: templateIndex, localeCode };
    try {
      const { image, missing } = await screenshotFile(input, shared, plan.format, signal);
      for (const name of missing) unrenderable.add(name);
      signal?.throwIfAborted();
      // Nothing is written any more once something has failed.
      failed.signal.throwIfAborted();
      await write(paths, image);
    } catch (error) {
      failed.abort(error);
      throw error;
    }
    filesWritten += paths.length;
    onProgress?.(filesWritten);
  }).finally(() => artwork?.close());
  signal?.throwIfAborted();
  return { unrenderable: [...unrenderable] };
}

/** Resolves each row once a language, not once a screenshot. */
function rowsByLanguage(data: ProjectData) {
  const state = ProjectData.resolvedLocaleState(data);
  const resolved = new Map<string, ScreenshotRow>();
  return (rowIndex: number, localeCode: string): ScreenshotRow => {
    const key = `${rowIndex} ${localeCode}`;
    const known = resolved.get(key);
    if (known) return known;
    const row = data.rows[rowIndex];
    if (!row) throw new Error(`The plan names row ${rowIndex}, which the project doesn't have`);
    const shown = LocaleService.resolveRow(row, localeCode, state);
    resolved.set(key, shown);
    return shown;
  };
}
