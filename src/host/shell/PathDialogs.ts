/*
 * Asks the user for files, a folder or a place to save, and returns the chosen paths. The public
 * methods give `#choose` two ways to ask: the system's dialog, and one to use when the system
 * answers "none" or there is no display. `#choose` also keeps the folder in which the next dialog
 * begins, shared by all three kinds. Saving has one more step, since an ending added afterwards
 * can lead to a file that the system never asked about.
 */
import { existsSync } from "node:fs";
import { homedir } from "node:os";
import path from "node:path";
import { withFileEnding } from "#shared/withFileEnding.ts";
import type { BrowserWindow } from "./browser/BrowserWindow.ts";
import { chooseFiles } from "./browser/chooseFiles.ts";
import type { FilesDialog, FolderDialog, SaveDialog } from "./DesktopShell.ts";
import type { Questions } from "./Questions.ts";
import { type PathQuestion, type PathTexts, WAIT } from "./shellMessages.ts";
import type { System, SystemChoice } from "./systems/System.ts";

export interface PathDialogsOptions {
  readonly system: System;
  /** Without a display the system's dialogs can't open. */
  readonly isHeadless: boolean;
  /**
   * Called without its object in several places, so an implementation must not depend on `this`.
   */
  translate(text: string): string;
}

/** The system's file dialogs, or the page's own where the system has none. */
export class PathDialogs {
  readonly #questions: Questions;
  readonly #options: PathDialogsOptions;
  /** The folder of the last choice, where the next one often lies. */
  #folder = homedir();

  constructor(questions: Questions, options: PathDialogsOptions) {
    this.#questions = questions;
    this.#options = options;
  }

  /**
   * When the system has no dialog, a window on a display falls back to the browser's own file
   * chooser, and a headless host to a question in the page.
   */
  async chooseFiles(window: BrowserWindow, dialog: FilesDialog): Promise<readonly string[]> {
    const { isHeadless, translate } = this.#options;
    return await this.#choose(
      window,
      (system, folder) => system.chooseFiles(dialog, folder),
      async () =>
        isHeadless
          ? await this.#ask({ purpose: "open", button: translate("Open"), ...dialog })
          : await chooseFiles(window.page, dialog),
    );
  }

  /**
   * The last argument keeps the chosen folder itself as the next start, where `#choose` would
   * otherwise take its parent. An empty list, as after a cancelled dialog, becomes undefined.
   */
  async chooseFolder(window: BrowserWindow, dialog: FolderDialog): Promise<string | undefined> {
    const [folder] = await this.#choose(
      window,
      (system, startFolder) => system.chooseFolder(dialog, startFolder),
      () => this.#ask({ purpose: "folder", ...dialog }),
      (chosen) => chosen,
    );
    return folder;
  }

  /**
   * Repeats itself until there is a name that may be used or the user gives up. For example,
   * "cover" with a PNG filter becomes "cover.png". If that file exists and the user declines to
   * replace it, the dialog opens again with "cover.png" filled in.
   */
  async chooseSavePath(window: BrowserWindow, dialog: SaveDialog): Promise<string | undefined> {
    const [chosen] = await this.#choose(
      window,
      (system, folder) => system.chooseSavePath(dialog, folder),
      () => this.#ask({ purpose: "save", button: this.#options.translate("Save"), ...dialog }),
    );
    if (chosen === undefined) return undefined;
    const file = withFileEnding(chosen, dialog.filters);
    // The system has asked about the name as it was typed only.
    if (file === chosen || !existsSync(file) || (await this.#mayReplace())) return file;
    // The proposed name now has its ending, so if it is kept, the system's dialog sees the full
    // name and no second question follows here.
    return await this.chooseSavePath(window, { ...dialog, fileName: path.basename(file) });
  }

  /**
   * Button 0 replaces and button 1 cancels. Cancel is also the default, the answer to a dismissed
   * box and the one given when the page is gone, so that a file is replaced on an explicit choice
   * alone.
   */
  async #mayReplace(): Promise<boolean> {
    const { exists, replace, cancel } = this.#texts();
    const buttons = [replace, cancel];
    const box = { message: exists, buttons, defaultButton: 1, dismissAnswer: 1 };
    return (
      (await this.#questions.ask({ kind: "message", box: { kind: "warning", ...box } }, 1)) === 0
    );
  }

  /**
   * "none" means that the system has no dialog to show, and leads to `askHere`. An empty list is
   * an answer, so no second dialog opens after it.
   */
  async #choose(
    window: BrowserWindow,
    askSystem: (system: System, folder: string) => Promise<SystemChoice>,
    askHere: () => Promise<readonly string[]>,
    folderOf: (chosen: string) => string = path.dirname,
  ): Promise<readonly string[]> {
    // The folder may have been deleted or its disk removed since the last choice.
    if (!existsSync(this.#folder)) this.#folder = homedir();
    const choice = await this.#systemChoice(window, askSystem);
    const paths = choice === "none" ? await askHere() : choice;
    // Without a choice the former folder stays. The first path stands for all when several files
    // are chosen.
    if (paths[0] !== undefined) this.#folder = folderOf(paths[0]);
    return paths;
  }

  /** The window waits for the dialog, which the system shows beside it. */
  async #systemChoice(
    window: BrowserWindow,
    ask: (system: System, folder: string) => Promise<SystemChoice>,
  ): Promise<SystemChoice> {
    if (this.#options.isHeadless) return "none";
    window.send(WAIT, true);
    try {
      return await ask(this.#options.system, this.#folder);
    } finally {
      // Also reached when the dialog fails; otherwise the window would go on waiting.
      window.send(WAIT, false);
    }
  }

  #texts(): PathTexts {
    const { translate } = this.#options;
    return {
      folder: translate("Folder"),
      parentFolder: translate("Parent Folder"),
      name: translate("Name"),
      newFolder: translate("New Folder"),
      exists: translate("A file with this name already exists. Do you want to replace it?"),
      replace: translate("Replace"),
      cancel: translate("Cancel"),
    };
  }

  /**
   * The question's own values replace the defaults before them, while the texts come last and
   * can't be replaced. The final empty list is the answer if the page forgets the question, and
   * reads as nothing chosen.
   */
  async #ask(question: Pick<PathQuestion, "purpose" | "title" | "button"> & Partial<PathQuestion>) {
    return await this.#questions.ask<readonly string[]>(
      {
        kind: "path",
        filters: [],
        isMultiple: false,
        folder: this.#folder,
        fileName: "",
        ...question,
        texts: this.#texts(),
      },
      [],
    );
  }
}
