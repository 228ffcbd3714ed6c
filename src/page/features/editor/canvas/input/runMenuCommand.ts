import { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { EditorState, EditorStore } from "#page/features/editor/store/EditorStore.ts";
import { EditorZoom } from "#page/settings/editorZoom.ts";
import { InspectorPrefs } from "#page/settings/inspectorPrefs.ts";
import type { CommandId } from "#shared/commands.ts";
import { languageOf } from "#shared/languageCommand.ts";

/** What commands do to the open project. */
const ACTIONS = {
  previousLanguage: (state) => state.cycleLocale(false),
  nextLanguage: (state) => state.cycleLocale(true),
  baseLanguage: switchToBaseLanguage,
  focusOnSelection: (state) => state.focusOnSelection(),
  undo: (state) => state.undo(),
  redo: (state) => state.redo(),
  copy: (state) => state.copySelection(),
  paste: (state) => state.paste(),
  selectAll: (state) => state.selectAllInRow(),
  duplicate: (state) => state.duplicateSelection(),
  delete: (state) => state.deleteSelection(),
  deselect: (state) => state.stepBackSelection(),
  lock: (state) => state.toggleLock(),
  bringToFront: (state) => state.bringSelectionToFront(),
  sendToBack: (state) => state.sendSelectionToBack(),
  toggleInspector: InspectorPrefs.togglePresented,
  zoomIn: EditorZoom.zoomIn,
  zoomOut: EditorZoom.zoomOut,
  actualSize: EditorZoom.reset,
} satisfies Partial<Record<CommandId, (state: EditorState) => void>>;

export type EditorCommand = keyof typeof ACTIONS;

export const EDITOR_COMMANDS = Object.keys(ACTIONS) as readonly EditorCommand[];

/** Runs a command by its id, as the menu bar sends it; ids that others answer do nothing here. */
export function runMenuCommand(store: EditorStore, command: string): void {
  const state = store.getState();
  const language = languageOf(command);
  if (language !== undefined) state.setActiveLocale(language);
  else if (isEditorCommand(command)) ACTIONS[command](state);
}

function isEditorCommand(command: string): command is EditorCommand {
  return Object.hasOwn(ACTIONS, command);
}

function switchToBaseLanguage({ document, setActiveLocale }: EditorState): void {
  setActiveLocale(LocaleState.baseLocaleCode(ProjectData.resolvedLocaleState(document)));
}
