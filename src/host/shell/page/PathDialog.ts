/*
 * Lets the user pick a folder, files or a path to save to, from listings requested over the host
 * line. Listings go through `#show`, which keeps its promise in `#coming`; only the one still kept
 * there reaches `#fill`, which replaces `#content` and the list together. Chosen names become
 * paths by way of `#content`, so confirming a typed folder or a save first waits for `#coming`.
 * Buttons and keys act through `#run`, which displays failures, and `#answer` ends the dialog.
 */
import { failureText } from "#domain/core/failureText.ts";
import type { HostLine } from "#shared/createBridge.ts";
import { withFileEnding } from "#shared/withFileEnding.ts";
import {
  type FolderContent,
  LIST_FOLDER,
  MAKE_FOLDER,
  type PathQuestion,
} from "../shellMessages.ts";
import { element } from "./element.ts";
import { showDialog } from "./showDialog.ts";
import { showMessageBox } from "./showMessageBox.ts";
import type { ShellLayer } from "./ShellLayer.ts";

/** A file dialog for where the system has none of its own. */
export class PathDialog {
  readonly #line: HostLine;
  readonly #layer: ShellLayer;
  readonly #question: PathQuestion;
  readonly #place: HTMLInputElement;
  readonly #up: HTMLButtonElement;
  readonly #list: HTMLSelectElement;
  readonly #name: HTMLInputElement;
  readonly #problem = element("p", { class: "problem", role: "alert" });
  /**
   * The listing on display: undefined until the first one arrives, and kept when a later one
   * fails.
   */
  #content: FolderContent | undefined;
  /** Tells whether the folder that was asked for last shows, once it has answered. */
  #coming: Promise<boolean> | undefined;
  /**
   * Does nothing until `showDialog` hands over the real one in `ask`.
   */
  #answer: (paths: readonly string[]) => void = () => undefined;

  constructor(line: HostLine, layer: ShellLayer, question: PathQuestion) {
    this.#line = line;
    this.#layer = layer;
    this.#question = question;
    const { title, texts, isMultiple, fileName } = question;
    this.#place = element("input", { class: "field", dir: "ltr", "aria-label": texts.folder });
    // The parent is read at the press, since there is no content yet when the button is made.
    this.#up = this.#button("↑", () => this.#show(this.#content?.parent), texts.parentFolder);
    this.#list = element("select", { size: 14, multiple: isMultiple, "aria-label": title });
    this.#name = element("input", { class: "field", dir: "auto", "aria-label": texts.name });
    this.#name.value = fileName;
  }

  /** The chosen paths; none when it is cancelled. */
  async ask(): Promise<readonly string[]> {
    const { purpose, title, button, folder, texts } = this.#question;
    const newFolder = this.#button(texts.newFolder, () => this.#makeFolder());
    const cancel = this.#button(texts.cancel, async () => this.#answer([]));
    const confirm = this.#button(button, () => this.#confirm());
    confirm.classList.add("primary");
    const dialog = element(
      "dialog",
      { class: "paths", "aria-label": title },
      element("h1", {}, title),
      element("div", { class: "place" }, this.#up, this.#place),
      this.#list,
      ...(purpose === "save" ? [this.#name] : []),
      this.#problem,
      element("footer", {}, ...(purpose === "open" ? [] : [newFolder]), cancel, confirm),
    );
    const onEnter = (field: HTMLElement, act: () => Promise<unknown>): void => {
      field.addEventListener("keydown", (event) => {
        if (event.key !== "Enter") return;
        // Else the press would go on to the button of a box that opens now.
        event.preventDefault();
        this.#run(act);
      });
    };
    onEnter(this.#place, () => this.#show(this.#place.value));
    // Typing outdates a listing that is still on its way, so it can't overwrite the text, and
    // confirming asks for what is typed. Setting the value in `#fill` fires no input event and so
    // leaves `#coming` alone.
    this.#place.addEventListener("input", () => {
      this.#coming = undefined;
    });
    onEnter(this.#name, () => this.#confirm());
    onEnter(this.#list, () => this.#enter());
    this.#list.addEventListener("dblclick", ({ target }) => {
      // The empty space below the entries opens nothing.
      if (target instanceof HTMLOptionElement) this.#run(() => this.#enter());
    });
    this.#run(() => this.#show(folder));
    const first = purpose === "save" ? this.#name : this.#list;
    return await showDialog<readonly string[]>(this.#layer, dialog, first, (answer) => {
      this.#answer = answer;
      dialog.addEventListener("cancel", () => {
        answer([]);
      });
    });
  }

  /**
   * Shows the folder, after it was made if need be. Another one may be asked for or typed before it
   * answers: then it doesn't show, and the answer is false.
   */
  #show(folder?: string, made?: Promise<unknown>): Promise<boolean> {
    // Compares promises, not paths: after "/slow" and then "/fast", `#coming` is the promise of
    // "/fast", and "/slow" yields false. `coming` is assigned by the time this runs, as the
    // callbacks run later.
    const isLast = (): boolean => this.#coming === coming;
    const coming = this.#read(folder, made).then(
      (content) => {
        if (!isLast()) return false;
        this.#fill(content);
        return true;
      },
      (error: unknown) => {
        if (!isLast()) return false;
        // Otherwise the next confirmation would await the same rejected promise instead of asking
        // for the folder again.
        this.#coming = undefined;
        throw error;
      },
    );
    this.#coming = coming;
    return coming;
  }

  async #read(folder?: string, made?: Promise<unknown>): Promise<FolderContent> {
    // Taken before the wait, so it is the folder that was shown when this one was asked for.
    const from = this.#content?.folder;
    await made;
    return (await this.#line.request(LIST_FOLDER, [folder, from])) as FolderContent;
  }

  /** What is typed into the folder's field counts, also when Enter wasn't pressed. */
  async #showTyped(): Promise<boolean> {
    // A listing under way is awaited, and one that already shows gives true at once. Only after
    // typing or a failure is the field's text requested.
    return await (this.#coming ?? this.#show(this.#place.value));
  }

  #fill(content: FolderContent): void {
    this.#content = content;
    this.#place.value = content.folder;
    this.#up.disabled = content.parent === undefined;
    const files = this.#question.purpose === "folder" ? [] : content.files.filter(this.#fits);
    // An option's text is the name and its value the kind, which `#chosen` relies on to tell
    // folders from files.
    this.#list.replaceChildren(
      ...content.folders.map((name) => new Option(name, "folder")),
      ...files.map((name) => new Option(name, "file")),
    );
  }

  /**
   * Only the file name is lowercased: "Photo.PNG" fits the extension "png". Without extensions
   * every file fits. It is an arrow function because `filter` calls it detached from the dialog.
   */
  #fits = (file: string): boolean => {
    const extensions = this.#question.filters.flatMap((filter) => filter.extensions);
    return (
      extensions.length === 0 ||
      extensions.some((name) => name === "*" || file.toLowerCase().endsWith(`.${name}`))
    );
  };

  /** A double click or Enter on an entry: into a folder, or to the end with a file. */
  async #enter(): Promise<void> {
    const [folder] = this.#chosen("folder");
    if (folder) await this.#show(folder);
    else await this.#confirm();
  }

  /**
   * For a folder, a selected entry wins over the typed place. For opening, files win over a
   * selected folder, which is merely entered, and with nothing selected the dialog stays as it is.
   */
  async #confirm(): Promise<void> {
    const { purpose, texts } = this.#question;
    const [folder] = this.#chosen("folder");
    if (purpose === "folder") {
      if (folder) this.#answer([folder]);
      else if (await this.#showTyped()) this.#answer([this.#content!.folder]);
      return;
    }
    if (purpose === "open") {
      const files = this.#chosen("file");
      if (files.length > 0) this.#answer(files);
      else if (folder) await this.#show(folder);
      return;
    }
    // The name is joined to the folder in `#content`, so that has to be the one asked for. False
    // means another was asked for or typed meanwhile, and nothing is answered.
    if (!(await this.#showTyped())) return;
    const typed = await this.#typedName();
    if (typed === "") return;
    const name = withFileEnding(typed, this.#question.filters);
    // Looks through all files of the folder, also those the filters keep out of the list, and for
    // the name with its ending.
    const isThere = this.#content?.files.includes(name) === true;
    // Button 0 replaces. Enter's default and dismissing the box both give 1, which leaves the
    // dialog open.
    const replaces = { buttons: [texts.replace, texts.cancel], defaultButton: 1, dismissAnswer: 1 };
    const box = { kind: "warning", message: texts.exists, ...replaces } as const;
    if (!isThere || (await showMessageBox(this.#layer, box)) === 0)
      this.#answer([this.#path(name)]);
  }

  /** A typed path leads to its folder first, whose files are not to be replaced unasked. */
  async #typedName(): Promise<string> {
    const typed = this.#name.value.trim();
    // With "/" as separator, "art/cover.png" gives 4: "art/" is shown and "cover.png" stays in the
    // field. Without a separator, -1 + 1 gives 0 and the text is the name already. "art/" alone
    // leaves an empty name, at which `#confirm` stops.
    const nameStart = typed.lastIndexOf(this.#content?.separator ?? "/") + 1;
    if (nameStart === 0) return typed;
    if (!(await this.#show(typed.slice(0, nameStart)))) return "";
    this.#name.value = typed.slice(nameStart);
    return this.#name.value;
  }

  async #makeFolder(): Promise<void> {
    const { texts } = this.#question;
    const name = element("input", { class: "field", "aria-label": texts.name });
    const make = element("button", { class: "button primary" }, texts.newFolder);
    const dialog = element(
      "dialog",
      { class: "box", "aria-label": texts.newFolder },
      element("form", { method: "dialog" }, name, element("footer", {}, make)),
    );
    const made = await showDialog<string>(this.#layer, dialog, name, (answer) => {
      dialog.addEventListener("submit", (event) => {
        // Keeps the form's "dialog" method from closing the dialog by itself; `answer` passes on
        // the name.
        event.preventDefault();
        answer(name.value.trim());
      });
      dialog.addEventListener("cancel", () => {
        answer("");
      });
    });
    if (made === "") return;
    // Not awaited here: `#show` gets the pending promise, so `#coming` is set at once and a
    // confirmation meanwhile waits for the new folder. If making it fails, no listing is
    // requested.
    const isMade = this.#line.request(MAKE_FOLDER, [this.#content?.folder, made]);
    await this.#show(this.#path(made), isMade);
  }

  #chosen(kind: "folder" | "file"): readonly string[] {
    return [...this.#list.selectedOptions]
      .filter((option) => option.value === kind)
      .map((option) => this.#path(option.text));
  }

  #path(name: string): string {
    const { folder = "", separator = "/" } = this.#content ?? {};
    // A root ends with the separator already: "/" and "art" give "/art", while "/home" gives
    // "/home/art".
    return folder.endsWith(separator) ? folder + name : folder + separator + name;
  }

  #button(label: string, act: () => Promise<unknown>, name?: string): HTMLButtonElement {
    const button = element(
      "button",
      { class: "button", type: "button", "aria-label": name },
      label,
    );
    button.addEventListener("click", () => {
      this.#run(act);
    });
    return button;
  }

  /** What fails, such as a folder that may not be read, is told in the dialog. */
  #run(act: () => Promise<unknown>): void {
    // An earlier failure disappears with the next action. `act` has to report its own by
    // rejecting, as an error thrown before it returns a promise would pass the `catch` by.
    this.#problem.textContent = "";
    act().catch((error: unknown) => {
      this.#problem.textContent = failureText(error);
    });
  }
}
