/**
 * Every command and shortcut of the application, by the headings of the help. The menu bar, the keys
 * and the tooltips read them here.
 */
export interface Command {
  /** The text in the menu bar. */
  readonly label?: string;
  /** All that run it, as `accelerators.ts` reads them; menus and tooltips show the first. */
  readonly keys?: readonly string[];
  /** The place of the last key, where a modifier or the layout changes what it types. */
  readonly code?: string;
  /** When the keys work. */
  readonly when: CommandScope;
  /** What the help says that the keys do; it leaves out commands without it. */
  readonly help?: string;
  /** What the help shows in place of the first keys. */
  readonly gesture?: string;
}

export type CommandScope =
  /** Always, even while a text is written. */
  | "anywhere"
  /** In an open project, while no menu or dialog has the keyboard. */
  | "editor"
  /** There, while no text has it either. */
  | "project"
  /** There, while shapes are selected and no panel has the focus. */
  | "selection"
  /** On a row's canvas that has the focus or is under the pointer. */
  | "canvas"
  | "text";

const FILE = {
  newProject: {
    label: "New Project…",
    keys: ["Ctrl+N"],
    when: "anywhere",
    help: "New project",
  },
  exportProject: { keys: ["Ctrl+E"], when: "project" },
} satisfies Record<string, Command>;

const EDIT = {
  undo: { label: "Undo", keys: ["Ctrl+Z"], when: "project", help: "Undo" },
  redo: { label: "Redo", keys: ["Ctrl+Shift+Z", "Ctrl+Y"], when: "project", help: "Redo" },
  copy: {
    label: "Copy",
    keys: ["Ctrl+C"],
    when: "project",
    help: "Copy selected shapes, or focused text",
  },
  cut: { label: "Cut", keys: ["Ctrl+X"], when: "text", help: "Cut focused text" },
  paste: {
    label: "Paste",
    keys: ["Ctrl+V"],
    when: "project",
    help: "Paste shapes, or focused text",
  },
  selectAll: {
    label: "Select All",
    keys: ["Ctrl+A"],
    when: "project",
    help: "Select all shapes in the active row, or focused text",
  },
  duplicate: {
    label: "Duplicate",
    keys: ["Ctrl+D"],
    when: "project",
    help: "Duplicate selected shapes",
  },
  lock: {
    label: "Lock / Unlock",
    keys: ["Ctrl+L"],
    when: "project",
    help: "Lock or unlock selected shapes",
  },
  delete: {
    label: "Delete",
    keys: ["Delete", "Backspace"],
    when: "selection",
    help: "Delete selected shapes",
  },
  deselect: {
    label: "Deselect",
    keys: ["Escape"],
    when: "project",
    help: "Deselect shapes, then the row",
  },
  bringToFront: {
    label: "Bring to Front",
    keys: ["Ctrl+Shift+]"],
    code: "BracketRight",
    when: "project",
    help: "Bring shape to front",
  },
  sendToBack: {
    label: "Send to Back",
    keys: ["Ctrl+Shift+["],
    code: "BracketLeft",
    when: "project",
    help: "Send shape to back",
  },
  nudge: {
    keys: ["ArrowLeft", "ArrowRight", "ArrowUp", "ArrowDown"],
    when: "selection",
    help: "Nudge selection by 1px",
    gesture: "← → ↑ ↓",
  },
  nudgeFar: {
    keys: ["Shift+ArrowLeft", "Shift+ArrowRight", "Shift+ArrowUp", "Shift+ArrowDown"],
    when: "selection",
    help: "Nudge selection by 10px",
    gesture: "Shift + Arrow",
  },
  dragCopy: { when: "canvas", help: "Duplicate while dragging", gesture: "Alt + Drag" },
  rotateInSteps: {
    when: "canvas",
    help: "Rotate in 15° steps",
    gesture: "Shift + Drag rotation handle",
  },
  resizeInProportion: {
    when: "canvas",
    help: "Keep the aspect ratio",
    gesture: "Shift + Drag resize handle",
  },
  endCrop: { keys: ["Enter"], when: "selection" },
  openShape: { keys: ["Enter"], when: "canvas" },
  nextShape: { keys: ["Tab"], when: "canvas" },
  previousShape: { keys: ["Shift+Tab"], when: "canvas" },
} satisfies Record<string, Command>;

const VIEW = {
  zoomIn: { label: "Zoom In", keys: ["Ctrl+=", "Ctrl++"], when: "project", help: "Zoom in" },
  zoomOut: { label: "Zoom Out", keys: ["Ctrl+-"], when: "project", help: "Zoom out" },
  actualSize: {
    label: "Actual Size",
    keys: ["Ctrl+0"],
    when: "project",
    help: "Reset to default zoom",
  },
  toggleInspector: {
    label: "Show / Hide Inspector",
    keys: ["Ctrl+Alt+I"],
    when: "project",
    help: "Show or hide the inspector",
  },
  nextRegion: {
    keys: ["F6"],
    when: "editor",
    help: "Go to the next part of the window, as from a shape to its properties",
  },
  previousRegion: {
    keys: ["Shift+F6"],
    when: "editor",
    help: "Go to the previous part of the window",
  },
  focusOnSelection: {
    label: "Focus on Selection",
    keys: ["F"],
    when: "selection",
    help: "Focus on selection",
  },
} satisfies Record<string, Command>;

const LANGUAGE = {
  nextLanguage: {
    label: "Next Language",
    keys: ["Ctrl+]"],
    code: "BracketRight",
    when: "project",
    help: "Next language",
  },
  previousLanguage: {
    label: "Previous Language",
    keys: ["Ctrl+["],
    code: "BracketLeft",
    when: "project",
    help: "Previous language",
  },
  baseLanguage: {
    label: "Switch to Base Language",
    keys: ["Ctrl+Alt+0"],
    code: "Digit0",
    when: "project",
    help: "Switch to base language",
  },
  revertLanguage: { label: "Revert to Base Language…", when: "project" },
  editTranslations: { label: "Edit Translations…", when: "project" },
  manageLanguages: { label: "Manage Languages…", when: "project" },
  copyLocalizationPrompt: { label: "Copy AI Localization Prompt", when: "project" },
} satisfies Record<string, Command>;

const TEXT = {
  editText: { when: "canvas", help: "Edit text in place", gesture: "Double-click text" },
  endTextEdit: {
    keys: ["Escape", "Shift+Enter"],
    when: "text",
    help: "Finish editing",
    gesture: "Esc / click outside",
  },
} satisfies Record<string, Command>;

const APP = {
  settings: { label: "Settings…", keys: ["Ctrl+,"], when: "anywhere", help: "Open Settings" },
  help: { label: "Zentarro Help", keys: ["F1"], when: "anywhere", help: "Open Zentarro Help" },
} satisfies Record<string, Command>;

const ALL = { ...FILE, ...EDIT, ...VIEW, ...LANGUAGE, ...TEXT, ...APP };

export type CommandId = keyof typeof ALL;

/** The commands that work on every screen. */
export type AppCommandId = {
  [Id in CommandId]: (typeof ALL)[Id]["when"] extends "anywhere" ? Id : never;
}[CommandId];

export const COMMANDS: Readonly<Record<CommandId, Command>> = ALL;

/** The help has this order. */
export const COMMAND_GROUPS: Readonly<Record<string, Readonly<Record<string, Command>>>> = {
  File: FILE,
  Edit: EDIT,
  View: VIEW,
  Language: LANGUAGE,
  "Text editing": TEXT,
  App: APP,
};

/** The signs among the keys, by their places: a keyboard of another script doesn't type them. */
export const KEY_SIGNS: Readonly<Record<string, string>> = { Comma: ",", Equal: "=", Minus: "-" };

export function isCommandId(value: string): value is CommandId {
  return Object.hasOwn(COMMANDS, value);
}
