/** One export: a fresh folder on the host's side, which stays only when every file was written. */
import { unlessAborted } from "#domain/core/unlessAborted.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { ExportPlan } from "#domain/export/ExportPlan.ts";
import { appSettings } from "#page/settings/appSettings.ts";
import { exportProject, type WriteRender } from "#render/exports/exportProject.ts";
import type { ProjectFonts } from "#render/fonts/ProjectFonts.ts";
import { nextTurn } from "#render/nextTurn.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import type { EditorStore } from "../store/EditorStore.ts";
import { finishEdits } from "./finishEdits.ts";

/** A project that may be left while its files are still drawn: its fonts are kept for as long. */
export type ExportResources = RenderResources & Pick<ProjectFonts, "keepActive">;

export interface ExportRunOptions {
  readonly signal?: AbortSignal;
  /** The export's folder exists: the user didn't cancel its dialog. */
  readonly onStart?: (fileCount: number) => void;
  readonly onProgress?: (written: number, fileCount: number) => void;
}

export interface ExportResult {
  readonly written: number;
  /** The pictures that couldn't be read, each once. */
  readonly unrenderable: readonly string[];
  readonly folder: string;
}

export interface RenderedImage {
  readonly image: EncodedImage;
  /** The pictures that failed to load for it, each once. */
  readonly missing: readonly string[];
}

/** One file of a row-level export. */
export interface RowImageJob {
  readonly fileName: string;
  readonly render: (signal?: AbortSignal) => Promise<RenderedImage>;
}

type Written = Omit<ExportResult, "folder">;

/** Undefined when the user cancelled the folder dialog. */
export function runExport(
  store: EditorStore,
  /** Asked again when the edits under way have ended. */
  planOf: (document: ProjectData) => ExportPlan,
  resources: RenderResources,
  options: ExportRunOptions = {},
): Promise<ExportResult | undefined> {
  const { signal, onProgress } = options;
  const { rootFolderName, fileCount } = planOf(store.getState().commitPendingEdits());
  return inExportFolder(rootFolderName, fileCount, options, async (write) => {
    const document = await unlessAborted(finishEdits(store), signal);
    const plan = planOf(document);
    const { unrenderable } = await exportProject(plan, document, resources, write, {
      signal,
      onProgress: (written) => onProgress?.(written, plan.fileCount),
    });
    return { written: plan.fileCount, unrenderable };
  });
}

/** One after another: a row's picture can take hundreds of megabytes. */
export function runRowExport(
  rootFolderName: string,
  jobs: readonly RowImageJob[],
  options: ExportRunOptions = {},
): Promise<ExportResult | undefined> {
  const { signal, onProgress } = options;
  return inExportFolder(rootFolderName, jobs.length, options, async (write) => {
    const unrenderable = new Set<string>();
    for (const [index, { fileName, render }] of jobs.entries()) {
      signal?.throwIfAborted();
      const { image, missing } = await render(signal);
      for (const name of missing) unrenderable.add(name);
      await write([fileName], image);
      onProgress?.(index + 1, jobs.length);
      await nextTurn();
    }
    signal?.throwIfAborted();
    return { written: jobs.length, unrenderable: [...unrenderable] };
  });
}

async function inExportFolder(
  rootFolderName: string,
  fileCount: number,
  { onStart }: ExportRunOptions,
  body: (write: WriteRender) => Promise<Written>,
): Promise<ExportResult | undefined> {
  const session = await host.beginExport(rootFolderName);
  if (!session) return undefined;
  const { exportId, folder } = session;
  const reveal = appSettings.getState().openExportFolderOnSuccess;
  return await finishingExport(exportId, reveal, async () => {
    onStart?.(fileCount);
    const written = await body((paths, image) => host.writeExportFile(exportId, paths, image));
    return { ...written, folder };
  });
}

/** Ends the export with its work: only when that has written every file, its folder stays. */
export async function finishingExport<Result>(
  exportId: string,
  reveal: boolean,
  work: () => Promise<Result>,
): Promise<Result> {
  try {
    const result = await work();
    await host.finishExport(exportId, true, reveal);
    return result;
  } catch (error) {
    await host.finishExport(exportId, false, reveal).catch((left: unknown) => {
      console.error("Export cleanup failed", left);
    });
    throw error;
  }
}
