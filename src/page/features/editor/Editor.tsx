import { type ReactElement, useCallback, useMemo } from "react";
import { useStore } from "zustand";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { Project } from "#domain/project/Project.ts";
import { withKeys } from "#page/lib/commandKeys.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { InspectorPrefs, inspectorPrefs } from "#page/settings/inspectorPrefs.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { FocusHome } from "#page/ui/menus/FocusHome.ts";
import { Told } from "#page/ui/Told.tsx";
import { useDialogs } from "#page/ui/useDialogs.tsx";
import { CoachTour } from "../tour/CoachTour.tsx";
import { useSteadyZoom } from "./canvas/drawing/useSteadyZoom.ts";
import { useEditorShortcuts } from "./canvas/input/useEditorShortcuts.ts";
import { SelectionStatus } from "./canvas/SelectionStatus.tsx";
import { selectedCanvas } from "./canvas/selectedCanvas.ts";
import { createEditorServices } from "./createEditorServices.ts";
import { EditorContext } from "./EditorContext.ts";
import { ExportStatus } from "./export/ExportControls.tsx";
import { ProjectExport } from "./export/ProjectExport.tsx";
import { useExport } from "./export/useExport.ts";
import { InsertMenu } from "./InsertMenu.tsx";
import { Inspector } from "./inspector/Inspector.tsx";
import { LocaleBar } from "./locale/LocaleBar.tsx";
import { UnreadableTranslations } from "./locale/UnreadableTranslations.tsx";
import { LossDialog } from "./loss/LossDialog.tsx";
import type { OpenProject } from "./openProject.ts";
import { SelectionBar } from "./properties/SelectionBar.tsx";
import { AddRowButton } from "./rows/AddRowButton.tsx";
import { RowView } from "./rows/RowView.tsx";
import { useRowsInTurn } from "./rows/useRowsInTurn.ts";
import { selectPressedRow } from "./selectPressedRow.ts";
import { ErrorBanner, Shell } from "./Shell.tsx";
import type { EditorStore } from "./store/EditorStore.ts";
import { useOpenProject } from "./useOpenProject.ts";
import { useRegionKeys } from "./useRegionKeys.ts";
import { ZoomControls } from "./ZoomControls.tsx";

interface EditorProps extends OpenProject {
  readonly onOpenChange: (open: OpenProject | undefined) => void;
  readonly onBack: () => void;
  readonly onReplace: (project: Project) => void;
}

/** The open project with everything that edits and exports it. */
export function Editor(props: EditorProps): ReactElement {
  const { project, store, loader, onOpenChange, onBack } = props;
  const open = useMemo(() => ({ project, store, loader }), [project, store, loader]);
  const [dialogs, dialog] = useDialogs(open);
  const services = useMemo(
    () => createEditorServices(project.id, store, loader, dialogs),
    [project.id, store, loader, dialogs],
  );
  const exporter = useExport(project.name, store, loader);
  const isInspectorPresented = useStore(inspectorPrefs, ({ presented }) => presented);
  useOpenProject(open, onOpenChange);
  useEditorShortcuts(store);
  useRegionKeys();

  /**
   * A project that can't be saved stays open, with the reason on top. So does one whose last save tells
   * of another program's changes, until the user has seen that.
   */
  const leave = async () => {
    const { flush, editError, notices } = store.getState();
    const isSaved = await flush();
    const now = store.getState();
    if (isSaved && now.editError === editError && now.notices === notices) onBack();
  };
  return (
    <EditorContext value={services}>
      <FocusHome value={focusAfterMenu}>
        <Shell
          title={project.name}
          onBack={() => void leave()}
          onPress={(event) => selectPressedRow(store, event)}
          actions={
            <>
              <InsertMenu store={store} />
              <ZoomControls />
              <ProjectExport store={store} loader={loader} exporter={exporter} />
              <IconButton
                label={t("Inspector")}
                title={withKeys(
                  isInspectorPresented ? t("Hide inspector") : t("Show inspector"),
                  "toggleInspector",
                )}
                icon="inspector"
                aria-pressed={isInspectorPresented}
                onClick={InspectorPrefs.togglePresented}
              />
            </>
          }
          banner={
            <>
              <LocaleBar store={store} projectId={project.id} />
              <Told>
                <ExportStatus
                  state={exporter.state}
                  onCancel={exporter.cancel}
                  onDismiss={exporter.dismiss}
                />
                <UnreadableTranslations store={store} />
              </Told>
              <ErrorBanners store={store} />
            </>
          }
          footer={<SelectionBar store={store} />}
          aside={isInspectorPresented && <Inspector store={store} />}
        >
          <Rows store={store} loader={loader} />
          <AddRowButton store={store} />
        </Shell>
        <SelectionStatus store={store} />
        {dialog}
        <LossDialog {...open} onBack={onBack} onReplace={props.onReplace} />
        <EditorTour store={store} />
      </FocusHome>
    </EditorContext>
  );
}

/** The arrow keys move what the mouse has chosen; who works by keyboard goes on at the menu's button. */
function focusAfterMenu(byKeyboard: boolean): HTMLElement | undefined {
  return byKeyboard ? undefined : selectedCanvas();
}

function EditorTour({ store }: { readonly store: EditorStore }): ReactElement {
  const showRowSettings = useCallback(() => {
    const { document, selection, selectRow } = store.getState();
    InspectorPrefs.show();
    selectRow(selection.rowId ?? document.rows[0]?.id);
  }, [store]);
  return <CoachTour selectRow={store.getState().selectRow} showRowSettings={showRowSettings} />;
}

function Rows({ store, loader }: Pick<OpenProject, "store" | "loader">): ReactElement {
  const { rows } = useStore(store, (state) => state.document);
  const shown = useRowsInTurn(rows.length);
  useSteadyZoom(store);
  const localeState = useStore(store, (state) => ProjectData.resolvedLocaleState(state.document));
  return (
    <>
      {rows.slice(0, shown).map((row, index) => (
        <RowView
          key={row.id}
          row={row}
          localeState={localeState}
          store={store}
          loader={loader}
          index={index}
          isLast={index === rows.length - 1}
        />
      ))}
    </>
  );
}

function ErrorBanners({ store }: { readonly store: EditorStore }): ReactElement {
  const saveError = useStore(store, (state) => state.saveError);
  const editError = useStore(store, (state) => state.editError);
  const catalogProblem = useStore(store, (state) => state.catalogProblem);
  const notices = useStore(store, (state) => state.notices) ?? [];
  const { dismissSaveError, dismissEditError } = store.getState();
  return (
    <>
      {saveError !== undefined && <ErrorBanner message={saveError} onDismiss={dismissSaveError} />}
      {editError !== undefined && <ErrorBanner message={editError} onDismiss={dismissEditError} />}
      {catalogProblem !== undefined && (
        <ErrorBanner
          message={catalogProblem}
          onDismiss={() => store.setState({ catalogProblem: undefined })}
        />
      )}
      {notices.map((notice) => (
        <ErrorBanner
          key={notice}
          message={notice}
          onDismiss={() => store.setState({ notices: notices.filter((other) => other !== notice) })}
        />
      ))}
    </>
  );
}
