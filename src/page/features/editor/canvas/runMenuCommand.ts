import { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { languageOf } from "#shared/languageCommand.ts";
import { EditorZoom } from "#page/settings/editorZoom.ts";
import { InspectorPrefs } from "../inspector/inspectorPrefs.ts";
import type { EditorState, EditorStore } from "../store/EditorStore.ts";

/** What the application menu's entries do to the open project. */
const COMMANDS = {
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
} satisfies Record<string, (state: EditorState) => void>;

export type MenuCommand = keyof typeof COMMANDS;

/** Runs an entry by its id; ids that others answer do nothing here. */
export function runMenuCommand(store: EditorStore, command: string): void {
  const state = store.getState();
  const language = languageOf(command);
  if (language !== undefined) state.setActiveLocale(language);
  else if (isMenuCommand(command)) COMMANDS[command](state);
}

function isMenuCommand(command: string): command is MenuCommand {
  return Object.hasOwn(COMMANDS, command);
}

function switchToBaseLanguage({ document, setActiveLocale }: EditorState): void {
  setActiveLocale(LocaleState.baseLocaleCode(ProjectData.resolvedLocaleState(document)));
}
