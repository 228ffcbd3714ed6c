/*
 * Connects the export dialog to the editor's store and to the code that writes images. It follows
 * the open document, takes its active locale and offers either one row or all rows as candidates.
 * On export it closes the dialog, commits pending edits and builds the selection again from the
 * resulting rows. Several rows then become jobs for onExportRows, while a single row is saved
 * directly.
 */
import { type ReactElement, useCallback, useMemo } from "react";
import { useStore } from "zustand";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ShowcaseExportSelection } from "#domain/export/ShowcaseExportSelection.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import { rowExportJobs, rowForRender } from "../export/templateImages.ts";
import type { Exporter } from "../export/useExport.ts";
import type { EditorStore } from "../store/EditorStore.ts";
import { ShowcaseExportDialog, type ShowcaseExportRequest } from "./ShowcaseExportDialog.tsx";
import { saveShowcaseImage, showcaseOfRow } from "./showcaseImages.ts";

interface ShowcaseSheetProps {
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
  /** The one row to show, saved where the user says; without it, all rows. */
  readonly rowId?: string;
  /** Writes the sheets of several rows into a folder. */
  readonly onExportRows?: Exporter["startRows"];
  readonly onClose: () => void;
}

/** Exports showcase sheets of the open project in the language being viewed. */
export function ShowcaseSheet(props: ShowcaseSheetProps): ReactElement {
  const { store, loader, rowId, onExportRows, onClose } = props;
  const document = useStore(store, (state) => state.document);
  const localeCode = ProjectData.resolvedLocaleState(document).activeLocaleCode;
  // The dialog's selection is memoized on this array, so a filtered copy made on every render
  // would undo that memo.
  const candidateRows = useMemo(() => candidates(document.rows, rowId), [document.rows, rowId]);
  const resolveRow = useCallback(
    (id: string) => rowForRender(store, id, localeCode),
    [store, localeCode],
  );

  const exportSheets = (request: ShowcaseExportRequest) => {
    onClose();
    // Must come before the selection is made: the rows captured by this render may lack edits that
    // were still pending. The ids in the request are applied to the rows returned here.
    const edited = store.getState().commitPendingEdits();
    const { config, res } = request;
    const { selectedRowsOrdered: rows } = ShowcaseExportSelection.make(
      candidates(edited.rows, rowId),
      request.selectedRowIds,
      request.excludedTemplateIds,
    );
    // Decided by rowId and not by the number of rows: a project with one row still goes through
    // the jobs when no rowId was given.
    if (rowId === undefined) {
      const jobs = rowExportJobs(store, rows, localeCode, (row, shown, signal) =>
        showcaseOfRow(row, shown, localeCode, config, res, signal),
      );
      onExportRows?.("showcase", jobs);
      return;
    }
    // Empty when the row is no longer in the document or not part of the selection; then nothing
    // is saved.
    const [shown] = rows;
    if (!shown) return;
    // Adds the loader's keepActive to a copy, leaving the resources in the request unchanged.
    const resources = { ...res, keepActive: loader.keepActive };
    void saveShowcaseImage(store, resources, shown, localeCode, config);
  };

  return (
    <ShowcaseExportDialog
      candidateRows={candidateRows}
      res={loader}
      localeCode={localeCode}
      resolveRow={resolveRow}
      onExport={exportSheets}
      onClose={onClose}
    />
  );
}

/**
 * Without a rowId the array itself is returned, not a copy. An id that matches no row gives an
 * empty list.
 */
function candidates(
  rows: readonly ScreenshotRow[],
  rowId: string | undefined,
): readonly ScreenshotRow[] {
  return rowId === undefined ? rows : rows.filter(({ id }) => id === rowId);
}
