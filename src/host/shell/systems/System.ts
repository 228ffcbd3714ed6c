import type { FilesDialog, FolderDialog, SaveDialog } from "../DesktopShell.ts";

/** What each operating system does in its own way. */
export interface System {
  /** Where the per-user folders of applications lie. */
  readonly settingsFolder: string;
  /** Stays when the machine gets another name. Empty when unknown. */
  machineId(): Promise<string>;
  /** Language tags, the most wanted first. */
  preferredLanguages(): Promise<readonly string[]>;
  /** Opens an address in the program that the user chose for it. */
  openAddress(url: string): Promise<void>;
  openFolder(folder: string): Promise<void>;
  /** Shows the file in its folder. */
  showFile(file: string): Promise<void>;
  /** False where the system shows notifications for the browser only. */
  notify(title: string, body: string): Promise<boolean>;
  /** Dialogs open in `folder` where the system doesn't remember the last one itself. */
  chooseFiles(dialog: FilesDialog, folder: string): Promise<SystemChoice>;
  chooseFolder(dialog: FolderDialog, folder: string): Promise<SystemChoice>;
  /** The user has agreed to replace a file that is there. */
  chooseSavePath(dialog: SaveDialog, folder: string): Promise<SystemChoice>;
  /** A failure in words, where its own tell nobody what to do; else as it is. */
  explained(failure: unknown): unknown;
}

/** No paths when the user cancelled. "none": the system has no such dialog. */
export type SystemChoice = readonly string[] | "none";
