/**
 * What the shell and its own code in the page tell each other, beside the host's services, whose
 * names have no colon.
 */
import type { FileFilter, MessageBox } from "./DesktopShell.ts";

/** These go to the page. */
export const SHOW_MENUS = "shell:showMenus";
export const ASK = "shell:ask";
/** Whether a dialog of the system's own is open, which the page must wait for. */
export const WAIT = "shell:wait";
/** A fraction, shown in the window's title and so on the taskbar; absent: none. */
export const SHOW_PROGRESS = "shell:showProgress";

/** These go to the host. */
export const MENU_CHOSEN = "shell:menuChosen";
export const ANSWERED = "shell:answered";
export const FOCUS_CHANGED = "shell:focusChanged";
/** The window's size after the user has changed it. */
export const RESIZED = "shell:resized";
/** Requests of the file dialogs that the page draws. */
export const LIST_FOLDER = "shell:listFolder";
export const MAKE_FOLDER = "shell:makeFolder";

export interface ShownMenu {
  readonly label: string;
  readonly items: readonly ShownItem[];
}

/** A separator is an item without a label. */
export interface ShownItem {
  /** What the page names when the item is chosen. */
  readonly id: number;
  readonly label: string;
  readonly accelerator?: string | undefined;
  readonly isRegistered: boolean;
  readonly isEnabled: boolean;
}

export type ShownQuestion = { readonly id: number } & Question;

export type Question =
  | ({ readonly kind: "message" } & { readonly box: MessageBox })
  | ({ readonly kind: "path" } & PathQuestion)
  /** Makes a small picture, unseen by the user: the browser can read every kind. */
  | { readonly kind: "thumbnail"; readonly picture: Uint8Array; readonly maxDimension: number };

/** Answered with a list of paths; an empty one when cancelled. */
export interface PathQuestion {
  readonly purpose: "open" | "save" | "folder";
  readonly title: string;
  readonly button: string;
  readonly filters: readonly FileFilter[];
  readonly isMultiple: boolean;
  /** Where the dialog opens. */
  readonly folder: string;
  readonly fileName: string;
  readonly texts: PathTexts;
}

/** Texts in the interface's language. */
export interface PathTexts {
  readonly folder: string;
  readonly parentFolder: string;
  readonly name: string;
  readonly newFolder: string;
  readonly exists: string;
  readonly replace: string;
  readonly cancel: string;
}

export interface FolderContent {
  /** The absolute path. */
  readonly folder: string;
  readonly parent: string | undefined;
  readonly separator: string;
  readonly folders: readonly string[];
  readonly files: readonly string[];
}
