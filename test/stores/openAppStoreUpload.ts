/*
 * Opens the App Store upload flow on a small editor that holds just a document, so that a test can
 * edit the project while the flow runs. The flow reads and changes the document through the
 * editor's store, and the test does so through `edit`; both see the same state. The loader has no
 * fonts or files to offer.
 */
import { onTestFinished, vi } from "vitest";
import { createStore } from "zustand/vanilla";
import type { ASCFlowMode } from "#domain/appStoreConnect/uploadPlan/ASCFlowMode.ts";
import { RowEditing } from "#domain/canvas/RowEditing.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { AppStoreUploadSettings } from "#page/features/uploads/appStoreConnect/flow/AppStoreUploadSettings.ts";
import { createAppStoreUploadFlow } from "#page/features/uploads/appStoreConnect/flow/createAppStoreUploadFlow.ts";
import { makeSizedRow } from "#test/appStoreConnect.ts";
import { makeDocument, makeLocaleState } from "#test/documents.ts";

interface Options {
  readonly rows?: readonly ScreenshotRow[];
  readonly codes?: readonly string[];
  readonly mode?: ASCFlowMode;
  readonly isDemoMode?: boolean;
  readonly savedAppId?: string;
  readonly projectName?: string;
}

/** A flow for the project "Notes", and the project's document, which the test can edit. */
export function openAppStoreUpload(options: Options = {}) {
  const { rows = [phones()], codes = ["en", "de"], projectName = "Notes" } = options;
  const recordReviewSuccess = vi.fn();
  const editor = openDocument(makeDocument(rows, makeLocaleState(codes)));
  const flow = createAppStoreUploadFlow({
    project: { id: "project", name: projectName } as AppStoreUploadSettings["project"],
    store: editor,
    loader: {
      load: async () => {},
      fontRegistry: () => ({ byFamily: new Map() }),
      filesFor: () => new Map(),
    } as unknown as AppStoreUploadSettings["loader"],
    savedAppId: options.savedAppId,
    isDemoMode: options.isDemoMode ?? false,
    mode: options.mode ?? "screenshots",
    recordReviewSuccess,
  });
  // Registers with the running test, so the function must be called inside one, not while a file
  // is being collected.
  onTestFinished(() => flow.dispose());
  const edit = (change: (data: ProjectData) => ProjectData) =>
    editor.setState({ document: change(editor.getState().document) });
  // `state` is the getter itself: call it after each step, since an object taken earlier doesn't
  // change.
  return { flow, state: flow.store.getState, edit, editor, recordReviewSuccess };
}

/** Two screenshots for iPhones. */
export function phones(fields: Parameters<typeof makeSizedRow>[3] = {}): ScreenshotRow {
  // The caller's fields come last, so `templateCount` can be replaced as well.
  return makeSizedRow("Phones", 1290, 2796, { templateCount: 2, ...fields });
}

/** What the flow asks of the editor, without its undo steps and its saving. */
function openDocument(initial: ProjectData) {
  const store = createStore(() => ({
    document: initial,
    // Nothing is ever pending here, so the present document is the answer.
    commitPendingEdits: (): ProjectData => store.getState().document,
    addCreativeAssetRow: vi.fn(),
    updateRow(rowId: string, _name: string, edit: (row: ScreenshotRow) => ScreenshotRow) {
      // Reads the document at the time of the call, which keeps earlier edits when several follow
      // each other.
      store.setState({ document: RowEditing.updateRow(store.getState().document, rowId, edit) });
    },
    focusRow: vi.fn(),
    settled: async () => {},
    flush: async () => true,
  }));
  return store;
}
