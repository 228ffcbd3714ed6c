/*
 * Lets the user pick files, a folder or a save path, trying the system's dialogs first. The three
 * public methods hand their own system call to #systemChoice, which makes the window wait while
 * that call runs. The answer "none" means that no system dialog served, and the method then falls
 * back, in most cases to #ask, which puts the question through Questions. A list, even an empty
 * one, counts as an answer and leads to no second dialog.
 */
import type { BrowserWindow } from "./BrowserWindow.ts";
import { chooseFiles } from "./chooseFiles.ts";
import type { FilesDialog, FolderDialog, SaveDialog } from "./DesktopShell.ts";
import type { Questions } from "./Questions.ts";
import { type PathQuestion, WAIT } from "./shellMessages.ts";
import type { System, SystemChoice } from "./systems/System.ts";

export interface PathDialogsOptions {
  readonly system: System;
  /** Without a display the system's dialogs can't open. */
  readonly isHeadless: boolean;
  /**
   * chooseFiles and #ask take this out of the options and call it on its own, so an implementation
   * can't rely on `this`.
   */
  translate(text: string): string;
}

/** The system's file dialogs, or the page's own where the system has none. */
export class PathDialogs {
  readonly #questions: Questions;
  readonly #options: PathDialogsOptions;

  constructor(questions: Questions, options: PathDialogsOptions) {
    this.#questions = questions;
    this.#options = options;
  }

  /**
   * On "none" there are two ways on: with a display the imported chooseFiles takes over, without
   * one #ask does.
   */
  async chooseFiles(window: BrowserWindow, dialog: FilesDialog): Promise<readonly string[]> {
    const { isHeadless, translate } = this.#options;
    const choice = await this.#systemChoice(window, (system) => system.chooseFiles(dialog));
    if (choice !== "none") return choice;
    if (!isHeadless) return await chooseFiles(window, dialog);
    return await this.#ask({ purpose: "open", button: translate("Open"), ...dialog });
  }

  async chooseFolder(window: BrowserWindow, dialog: FolderDialog): Promise<string | undefined> {
    const choice = await this.#systemChoice(window, (system) => system.chooseFolder(dialog));
    // Index 0 of an empty list gives undefined, which is how a dialog left without a choice
    // reaches the caller.
    return (choice === "none" ? await this.#ask({ purpose: "folder", ...dialog }) : choice)[0];
  }

  async chooseSavePath(window: BrowserWindow, dialog: SaveDialog): Promise<string | undefined> {
    const choice = await this.#systemChoice(window, (system) => system.chooseSavePath(dialog));
    if (choice !== "none") return choice[0];
    const button = this.#options.translate("Save");
    return (await this.#ask({ purpose: "save", button, ...dialog }))[0];
  }

  /** The window waits for the dialog, which the system shows beside it. */
  async #systemChoice(
    window: BrowserWindow,
    choose: (system: System) => Promise<SystemChoice>,
  ): Promise<SystemChoice> {
    // Returns before WAIT is sent, so the window isn't made to wait for a dialog that can't open.
    if (this.#options.isHeadless) return "none";
    window.send(WAIT, true);
    try {
      return await choose(this.#options.system);
    } finally {
      // Sent also when the system's call rejects; otherwise the window would be left waiting after
      // a failed dialog.
      window.send(WAIT, false);
    }
  }

  /**
   * The defaults stand before the spread question, so a caller can replace them, as with
   * `filters`; `texts` stands after it and can't be replaced.
   */
  async #ask(question: Pick<PathQuestion, "purpose" | "title" | "button"> & Partial<PathQuestion>) {
    const { translate } = this.#options;
    return await this.#questions.ask<readonly string[]>(
      {
        kind: "path",
        filters: [],
        isMultiple: false,
        fileName: "",
        ...question,
        texts: {
          folder: translate("Folder"),
          parentFolder: translate("Parent Folder"),
          name: translate("Name"),
          newFolder: translate("New Folder"),
          exists: translate("A file with this name already exists. Do you want to replace it?"),
          replace: translate("Replace"),
          cancel: translate("Cancel"),
        },
      },
      [],
    );
  }
}
