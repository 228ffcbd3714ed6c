import { type PointerEvent, type ReactElement, useMemo, useState } from "react";
import { useStore } from "zustand";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { Project } from "#domain/project/Project.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import type { SaveSlot } from "./SaveSlot.ts";
import type { RowParts } from "./rows/rowParts.ts";
import { RowView } from "./rows/RowView.tsx";
import { useEditorShortcuts } from "./canvas/useEditorShortcuts.ts";
import { createEditorServices } from "./createEditorServices.ts";
import { EditorContext, type LocaleDialog } from "./EditorContext.ts";
import { ExportButton, ExportStatus } from "./export/ExportControls.tsx";
import { InsertMenu } from "./InsertMenu.tsx";
import { LocaleBar } from "./locale/LocaleBar.tsx";
import { AddRowButton } from "./rows/AddRowButton.tsx";
import { RowHeader } from "./rows/RowHeader.tsx";
import { TemplateBar } from "./rows/TemplateBar.tsx";
import { ErrorBanner, Shell } from "./Shell.tsx";
import type { EditorStore } from "./store/EditorStore.ts";
import { rowExportJobs, stitchedRow } from "./export/templateImages.ts";
import { type Exporter, useExport } from "./export/useExport.ts";
import { useOpenProject } from "./useOpenProject.ts";
import { ZoomControls } from "./ZoomControls.tsx";

interface EditorProps {
  readonly project: Project;
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
  readonly flushRef: SaveSlot;
  readonly onBack: () => void;
}

const ROW_PARTS: RowParts = { Header: RowHeader, TemplateBar };

/** The open project with everything that edits and exports it. */
export function Editor({ project, store, loader, flushRef, onBack }: EditorProps): ReactElement {
  const [localeDialog, openLocaleDialog] = useState<LocaleDialog>();
  const services = useMemo(
    () => createEditorServices(project.id, store, loader, openLocaleDialog),
    [project.id, store, loader],
  );
  const exporter = useExport(project.name, store, loader);
  useOpenProject(project, store, loader, flushRef);
  useEditorShortcuts(store);

  /** A project that can't be saved stays open, with the reason on top. */
  const leave = async () => {
    if (await store.getState().flush()) onBack();
  };
  return (
    <EditorContext value={services}>
      <Shell
        title={project.name}
        onBack={() => void leave()}
        onPress={(event) => selectPressedRow(store, event)}
        actions={
          <>
            <InsertMenu store={store} />
            <ZoomControls />
            <ProjectExport store={store} loader={loader} exporter={exporter} />
          </>
        }
        banner={
          <>
            <LocaleBar
              store={store}
              projectId={project.id}
              openDialog={localeDialog}
              setOpenDialog={openLocaleDialog}
            />
            <ExportStatus
              state={exporter.state}
              onCancel={exporter.cancel}
              onDismiss={exporter.dismiss}
            />
            <ErrorBanners store={store} />
          </>
        }
      >
        <Rows store={store} loader={loader} />
        <AddRowButton store={store} />
      </Shell>
    </EditorContext>
  );
}

interface OpenProjectProps {
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
}

function Rows({ store, loader }: OpenProjectProps): ReactElement {
  const { rows } = useStore(store, (state) => state.document);
  const localeState = useStore(store, (state) => ProjectData.resolvedLocaleState(state.document));
  return (
    <>
      {rows.map((row, index) => (
        <RowView
          key={row.id}
          row={row}
          localeState={localeState}
          store={store}
          loader={loader}
          isFirst={index === 0}
          isLast={index === rows.length - 1}
          parts={ROW_PARTS}
        />
      ))}
    </>
  );
}

function ProjectExport({
  store,
  loader,
  exporter,
}: OpenProjectProps & { readonly exporter: Exporter }): ReactElement {
  const { locales } = useStore(store, (state) => ProjectData.resolvedLocaleState(state.document));
  const exportRows = () => {
    store.getState().commitPendingEdits();
    const { document } = store.getState();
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
    />
  );
}

function ErrorBanners({ store }: { readonly store: EditorStore }): ReactElement {
  const saveError = useStore(store, (state) => state.saveError);
  const editError = useStore(store, (state) => state.editError);
  const { dismissSaveError, dismissEditError } = store.getState();
  return (
    <>
      {saveError !== undefined && <ErrorBanner message={saveError} onDismiss={dismissSaveError} />}
      {editError !== undefined && <ErrorBanner message={editError} onDismiss={dismissEditError} />}
    </>
  );
}

const CONTROLS = "a[href], button, input, select, textarea, label, [tabindex]";

/** A press beside all controls selects the row around it, or none. */
function selectPressedRow(store: EditorStore, event: PointerEvent<HTMLElement>): void {
  const { target, currentTarget } = event;
  // Menus and dialogs opened from a row pass their presses on, though they stand elsewhere.
  if (!(target instanceof Element) || !currentTarget.contains(target)) return;
  if (target.closest(CONTROLS) || isOnScrollBar(target, event)) return;
  const row = target.closest<HTMLElement>("[data-row-id]");
  store.getState().selectRow(row?.dataset["rowId"]);
}

function isOnScrollBar(element: Element, { clientX, clientY }: PointerEvent): boolean {
  const { clientWidth, clientHeight, clientLeft, clientTop } = element;
  const scrolls = element.scrollWidth > clientWidth || element.scrollHeight > clientHeight;
  const box = element.getBoundingClientRect();
  const x = clientX - box.left - clientLeft;
  const y = clientY - box.top - clientTop;
  return scrolls && (x < 0 || x >= clientWidth || y < 0 || y >= clientHeight);
}
