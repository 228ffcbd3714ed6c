import type { ExportPlan } from "../../domain/export/ExportPlan.ts";
import { ProjectData } from "../../domain/document/ProjectData.ts";
import type { ScreenshotRow } from "../../domain/document/records.ts";
import { LocaleService } from "../../domain/localization/LocaleService.ts";
import type { EncodedImage } from "../../shared/EncodedImage.ts";
import type { RenderResources } from "../RenderResources.ts";
import { renderContext, renderTemplate } from "../templates/renderTemplate.ts";
import { encodeRender } from "./encodeRender.ts";
import { nextTurn } from "./nextTurn.ts";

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

/** Draws every screenshot of a plan. Each is drawn while the one before it is being written. */
export async function exportProject(
  plan: ExportPlan,
  data: ProjectData,
  resources: RenderResources,
  write: WriteRender,
  { signal, onProgress }: ExportOptions = {},
): Promise<ExportOutcome> {
  const rowIn = rowsByLanguage(data);
  const surface = renderContext(plan.format);
  const missing = new Set<string>();
  let filesWritten = 0;
  let pendingWrite: Promise<void> = Promise.resolve();

  const writeJob = async (paths: readonly string[], image: EncodedImage) => {
    await write(paths, image);
    filesWritten += paths.length;
    onProgress?.(filesWritten);
  };
  try {
    for (const { rowIndex, templateIndex, localeCode, paths } of plan.jobs) {
      signal?.throwIfAborted();
      const input = { row: rowIn(rowIndex, localeCode), index: templateIndex, localeCode };
      for (const name of await renderTemplate(surface, input, resources)) missing.add(name);
      const image = await encodeRender(surface, plan.format);
      await pendingWrite;
      pendingWrite = writeJob(paths, image);
      // Its failure counts where it is awaited, not as one that nobody handles.
      pendingWrite.catch(() => {});
      await nextTurn();
    }
    await pendingWrite;
  } catch (error) {
    // The folder may be removed next: no write may come after that.
    await pendingWrite.catch(() => {});
    throw error;
  }
  signal?.throwIfAborted();
  return { unrenderable: [...missing] };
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
