/** One export: a fresh folder on the host's side, which stays only when every file was written. */
import type { ExportPlan } from "#domain/export/ExportPlan.ts";
import type { ProjectData } from "#domain/document/records.ts";
import type { ProjectFonts } from "#render/fonts/ProjectFonts.ts";
import { exportProject, type WriteRender } from "#render/exports/exportProject.ts";
import { nextTurn } from "#render/exports/nextTurn.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import { appSettings } from "#page/settings/appSettings.ts";

/** A project that may be left while its files are still drawn: its fonts are kept for as long. */
export type ExportResources = RenderResources & Pick<ProjectFonts, "keepActive">;

export interface ExportRunOptions {
  readonly signal?: AbortSignal;
  /** The export's folder exists: the user didn't cancel its dialog. */
  readonly onStart?: () => void;
  readonly onProgress?: (filesWritten: number) => void;
}

export interface ExportResult {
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
  readonly render: () => Promise<RenderedImage>;
}

type Written = Omit<ExportResult, "folder">;

/** Undefined when the user cancelled the folder dialog. */
export function runExport(
  plan: ExportPlan,
  data: ProjectData,
  resources: RenderResources,
  options: ExportRunOptions = {},
): Promise<ExportResult | undefined> {
  return inExportFolder(plan.rootFolderName, options, (write) =>
    exportProject(plan, data, resources, write, options),
  );
}

/** One after another: a row's picture can take hundreds of megabytes. */
export function runRowExport(
  rootFolderName: string,
  jobs: readonly RowImageJob[],
  options: ExportRunOptions = {},
): Promise<ExportResult | undefined> {
  const { signal, onProgress } = options;
  return inExportFolder(rootFolderName, options, async (write) => {
    const unrenderable = new Set<string>();
    for (const [index, { fileName, render }] of jobs.entries()) {
      signal?.throwIfAborted();
      const { image, missing } = await render();
      for (const name of missing) unrenderable.add(name);
      await write([fileName], image);
      onProgress?.(index + 1);
      await nextTurn();
    }
    signal?.throwIfAborted();
    return { unrenderable: [...unrenderable] };
  });
}

async function inExportFolder(
  rootFolderName: string,
  { onStart }: ExportRunOptions,
  body: (write: WriteRender) => Promise<Written>,
): Promise<ExportResult | undefined> {
  const session = await host.beginExport(rootFolderName);
  if (!session) return undefined;
  const { exportId, folder } = session;
  let isComplete = false;
  try {
    onStart?.();
    const written = await body((paths, image) => host.writeExportFile(exportId, paths, image));
    isComplete = true;
    return { ...written, folder };
  } finally {
    const reveal = appSettings.getState().openExportFolderOnSuccess;
    await host.finishExport(exportId, isComplete, reveal).catch((error: unknown) => {
      console.error("Export cleanup failed", error);
    });
  }
}
