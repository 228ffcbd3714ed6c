import { readFile } from "node:fs/promises";
import type { Appearance } from "#shared/services/shellServices.ts";
import { BrowserWindow } from "./browser/BrowserWindow.ts";
import type {
  BuildFacts,
  DesktopShell,
  FileLookup,
  FilesDialog,
  FolderDialog,
  Menu,
  MessageBox,
  MessageListener,
  SaveDialog,
  ShellEvent,
  StandardItem,
  WindowOptions,
} from "./DesktopShell.ts";
import { Listeners } from "./Listeners.ts";
import { PageLine } from "./PageLine.ts";
import type { PageServer } from "./PageServer.ts";
import { Questions } from "./Questions.ts";
import { listFolder, makeFolder } from "./folders.ts";
import { PathDialogs } from "./PathDialogs.ts";
import {
  ANSWERED,
  ASK,
  FOCUS_CHANGED,
  LIST_FOLDER,
  MAKE_FOLDER,
  MENU_CHOSEN,
  RESIZED,
  SHOW_MENUS,
  SHOW_PROGRESS,
} from "./shellMessages.ts";
import { ShownMenus } from "./ShownMenus.ts";
import type { PageSettings } from "./wire.ts";
import { spawnNode } from "./systems/runProgram.ts";
import type { System } from "./systems/System.ts";

export interface DesktopOptions {
  readonly build: BuildFacts;
  readonly userFolder: string;
  readonly preferredLanguages: readonly string[];
  readonly system: System;
  readonly server: PageServer;
  /** Where the page has what it stored, when that isn't the server's address. */
  readonly formerOrigin: string | undefined;
  /** Browsers that can show the window, the most wanted first. */
  readonly browsers: readonly string[];
  readonly profileFolder: string;
  readonly machineId: string;
  readonly isHeadless: boolean;
  readonly pageCode: string;
  /** Texts of the shell's own dialogs, in the interface's language. */
  translate(text: string, ...values: readonly string[]): string;
  /** Frees what this run holds of the system: its address, and its place as the only run. */
  release(): void;
}

/** The desktop shell of the application itself: a browser's window, and the system's own services. */
export class BrowserDesktop implements DesktopShell {
  readonly build: BuildFacts;
  readonly userFolder: string;
  readonly preferredLanguages: readonly string[];

  readonly #options: DesktopOptions;
  readonly #requests = new Map<string, MessageListener>();
  readonly #notices = new Map<string, MessageListener>();
  readonly #events = new Listeners<ShellEvent>();
  readonly #questions = new Questions((question) => this.#window?.send(ASK, question));
  readonly #pathDialogs: PathDialogs;
  #window: BrowserWindow | undefined;
  #menus = new ShownMenus([], () => undefined);
  #appearance: Appearance = "auto";
  #startsAgain = false;

  constructor(options: DesktopOptions) {
    this.#options = options;
    this.build = options.build;
    this.userFolder = options.userFolder;
    this.preferredLanguages = options.preferredLanguages;
    this.#pathDialogs = new PathDialogs(this.#questions, options);
    this.#requests.set(LIST_FOLDER, ([folder, from]) => listFolder(folder, from));
    this.#requests.set(MAKE_FOLDER, ([folder, name]) => makeFolder(folder, name));
  }

  get windows(): readonly BrowserWindow[] {
    return this.#window ? [this.#window] : [];
  }

  openWindow = (options: WindowOptions): BrowserWindow => {
    if (this.#window) throw new Error("The application shows one window at a time");
    const { server, system, pageCode } = this.#options;
    const line = new PageLine({
      opened: () => {
        if (window.hasPage) {
          window.reconnected();
          return;
        }
        window.hasPage = true;
        line.notify(SHOW_MENUS, this.#menus.menus);
      },
      answer: async (name, values) => {
        const listener = this.#requests.get(name);
        if (!listener) throw new Error(`The host has no service "${name}"`);
        try {
          return await listener(values, window);
        } catch (failure) {
          throw system.explained(failure);
        }
      },
      take: (name, values) => {
        this.#take(name, values, window).catch((error: unknown) => {
          console.error(`"${name}" failed`, error);
        });
      },
    });
    const settings: PageSettings = {
      origin: server.origin,
      platform: process.platform,
      title: options.title,
    };
    const window = new BrowserWindow({
      ...this.#options,
      ...options,
      origin: server.origin,
      pageCode: `{ const pageSettings = ${JSON.stringify(settings)}; ${pageCode} }`,
      line,
      appearance: this.#appearance,
      mayReload: !this.build.isInstalled,
      onPageAsked: server.onPageAsked,
      openUrl: (url) => {
        if (!url.startsWith("https://")) return;
        system.openAddress(url).catch((error: unknown) => {
          console.warn(`${url} can't be opened`, error);
        });
      },
    });
    window.isReady.catch((error: Error) => {
      if (window.isClosing) return;
      console.error(error.message);
      process.exitCode = 1;
    });
    this.#window = window;
    server.connect(line);
    server.holdPagesUntil(window.isReady);
    for (const event of ["load", "crash", "closed"] as const) {
      window.on(event, () => {
        this.#questions.forget();
      });
    }
    window.on("closed", () => {
      this.#window = undefined;
      this.#end();
    });
    return window;
  };

  setMenuBar = (menus: readonly Menu[]): void => {
    this.#menus = new ShownMenus(menus, this.#runStandard);
    this.#window?.send(SHOW_MENUS, this.#menus.menus);
  };

  setAppearance = (appearance: Appearance): void => {
    this.#appearance = appearance;
    this.#window?.showAs(appearance);
  };

  onRequest = (name: string, answer: MessageListener): void => {
    this.#requests.set(name, answer);
  };

  onNotice = (name: string, listener: MessageListener): void => {
    this.#notices.set(name, listener);
  };

  serveFiles = (prefix: string, fileOf: FileLookup): void => {
    this.#options.server.serveFiles(prefix, fileOf);
  };

  showMessage = async (box: MessageBox): Promise<number> => {
    if (!this.#window) return box.dismissAnswer;
    if (await this.#window.isCutOff()) return await this.#window.showMessage(box);
    return await this.#questions.ask({ kind: "message", box }, box.dismissAnswer);
  };

  chooseFiles = async (dialog: FilesDialog): Promise<readonly string[]> =>
    this.#window ? await this.#pathDialogs.chooseFiles(this.#window, dialog) : [];

  chooseFolder = async (dialog: FolderDialog): Promise<string | undefined> =>
    this.#window && (await this.#pathDialogs.chooseFolder(this.#window, dialog));

  chooseSavePath = async (dialog: SaveDialog): Promise<string | undefined> =>
    this.#window && (await this.#pathDialogs.chooseSavePath(this.#window, dialog));

  makeThumbnail = async (file: string, maxDimension: number): Promise<Uint8Array | undefined> => {
    const picture = await readFile(file).catch(() => undefined);
    if (!this.#window || !picture) return undefined;
    const question = { kind: "thumbnail", picture, maxDimension } as const;
    return (await this.#questions.ask<Uint8Array | null>(question, null)) ?? undefined;
  };

  notify = async (title: string, body: string): Promise<void> => {
    if (!this.#options.isHeadless && (await this.#options.system.notify(title, body))) return;
    const texts = `${JSON.stringify(title)}, { body: ${JSON.stringify(body)} }`;
    await this.#window?.page.evaluate(`void new Notification(${texts})`);
  };

  copyText = async (text: string): Promise<void> => {
    await this.#window?.page.evaluate(`navigator.clipboard.writeText(${JSON.stringify(text)})`);
  };

  openFolder = async (path: string): Promise<void> => {
    await this.#options.system.openFolder(path);
  };

  showFile = async (path: string): Promise<void> => {
    await this.#options.system.showFile(path);
  };

  openUrl = async (url: string): Promise<void> => {
    await this.#options.system.openAddress(url);
  };

  setProgress = (fraction: number | undefined): void => {
    this.#window?.send(SHOW_PROGRESS, fraction);
  };

  quit = (): void => {
    if (this.#window) this.#window.close();
    else this.#end();
  };

  stay = (): void => {
    this.#startsAgain = false;
  };

  relaunch = (): void => {
    this.#startsAgain = true;
  };

  tellSecondStart(): void {
    this.#events.emit("secondStart");
    // The application ends with its window, and must begin anew for this start.
    if (this.#window?.isClosing) this.relaunch();
  }

  on = (event: ShellEvent, listener: () => void): (() => void) => this.#events.on(event, listener);

  async #take(name: string, values: readonly unknown[], window: BrowserWindow): Promise<void> {
    if (name === MENU_CHOSEN) this.#menus.choose(values[0]);
    else if (name === ANSWERED) this.#questions.take(values[0], values[1]);
    else if (name === FOCUS_CHANGED) window.isFocused = values[0] === true;
    else if (name === RESIZED) window.keepMinimumSize();
    else await this.#notices.get(name)?.(values, window);
  }

  #runStandard = (item: StandardItem): void => {
    if (item === "quit") this.quit();
    else if (item === "about") void this.#showAbout();
    else this.#window?.run(item);
  };

  async #showAbout(): Promise<void> {
    const { version } = this.build;
    const buttons = [this.#options.translate("OK")];
    await this.showMessage({
      kind: "info",
      message: "Zentarro",
      detail: this.#options.translate("Version %@", version),
      buttons,
      defaultButton: 0,
      dismissAnswer: 0,
    });
  }

  #end(): void {
    this.#events.emit("quit");
    this.#options.release();
    if (!this.#startsAgain) return;
    const programArguments = [...process.execArgv, ...process.argv.slice(1)];
    spawnNode(programArguments, { detached: true, stdio: "ignore" }).then(
      (next) => next.unref(),
      (error: unknown) => {
        console.error("Zentarro can't start again", error);
      },
    );
  }
}
