/** Single screenshots and whole rows as image files. All show the document as it stands. */
import { failureText } from "#domain/core/failureText.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ExportFileNaming, type ExportFormat } from "#domain/export/ExportFileNaming.ts";
import { planRowExport } from "#domain/export/ExportPlan.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { recordReviewSuccess } from "#page/features/review/reviewPrompts.ts";
import { drawSheet } from "#render/exports/drawSheet.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import { screenshotFile } from "#render/screenshotFiles/screenshotFile.ts";
import type { EditorStore } from "../store/EditorStore.ts";
import {
  type ExportResources,
  type RenderedImage,
  type RowImageJob,
  runExport,
} from "./exportSession.ts";
import { finishEdits } from "./finishEdits.ts";

/** The widest surface that the page can draw on. */
const MAX_STRIP_WIDTH = 32_767;
const TOO_WIDE = "The row is too wide to save as one image.";
const ROW_GONE = "The row is gone.";

/** The row as an export in that language draws it, with every edit committed. */
export function rowForRender(
  store: EditorStore,
  rowId: string,
  localeCode: string,
): ScreenshotRow | undefined {
  const document = store.getState().commitPendingEdits();
  const row = ProjectData.row(document, rowId);
  return (
    row && LocaleService.resolveRow(row, localeCode, ProjectData.resolvedLocaleState(document))
  );
}

/** -1 when the row or the screenshot is gone. */
function templateIndex(row: ScreenshotRow | undefined, templateId: string): number {
  return row?.templates.findIndex(({ id }) => id === templateId) ?? -1;
}

/** A row's screenshots side by side in one picture. */
export async function stitchedRow(
  row: ScreenshotRow,
  localeCode: string,
  resources: RenderResources,
  { format = "png", signal }: { format?: ExportFormat; signal?: AbortSignal | undefined } = {},
): Promise<RenderedImage> {
  const size = { width: stripWidth(row), height: Math.round(row.templateHeight) };
  if (size.width > MAX_STRIP_WIDTH) throw new Error(TOO_WIDE);
  const screenshots = row.templates.map((_, index) => ({ row, index, localeCode }));
  return await drawSheet({ size, format }, screenshots, resources, { signal });
}

function stripWidth(row: ScreenshotRow): number {
  return Math.round(row.templateWidth) * row.templates.length;
}

/** Jobs for an export that draws one picture a row. */
export function rowExportJobs(
  store: EditorStore,
  rows: readonly ScreenshotRow[],
  localeCode: string,
  /** Draws the row as it is by then; `shown` is the row that was handed in. */
  render: (
    row: ScreenshotRow,
    shown: ScreenshotRow,
    signal: AbortSignal | undefined,
  ) => Promise<RenderedImage>,
): RowImageJob[] {
  return rows.map((shown, index) => ({
    fileName: ExportFileNaming.rowImageFileName(shown.label, index),
    render: async (signal) => {
      await finishEdits(store);
      const row = rowForRender(store, shown.id, localeCode);
      if (!row) throw new Error(ROW_GONE);
      return render(row, shown, signal);
    },
  }));
}

export async function saveTemplatePng(
  store: EditorStore,
  resources: ExportResources,
  rowId: string,
  templateId: string,
  localeCode: string,
): Promise<void> {
  const position = templateIndex(ProjectData.row(store.getState().document, rowId), templateId);
  if (position < 0) return;
  await saveImage(store, resources, `screenshot-${position + 1}`, "the screenshot", async () => {
    const row = rowForRender(store, rowId, localeCode);
    const index = templateIndex(row, templateId);
    if (!row || index < 0) return undefined;
    return await screenshotFile({ row, index, localeCode }, resources, "png");
  });
}

export async function saveRowImage(
  store: EditorStore,
  resources: ExportResources,
  rowId: string,
  localeCode: string,
): Promise<void> {
  const what = "the row image";
  const stored = ProjectData.row(store.getState().document, rowId);
  if (!stored) return;
  if (stripWidth(stored) > MAX_STRIP_WIDTH) {
    reportFailure(store, what, new Error(TOO_WIDE));
    return;
  }
  await saveImage(store, resources, stored.label, what, async () => {
    const row = rowForRender(store, rowId, localeCode);
    return row && stitchedRow(row, localeCode, resources);
  });
}

/** Shows no progress and no banner: a single row is written quickly. */
export async function exportRowScreenshots(
  store: EditorStore,
  resources: ExportResources,
  rowId: string,
  localeCode: string,
): Promise<void> {
  if (!ProjectData.row(store.getState().document, rowId)) return;
  const planOf = ({ rows }: ProjectData) => {
    const index = rows.findIndex(({ id }) => id === rowId);
    if (index < 0) throw new Error(ROW_GONE);
    return planRowExport(rows, index, localeCode);
  };
  await save(store, resources, "the row's screenshots", "Exported", async (onStart) => {
    const result = await runExport(store, planOf, resources, { onStart });
    return result?.unrenderable;
  });
}

/** Asks for the file first; a picture that is gone by then writes nothing and says nothing. */
export async function saveImage(
  store: EditorStore,
  resources: ExportResources,
  defaultName: string,
  what: string,
  render: () => Promise<RenderedImage | undefined>,
): Promise<void> {
  await save(store, resources, what, "Saved", async (onStart) => {
    const saveId = await host.beginImageSave(defaultName);
    if (saveId === null) return undefined;
    onStart();
    let rendered: RenderedImage | undefined;
    try {
      await finishEdits(store);
      rendered = await render();
    } finally {
      await host.finishImageSave(saveId, rendered?.image);
    }
    return rendered?.missing;
  });
}

/**
 * Says in the project's banner what went wrong. Whoever leaves the project meanwhile waits for the
 * end, and stays when it failed.
 */
async function save(
  store: EditorStore,
  resources: ExportResources,
  what: string,
  done: string,
  /** Calls `onStart` once the user has said where. The missing pictures; undefined if nothing was saved. */
  write: (onStart: () => void) => Promise<readonly string[] | undefined>,
): Promise<void> {
  const run = async (): Promise<boolean> => {
    try {
      const missing = await resources.keepActive(() =>
        write(() => store.getState().flushAfter(written)),
      );
      if (!missing) return true;
      reportMissing(store, missing.length, `${done} ${what}`);
      recordReviewSuccess();
      return true;
    } catch (error) {
      reportFailure(store, what, error);
      return false;
    }
  };
  const written = run();
  await written;
}

function reportMissing(store: EditorStore, count: number, done: string): void {
  if (count === 0) return;
  const message = `${done}, but ${count} image file(s) were missing and left blank.`;
  store.getState().reportEditError(message);
}

function reportFailure(store: EditorStore, what: string, error: unknown): void {
  console.error(`Couldn't save ${what}`, error);
  store.getState().reportEditError(`Couldn't save ${what}: ${failureText(error)}`);
}
