import { createStore, type StoreApi } from "zustand/vanilla";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { UndoHistory } from "#domain/document/UndoHistory.ts";
import { CatalogMemory } from "#domain/localization/translations/CatalogMemory.ts";
import { createAgentActions } from "./agentActions.ts";
import { createArrangeActions } from "./arrangeActions.ts";
import { createClipboardActions } from "./clipboardActions.ts";
import { createCropActions } from "./cropActions.ts";
import { createEditing, type EditingActions } from "./editing.ts";
import { type EditorData, NO_SHAPES } from "./EditorData.ts";
import type { EditorHost } from "./EditorHost.ts";
import { createGestureActions } from "./gestureActions.ts";
import { createInsertActions } from "./insertActions.ts";
import { createLocaleActions } from "./localeActions.ts";
import { createMarqueeActions } from "./marqueeActions.ts";
import { createPictureActions } from "./pictureActions.ts";
import { createRowActions } from "./rowActions.ts";
import { createSelectionActions } from "./selectionActions.ts";
import { createShapeActions } from "./shapeActions.ts";
import { createTemplateActions } from "./templateActions.ts";
import { createTextEditActions } from "./textEditActions.ts";

/** The actions, each family in a module of its own. */
type EditorActions = EditingActions &
  ReturnType<typeof createSelectionActions> &
  ReturnType<typeof createGestureActions> &
  ReturnType<typeof createMarqueeActions> &
  ReturnType<typeof createShapeActions> &
  ReturnType<typeof createInsertActions> &
  ReturnType<typeof createArrangeActions> &
  ReturnType<typeof createClipboardActions> &
  ReturnType<typeof createPictureActions> &
  ReturnType<typeof createTemplateActions> &
  ReturnType<typeof createRowActions> &
  ReturnType<typeof createLocaleActions> &
  ReturnType<typeof createTextEditActions> &
  ReturnType<typeof createCropActions> &
  ReturnType<typeof createAgentActions>;

/** The state and the actions of one open project. */
export type EditorState = EditorData & EditorActions;

/** Every change of an open project passes through its store, whoever asks for it. */
export type EditorStore = StoreApi<EditorState>;

export function createEditorStore(
  initial: ProjectData,
  projectName: string,
  host: EditorHost,
): EditorStore {
  const data: EditorData = {
    document: initial,
    history: UndoHistory.empty(),
    selection: { shapeIds: NO_SHAPES },
    previewingRows: new Set(),
    catalogMemory: CatalogMemory.NONE,
  };
  // The actions reach the state only when they run, after it is whole.
  const store = createStore(() => data as EditorState);
  const editing = createEditing(store, projectName, host);
  store.setState({
    ...editing.actions,
    ...createSelectionActions(editing),
    ...createGestureActions(editing),
    ...createMarqueeActions(editing),
    ...createShapeActions(editing),
    ...createInsertActions(editing),
    ...createArrangeActions(editing),
    ...createClipboardActions(editing),
    ...createPictureActions(editing),
    ...createTemplateActions(editing),
    ...createRowActions(editing),
    ...createLocaleActions(editing),
    ...createTextEditActions(editing),
    ...createCropActions(editing),
    ...createAgentActions(editing),
  });
  store.subscribe(({ selection, document }, before) => {
    if (selection === before.selection && document === before.document) return;
    store.getState().endEditsOutsideSelection();
    if (document !== before.document) store.getState().followGesture();
  });
  return store;
}
