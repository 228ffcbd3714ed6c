import type { Appearance } from "#shared/services/shellServices.ts";
import type { TextEditCommand } from "#shared/textEditCommands.ts";

/**
 * The desktop as the host sees it: windows, menus, dialogs and the system's services. The window is
 * a browser's; tests use a scripted shell in its place.
 */
export interface DesktopShell {
  readonly build: BuildFacts;
  /** The per-user folder, where settings, caches and (unless told otherwise) the projects lie. */
  readonly userFolder: string;
  /** Language tags, the most wanted first. */
  readonly preferredLanguages: readonly string[];

  /** Open windows, the first opened first. */
  readonly windows: readonly ShellWindow[];
  openWindow(options: WindowOptions): ShellWindow;
  /** Replaces the menu bar of every window. */
  setMenuBar(menus: readonly Menu[]): void;
  setAppearance(appearance: Appearance): void;

  /** Answers the page's requests of this name; a rejection reaches the page with its message. */
  onRequest(name: string, answer: MessageListener): void;
  /** Receives the page's notices of this name. */
  onNotice(name: string, listener: MessageListener): void;
  /** Answers the page's loads of "/<prefix>/..." with files. */
  serveFiles(prefix: string, fileOf: FileLookup): void;

  /** The index of the chosen button. Modal to the owner, or else to the first window. */
  showMessage(box: MessageBox, owner?: ShellWindow): Promise<number>;
  /** The chosen files' paths; none when cancelled. */
  chooseFiles(dialog: FilesDialog, owner?: ShellWindow): Promise<readonly string[]>;
  chooseFolder(dialog: FolderDialog, owner?: ShellWindow): Promise<string | undefined>;
  /** The path to write to; the user has agreed to replace a file that is there. */
  chooseSavePath(dialog: SaveDialog, owner?: ShellWindow): Promise<string | undefined>;

  /** The picture as a PNG, no edge longer than `maxDimension`; undefined for what is no picture. */
  makeThumbnail(file: string, maxDimension: number): Promise<Uint8Array | undefined>;
  notify(title: string, body: string): Promise<void>;
  copyText(text: string): Promise<void>;
  openFolder(path: string): Promise<void>;
  /** Shows the file in its folder. */
  showFile(path: string): Promise<void>;
  /** Opens an address in the program that the system has for it. */
  openUrl(url: string): Promise<void>;
  /** Progress on the taskbar, from 0 to 1; undefined removes it. */
  setProgress(fraction: number | undefined): void;

  /** Closes every window, each through its own hold. The application ends with the last one. */
  quit(): void;
  /** The user kept a window open: the application won't start again when it closes. */
  stay(): void;
  /** Lets the application start again once it has ended. */
  relaunch(): void;
  /** Returns a function that stops listening. */
  on(event: ShellEvent, listener: () => void): () => void;
}

/** "secondStart": the user started the application again. "quit": nothing can hold the end any more. */
export type ShellEvent = "secondStart" | "quit";

export interface BuildFacts {
  readonly version: string;
  /** What users run, as against a run of the developers. */
  readonly isInstalled: boolean;
  readonly isMicrosoftStore: boolean;
  /** The folder of what ships with the application: templates, interface texts and so on. */
  readonly resources: string;
}

/** One window with its page. Reloads of the page keep the window's identity. */
export interface ShellWindow {
  readonly id: string;
  readonly isFocused: boolean;
  /** Whether the page's process is gone. */
  readonly hasCrashed: boolean;
  /** Reaches the page as soon as it listens. */
  send(name: string, value?: unknown): void;
  /** Runs the command on whatever has the focus in the page. */
  runTextEdit(command: TextEditCommand): void;
  /** Brings the window to the front, also from the taskbar. */
  focus(): void;
  /** Asks the window to close; a hold can keep it open. */
  close(): void;
  /** Asked before each close: true keeps the window open. */
  holdClose(hold: () => boolean): void;
  /** Whether the page lives, but hears nothing of what is sent. */
  isCutOff(): Promise<boolean>;
  on(event: WindowEvent, listener: () => void): () => void;
}

/**
 * "load": another page takes the place of the one before. "reconnect": the page had lost its line, and
 * hears again. "crash": the page's process is gone. "closed": the window is.
 */
export type WindowEvent = "load" | "reconnect" | "crash" | "closed";

export interface WindowOptions {
  readonly title: string;
  readonly width: number;
  readonly height: number;
  readonly minWidth: number;
  readonly minHeight: number;
  /** Seen until the page has painted. */
  readonly backgroundColor: string;
}

export type MessageListener = (values: readonly unknown[], window: ShellWindow) => unknown;

/**
 * The file for the decoded parts of an address below the prefix; undefined answers "Not found".
 */
export type FileLookup = (
  parts: readonly string[],
) => string | undefined | Promise<string | undefined>;

export interface Menu {
  /** An "&" stands before the letter that opens the menu together with Alt; "&&" shows one. */
  readonly label: string;
  readonly items: readonly MenuItem[];
}

export type MenuItem =
  | { readonly kind: "separator" }
  | CommandItem
  /** An item whose action and keys the shell knows. */
  | { readonly kind: "standard"; readonly role: StandardItem; readonly label: string };

export interface CommandItem {
  readonly kind: "command";
  readonly label: string;
  readonly choose: () => void;
  /** Such as "Ctrl+Shift+Z"; on macOS the Command key takes the place of Ctrl. */
  readonly accelerator?: string | undefined;
  /** Whether the keys choose the item. Otherwise they are only shown, and go to the page. */
  readonly isRegistered?: boolean;
  readonly isEnabled?: boolean;
}

export type StandardItem = "quit" | "fullScreen" | "about" | "reload" | "developerTools";

export interface MessageBox {
  readonly kind: "info" | "warning";
  readonly title?: string;
  readonly message: string;
  readonly detail?: string;
  readonly buttons: readonly string[];
  /** Indexes of buttons: what Enter chooses, and the answer when the box is dismissed. */
  readonly defaultButton: number;
  readonly dismissAnswer: number;
}

export interface FileFilter {
  readonly name: string;
  /** The endings without dots; "*" stands for every file. */
  readonly extensions: readonly string[];
}

export interface FilesDialog {
  readonly title: string;
  readonly filters: readonly FileFilter[];
  readonly isMultiple?: boolean;
}

export interface FolderDialog {
  readonly title: string;
  readonly button: string;
}

export interface SaveDialog {
  readonly title: string;
  readonly fileName: string;
  readonly filters: readonly FileFilter[];
}
