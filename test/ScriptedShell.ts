/*
 * Plays the desktop for tests, with windows that exist only in memory. A call on a window's `host`
 * is packed and unpacked like a real message, then goes to the handler registered under its name,
 * and a request's answer returns the same way; `send` carries values to the page's subscribers.
 * Shell and windows share one list of deeds, so the order across them can be checked. Handlers
 * must be registered before the page calls them, and answers queued before a dialog is asked for.
 */
import { randomUUID } from "node:crypto";
import path from "node:path";
import { Listeners } from "#host/shell/Listeners.ts";
import type {
  BuildFacts,
  DesktopShell,
  FileLookup,
  Menu,
  MenuItem,
  MessageListener,
  ShellEvent,
  ShellWindow,
  WindowEvent,
  WindowOptions,
} from "#host/shell/DesktopShell.ts";
import { createBridge } from "#shared/createBridge.ts";
import type { Host } from "#shared/Host.ts";
import { packMessage, unpackMessage } from "#shared/messageBytes.ts";

/** What the shell was asked to show or do, in order: the operation's name, then its arguments. */
export type ShellDeed = readonly [operation: string, ...details: unknown[]];

/**
 * A desktop without a screen. Message boxes and dialogs take their answers from the list `answers`,
 * in order; `deeds` tells what was asked for. The `host` of a window is the page's real one.
 */
export class ScriptedShell implements DesktopShell {
  /**
   * Taken from the front, whichever dialog asks. An entry of undefined counts as an answer too,
   * since only the list's length is checked.
   */
  readonly answers: unknown[] = [];
  readonly deeds: ShellDeed[] = [];
  readonly build: BuildFacts;
  readonly userFolder: string;
  preferredLanguages: readonly string[] = ["en-US"];
  /**
   * Replaced by a new array at each change, never altered in place, so a loop over the old one
   * isn't disturbed when windows close.
   */
  windows: readonly ScriptedWindow[] = [];
  menus: readonly Menu[] = [];

  /**
   * One handler for each name: registering a name again replaces the earlier one.
   */
  readonly #requests = new Map<string, MessageListener>();
  readonly #notices = new Map<string, MessageListener>();
  readonly #files = new Map<string, FileLookup>();
  readonly #events = new Listeners<ShellEvent>();

  constructor(userFolder: string, build: Partial<BuildFacts> = {}) {
    this.userFolder = userFolder;
    this.build = {
      version: "1.2.3",
      isInstalled: true,
      isMicrosoftStore: false,
      resources: path.resolve(import.meta.dirname, "../resources"),
      ...build,
    };
  }

  /**
   * The callback runs when the window really closes: it takes the window off the list and emits
   * "quit" once none is left. Opening is recorded as a deed only where options are given.
   */
  openWindow = (options?: WindowOptions): ScriptedWindow => {
    const window = new ScriptedWindow(this, () => {
      this.windows = this.windows.filter((other) => other !== window);
      if (this.windows.length === 0) this.#events.emit("quit");
    });
    this.windows = [...this.windows, window];
    if (options) this.deeds.push(["openWindow", options]);
    return window;
  };

  setMenuBar = (menus: readonly Menu[]): void => {
    this.menus = menus;
  };

  /** Chooses an item of the menu bar by its labels, access keys left out. */
  chooseMenu(menuLabel: string, itemLabel: string): void {
    const menu = this.menus.find((entry) => shownLabel(entry.label) === menuLabel);
    const item = menu?.items.find((entry) => labelOf(entry) === itemLabel);
    if (item?.kind !== "command") throw new Error(`No command "${menuLabel} > ${itemLabel}"`);
    // An item without `isEnabled` can be chosen; only an explicit false stops it.
    if (item.isEnabled === false) throw new Error(`"${itemLabel}" is disabled`);
    item.choose();
  }

  onRequest = (name: string, answer: MessageListener): void => {
    this.#requests.set(name, answer);
  };
  onNotice = (name: string, listener: MessageListener): void => {
    this.#notices.set(name, listener);
  };
  serveFiles = (prefix: string, fileOf: FileLookup): void => {
    this.#files.set(prefix, fileOf);
  };

  /** The file that the page would get for an address of its own origin. */
  async fileAt(url: string): Promise<string | undefined> {
    // Split before decoding, so that an encoded slash stays within its part: "/a/b%2Fc" gives the
    // prefix "a" and the parts ["b/c"]. A prefix that nobody serves gives undefined.
    const [prefix = "", ...parts] = url.slice(1).split("/").map(decodeURIComponent);
    return await this.#files.get(prefix)?.(parts);
  }

  async answer(name: string, values: readonly unknown[], window: ShellWindow): Promise<unknown> {
    const listener = this.#requests.get(name);
    if (!listener) throw new Error(`Nothing answers "${name}"`);
    return await listener(values, window);
  }
  /**
   * Unlike a request, a notice that nobody listens to is dropped without an error, and the
   * listener's result isn't waited for.
   */
  take(name: string, values: readonly unknown[], window: ShellWindow): void {
    void this.#notices.get(name)?.(values, window);
  }

  showMessage = this.#asked<number>("showMessage");
  chooseFiles = this.#asked<readonly string[]>("chooseFiles");
  chooseFolder = this.#asked<string | undefined>("chooseFolder");
  chooseSavePath = this.#asked<string | undefined>("chooseSavePath");
  makeThumbnail = this.#asked<Uint8Array | undefined>("makeThumbnail");

  setAppearance = this.#done("setAppearance");
  setProgress = this.#done("setProgress");
  relaunch = this.#done("relaunch");
  notify = this.#doneLater("notify");
  copyText = this.#doneLater("copyText");
  openFolder = this.#doneLater("openFolder");
  showFile = this.#doneLater("showFile");
  openUrl = this.#doneLater("openUrl");

  quit = (): void => {
    this.deeds.push(["quit"]);
    // A window that holds its close stays in the list, and then no "quit" is emitted.
    for (const window of this.windows) window.close();
    if (this.windows.length === 0) this.#events.emit("quit");
  };
  stay = (): void => {
    this.deeds.push(["stay"]);
  };
  on = (event: ShellEvent, listener: () => void): (() => void) => this.#events.on(event, listener);
  emit = (event: ShellEvent): void => {
    this.#events.emit(event);
  };

  /**
   * Makes a dialog that records its question before it looks for an answer, so the deed is there
   * even when the call fails for want of one. The answer's type is taken on trust from the test.
   */
  #asked<Answer>(operation: string): (question: unknown) => Promise<Answer> {
    return async (question) => {
      this.deeds.push([operation, question]);
      if (this.answers.length === 0) {
        throw new Error(`No answer is left for ${operation} ${JSON.stringify(question)}`);
      }
      return this.answers.shift() as Answer;
    };
  }
  #done(operation: string): (...details: unknown[]) => void {
    return (...details) => {
      this.deeds.push([operation, ...details]);
    };
  }
  /**
   * The deed is recorded during the call itself; only the completion comes as a promise. A test
   * can therefore look at `deeds` without awaiting.
   */
  #doneLater(operation: string): (...details: unknown[]) => Promise<void> {
    return async (...details) => {
      this.deeds.push([operation, ...details]);
    };
  }
}

export class ScriptedWindow implements ShellWindow {
  readonly id = randomUUID();
  isFocused = true;
  hasCrashed = false;
  /** What the page of this window calls. */
  host: Host;

  readonly #shell: ScriptedShell;
  readonly #closed: () => void;
  readonly #events = new Listeners<WindowEvent>();
  #subscriptions = new Map<string, Set<(value: unknown) => void>>();
  /**
   * Until `holdClose` sets another function, nothing keeps the window open.
   */
  #hold = (): boolean => false;

  constructor(shell: ScriptedShell, closed: () => void) {
    this.#shell = shell;
    this.#closed = closed;
    this.host = this.#startPage();
  }

  send = (name: string, value?: unknown): void => {
    // Each listener gets its own unpacked value. Without subscribers nothing is packed at all.
    for (const listener of this.#subscriptions.get(name) ?? []) listener(crossed(value));
  };
  runTextEdit = (command: string): void => {
    this.#shell.deeds.push(["runTextEdit", command]);
  };
  focus = (): void => {
    this.#shell.deeds.push(["focus"]);
    this.isFocused = true;
  };
  close = (): void => {
    // Returning true keeps the window: no event goes out and the shell still lists it. Otherwise
    // "closed" is emitted before the shell takes the window off its list.
    if (this.#hold()) return;
    this.#events.emit("closed");
    this.#closed();
  };
  holdClose = (hold: () => boolean): void => {
    this.#hold = hold;
  };
  isCutOff = async (): Promise<boolean> => false;
  on = (event: WindowEvent, listener: () => void): (() => void) => this.#events.on(event, listener);

  /** Loads the page anew: its `host` is another one. */
  reload(): void {
    // Emitted while the old `host` and its subscriptions are still in place; the new page starts
    // with none.
    this.#events.emit("load");
    this.host = this.#startPage();
  }
  reconnect(): void {
    this.#events.emit("reconnect");
  }
  crash(): void {
    // Set before the event, so that listeners already see it. It stays true until a reload starts
    // a new page.
    this.hasCrashed = true;
    this.#events.emit("crash");
  }

  #startPage(): Host {
    this.hasCrashed = false;
    // The bridge below keeps hold of this map rather than the field. After a reload, an old `host`
    // still adds to its own map, which `send` no longer reads.
    const subscriptions = new Map<string, Set<(value: unknown) => void>>();
    this.#subscriptions = subscriptions;
    const sent = (values: readonly unknown[]): readonly unknown[] =>
      crossed(values) as readonly unknown[];
    return createBridge(
      {
        // Values are packed on the way in and the answer on the way out, so neither side holds the
        // other's objects. As the function is async, a missing handler or a failed packing rejects
        // the promise instead of throwing at the caller.
        request: async (name, values) =>
          crossed(await this.#shell.answer(name, sent(values), this)),
        notify: (name, values) => {
          this.#shell.take(name, sent(values), this);
        },
        subscribe: (name, listener) => {
          const listeners = subscriptions.get(name) ?? new Set();
          // `add` returns the set itself, so this stores a new set or puts the same one back. A
          // function added twice under one name is kept once.
          subscriptions.set(name, listeners.add(listener));
          return () => listeners.delete(listener);
        },
      },
      "linux",
    );
  }
}

/** The value as it arrives on the other side. */
function crossed(value: unknown): unknown {
  const { text, parts } = packMessage(value);
  // The binary parts are joined in their order into one new buffer, from which the unpacking reads
  // them together with the text.
  return unpackMessage(text, Buffer.concat(parts.map((part) => Buffer.from(part))));
}

function labelOf(item: MenuItem): string | undefined {
  // A separator has no label, and undefined never equals the label that `chooseMenu` looks for.
  return item.kind === "separator" ? undefined : shownLabel(item.label);
}

function shownLabel(label: string): string {
  // Drops the mark and keeps the character after it: "&File" becomes "File", and "Save && Close"
  // becomes "Save & Close".
  return label.replace(/&(.)/g, "$1");
}
