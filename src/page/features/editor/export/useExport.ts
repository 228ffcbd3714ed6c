/*
 * Holds the state of an open project's exports for the screen and lets one run at a time. Both
 * kinds of start pass their work to run, which supplies the abort signal and the progress
 * callbacks, and turns the outcome into state and a notice. A ref to the controller is the lock as
 * well as the way to cancel, while the state follows only once the folder exists. The files
 * themselves are drawn and written by the functions of exportSession.
 */
import { useEffect, useRef, useState } from "react";
import { failureText } from "#domain/core/failureText.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ExportFileNaming, type ExportFormat } from "#domain/export/ExportFileNaming.ts";
import { planExport } from "#domain/export/ExportPlan.ts";
import { recordReviewSuccess } from "#page/features/review/reviewPrompts.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { stillRunning, useUnfinishedWork } from "#page/lib/unfinishedWork.ts";
import { appSettings } from "#page/settings/appSettings.ts";
import {
  type ExportResources,
  type ExportResult,
  type ExportRunOptions,
  type RowImageJob,
  runExport,
  runRowExport,
} from "./exportSession.ts";
import type { EditorStore } from "../store/EditorStore.ts";

export type ExportState =
  | { readonly kind: "idle" }
  /** The export's folder exists. */
  | { readonly kind: "running"; readonly written: number; readonly total: number }
  | ({ readonly kind: "done" } & ExportResult)
  | { readonly kind: "failed"; readonly message: string };

const IDLE: ExportState = { kind: "idle" };

export type Exporter = ReturnType<typeof useExport>;

/** Runs the exports of an open project, one at a time. */
export function useExport(projectName: string, store: EditorStore, resources: ExportResources) {
  const [state, setState] = useState(IDLE);
  /** Set from before the folder dialog until the end. */
  const underWay = useRef<AbortController>(undefined);
  // Only a running export is reported as unfinished work; while the folder dialog is open the
  // state is still the earlier one.
  useUnfinishedWork(state.kind === "running" ? stillRunning(t("Exporting")) : undefined);
  // Without its screen an export has no progress and no way to cancel it.
  useEffect(() => () => underWay.current?.abort(), []);

  // Never rejects for a failed export, since it turns the error into state; callers can therefore
  // drop its promise.
  async function run(
    work: (options: ExportRunOptions) => Promise<ExportResult | undefined>,
  ): Promise<void> {
    const controller = new AbortController();
    const { signal } = controller;
    // Set before the first await, so a second start in the same turn already finds the lock taken.
    // State would come too late for that, as it changes with the next render.
    underWay.current = controller;
    try {
      const options: ExportRunOptions = {
        signal,
        onStart: (total) => setState({ kind: "running", written: 0, total }),
        onProgress: (written, total) => setState({ kind: "running", written, total }),
      };
      const result = await resources.keepActive(() => work(options));
      // The folder dialog was cancelled: the state stays untouched, so an earlier result remains
      // on screen.
      if (!result) return;
      setState({ kind: "done", ...result });
      notifyFinished(result.written, projectName, result.unrenderable.length);
      // An export without files counts as done, but not as a success worth recording.
      if (result.written > 0) recordReviewSuccess();
    } catch (error) {
      // Asks the signal and not the error: whatever fails after a cancel, be it the abort itself
      // or a write, ends quietly in idle without a notice.
      if (signal.aborted) {
        setState(IDLE);
        return;
      }
      console.error("Export failed", error);
      const message = failureText(error);
      setState({ kind: "failed", message });
      host.notify("Export failed", Wording.of(message));
    } finally {
      // Runs after the folder has been finished or dropped. Until then a new start is ignored,
      // even when cancel was already called.
      underWay.current = undefined;
    }
  }

  return {
    state,

    /** All languages unless one is named. Renders the document as it stands, saved or not. */
    start: (format: ExportFormat, localeFilter?: string): void => {
      if (underWay.current) return;
      // Read once at the start, so the plan before the dialog and the one after the pending edits
      // follow the same naming.
      const { exportCustomSuffix, exportNamingScheme } = appSettings.getState();
      // Called twice by runExport: first for the folder's name and the expected count, then for
      // the files of the settled document.
      const planOf = (document: ProjectData) =>
        planExport(document.rows, projectName, ProjectData.resolvedLocaleState(document), {
          format,
          customSuffix: exportCustomSuffix,
          namingScheme: exportNamingScheme,
          ...(localeFilter === undefined ? {} : { localeFilter }),
        });
      void run((options) => runExport(store, planOf, resources, options));
    },

    startRows: (folderName: string, jobs: readonly RowImageJob[]): void => {
      if (underWay.current) return;
      const root = ExportFileNaming.projectPrefixedFolderName(folderName, projectName);
      void run((options) => runRowExport(root, jobs, options));
    },

    // Only raises the signal; the state changes when the work has noticed it and cleaned up.
    // Without an export it does nothing.
    cancel: (): void => underWay.current?.abort(),
    dismiss: (): void => setState(IDLE),
  };
}

/** The host translates the texts, and shows them only while the user is elsewhere. */
export function notifyFinished(screenshots: number, projectName: string, unreadable: number): void {
  // Blank frames take precedence: this notice replaces the one about the number of screenshots.
  if (unreadable > 0) {
    host.notify(
      "Export finished with blank frames",
      unreadable === 1
        ? wording("1 image file could not be read")
        : wording("%lld image files could not be read", unreadable),
    );
    return;
  }
  const exported =
    screenshots === 1
      ? wording("1 screenshot exported")
      : wording("%lld screenshots exported", screenshots);
  host.notify("Export complete", projectName ? Wording.path(exported, projectName) : exported);
}
