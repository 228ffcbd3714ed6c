import type { ReactElement } from "react";
import { useStore } from "zustand";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import { useEditor } from "../EditorContext.ts";
import { ShowcaseSheet } from "../showcase/ShowcaseSheet.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import { ExportButton } from "./ExportControls.tsx";
import { rowExportJobs, stitchedRow } from "./templateImages.ts";
import { StoreUploadItems } from "./StoreUploadItems.tsx";
import type { Exporter } from "./useExport.ts";

interface ProjectExportProps {
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
  readonly exporter: Exporter;
}

/** The button that exports the open project. */
export function ProjectExport({ store, loader, exporter }: ProjectExportProps): ReactElement {
  const { locales } = useStore(store, (state) => ProjectData.resolvedLocaleState(state.document));
  const { openDialog } = useEditor();
  const exportRows = () => {
    const document = store.getState().commitPendingEdits();
    const { activeLocaleCode } = ProjectData.resolvedLocaleState(document);
    const jobs = rowExportJobs(store, document.rows, activeLocaleCode, (row) =>
      stitchedRow(row, activeLocaleCode, loader),
    );
    exporter.startRows("rows", jobs);
  };
  return (
    <ExportButton
      disabled={exporter.state.kind === "running"}
      locales={locales}
      onExport={exporter.start}
      onExportRows={exportRows}
      onShowcase={() => openDialog(ShowcaseSheet, { onExportRows: exporter.startRows })}
      uploads={<StoreUploadItems />}
    />
  );
}
