import type { ExportJob, ExportPlan } from "#domain/export/ExportPlan.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/records.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import type { EncodedImage, PictureFile } from "#shared/EncodedImage.ts";
import type { RenderResources } from "../RenderResources.ts";
import { drawFullSize, loadTemplate, renderContext } from "../templates/renderTemplate.ts";
import type { TemplateRenderInput } from "../templates/TemplateRenderInput.ts";
import { takeFile } from "./takeFile.ts";
import { nextTurn } from "./nextTurn.ts";

/** Ends when the picture is written to every one of the paths. */
export type WriteRender = (
  paths: readonly string[],
  image: EncodedImage | PictureFile,
) => Promise<void>;

export interface ExportOptions {
  readonly signal?: AbortSignal | undefined;
  readonly onProgress?: ((filesWritten: number) => void) | undefined;
}

export interface ExportOutcome {
  /** The pictures that failed to load, each once. */
  readonly unrenderable: readonly string[];
}

/** Writing compresses a picture, which takes longer than drawing it: so many keep the cores busy. */
const WRITES_AT_ONCE = 4;

/** Draws every screenshot of a plan, one after another, while those before it are being written. */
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
  /** Those under way, and one that failed. */
  const writes = new Set<Promise<void>>();

  const stop = new AbortController();
  const startWriting = (paths: readonly string[], file: () => Promise<PictureFile>) => {
    const writing = file().then((image) => {
      // Nothing is written any more once something has failed.
      stop.signal.throwIfAborted();
      return write(paths, image);
    });
    const job = writing.then(() => {
      filesWritten += paths.length;
      onProgress?.(filesWritten);
      writes.delete(job);
    });
    // A failure counts where the writes are awaited, not as one that nobody handles.
    job.catch((error: unknown) => stop.abort(error));
    writes.add(job);
  };
  try {
    const inputOf = ({ rowIndex, templateIndex, localeCode }: ExportJob): TemplateRenderInput => ({
      row: rowIn(rowIndex, localeCode),
      index: templateIndex,
      localeCode,
    });
    for (const [index, job] of plan.jobs.entries()) {
      signal?.throwIfAborted();
      const next = plan.jobs[index + 1];
      const loading = loadTemplate(inputOf(job), resources);
      // Loaded while this one is drawn.
      if (next) void loadTemplate(inputOf(next), resources);
      for (const name of await loading) missing.add(name);
      drawFullSize(surface, inputOf(job), resources);
      const file = await takeFile(surface, plan.format);
      // Fails with a write that has failed, and waits only while no other one may start.
      await Promise.race(writes.size < WRITES_AT_ONCE ? [...writes, Promise.resolve()] : writes);
      startWriting(job.paths, file);
      await nextTurn();
    }
    await Promise.all(writes);
  } catch (error) {
    // The folder may be removed next: no write may come after that.
    await Promise.allSettled(writes);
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
