import { randomUUID } from "node:crypto";
import { setTimeout as sleep } from "node:timers/promises";
import type { Appearance } from "#shared/services/shellServices.ts";
import type { TextEditCommand } from "#shared/textEditCommands.ts";
import type { MessageBox, ShellWindow, WindowEvent, WindowOptions } from "../DesktopShell.ts";
import { DevTools, type DevToolsEvent } from "./DevTools.ts";
import type { BrowserProcess } from "./launchBrowser.ts";
import { Listeners } from "../Listeners.ts";
import { PageGate, type PageOrigins, type PausedRequest } from "./PageGate.ts";
import type { PageLine } from "../PageLine.ts";
import { runTextEdit } from "./runTextEdit.ts";
import { startBrowser } from "./startBrowser.ts";
import { SteeredPage } from "./SteeredPage.ts";
import { startProgram } from "../systems/runProgram.ts";
import { watchForHang } from "./watchForHang.ts";
import { WindowFrame } from "./WindowFrame.ts";
import { SECRET_TAKER, SHOW_BOX } from "../wire.ts";

export interface BrowserWindowOptions extends WindowOptions, PageOrigins {
  /** Browsers, the most wanted first. */
  readonly browsers: readonly string[];
  readonly profileFolder: string;
  readonly machineId: string;
  readonly isHeadless: boolean;
  /** Runs in every load of the page, before the page's own code. */
  readonly pageCode: string;
  readonly line: PageLine;
  readonly appearance: Appearance;
  /** Whether the page may load itself anew, as a development server wants it to. */
  readonly mayReload: boolean;
  onPageAsked(listener: () => void): () => void;
  openUrl(url: string): void;
}

/** A page that lives takes no longer to say so. */
const LIFE_SIGN_MS = 1000;
/** A browser that takes longer to end hangs. */
const BROWSER_END_MS = 5000;

/** The application's window: a browser of its own, which shows one page and nothing else. */
export class BrowserWindow implements ShellWindow {
  readonly id = randomUUID();
  hasCrashed = false;
  isFocused = false;
  /** Whether the page has heard what was sent. Until the first one does, that waits for it. */
  hasPage = false;
  /** Nothing holds it any more, but the browser needs a moment to end. */
  isClosing = false;
  /** Ends when the page's code is in place; fails when no browser shows it. */
  readonly isReady: Promise<void>;

  readonly #options: BrowserWindowOptions;
  readonly #opening = new AbortController();
  readonly #events = new Listeners<WindowEvent>();
  readonly #gate: PageGate;
  #browser: BrowserProcess | undefined;
  #page: SteeredPage | undefined;
  #isNavigating = false;
  #hold = (): boolean => false;

  constructor(options: BrowserWindowOptions) {
    this.#options = options;
    this.#gate = new PageGate(options, (method, params) => {
      this.#tell(method, params);
    });
    this.isReady = startBrowser(
      { ...options, address: `${options.origin}/`, signal: this.#opening.signal },
      this.#connect,
    );
    void this.#emitClosed();
  }

  #connect = async (browser: BrowserProcess, obeys: () => void): Promise<void> => {
    this.#browser = browser;
    // An earlier one may have ended on the way.
    this.#page = undefined;
    this.isClosing = this.#opening.signal.aborted;
    await new Promise<void>((resolve) => {
      const devTools = new DevTools(browser.toBrowser, browser.fromBrowser, (event) => {
        if (event.method === "Target.attachedToTarget") {
          obeys();
          const target = event.params as unknown as Attachment;
          this.#inBackground(this.#attach(devTools, target, resolve));
        } else this.#take(event);
      });
      const held = { autoAttach: true, waitForDebuggerOnStart: true, flatten: true };
      this.#inBackground(devTools.ask("Target.setAutoAttach", held));
    });
  };

  async #emitClosed(): Promise<void> {
    await this.isReady.catch(() => undefined);
    await this.#browser?.ended;
    this.#options.line.close();
    this.#events.emit("closed");
  }

  on = (event: WindowEvent, listener: () => void): (() => void) => this.#events.on(event, listener);

  holdClose = (hold: () => boolean): void => {
    this.#hold = hold;
  };

  get page(): SteeredPage {
    if (!this.#page) throw new Error("The browser hasn't opened its window yet");
    return this.#page;
  }

  reconnected(): void {
    this.#events.emit("reconnect");
  }

  isCutOff = async (): Promise<boolean> => {
    if (!this.hasPage || (await this.#options.line.isStanding())) return false;
    const lives = this.page.evaluate<boolean>("true").catch(() => false);
    return await Promise.race([lives, sleep(LIFE_SIGN_MS, false, { ref: false })]);
  };

  /** This doesn't need the line, which may be cut. */
  async showMessage(box: MessageBox): Promise<number> {
    const answer = this.page.evaluate<number>(`${SHOW_BOX}(${JSON.stringify(box)})`);
    return await answer.catch(() => box.dismissAnswer);
  }

  close = (): void => {
    if (this.#page && this.#hold()) return;
    this.isClosing = true;
    if (!this.#page) this.#opening.abort();
    else this.#tellBrowser("Target.closeTarget", { targetId: this.#page.targetId });
  };

  send = (name: string, value?: unknown): void => {
    this.#options.line.notify(name, value);
  };

  focus = (): void => {
    this.#steer(WindowFrame.restore);
  };

  runTextEdit = (command: TextEditCommand): void => {
    this.#steer((page) => runTextEdit(page, command));
  };

  run(item: "fullScreen" | "reload" | "developerTools"): void {
    if (item === "fullScreen") this.#steer(WindowFrame.toggleFullScreen);
    else if (item === "reload") this.#tell("Page.reload");
    else this.#steer((page) => page.toggleDeveloperTools());
  }

  /** Called after the user has changed the window's size. */
  keepMinimumSize(): void {
    const { minWidth, minHeight } = this.#options;
    this.#steer((page) => WindowFrame.keepAtLeast(page, minWidth, minHeight));
  }

  showAs(appearance: Appearance): void {
    this.#steer((page) => page.showAs(appearance));
  }

  #tell(method: string, params?: object): void {
    this.#steer((page) => page.ask(method, params));
  }

  #tellBrowser(method: string, params?: object): void {
    this.#steer((page) => page.askBrowser(method, params));
  }

  /** Nobody waits for this work: the page may go at any moment. */
  #steer(work: (page: SteeredPage) => Promise<unknown>): void {
    if (this.#page) this.#inBackground(work(this.#page));
  }

  #inBackground(work: Promise<unknown>): void {
    work.catch((error: unknown) => {
      // Until there is a page, `isReady` tells what went wrong.
      if (!this.isClosing && this.#page)
        console.warn("The window didn't do what it was told", error);
    });
  }

  #take({ method, params, sessionId }: DevToolsEvent): void {
    const page = this.#page;
    if (!page) return;
    if (method === "Target.detachedFromTarget" && params["sessionId"] === page.sessionId) {
      this.#endBrowser();
      return;
    }
    if (sessionId !== page.sessionId) return;
    switch (method) {
      case "Runtime.bindingCalled":
        this.#giveSecret(params["executionContextId"] as number);
        break;
      case "Page.frameNavigated":
        // The main frame has the target's id.
        if ((params["frame"] as Frame).id === page.targetId) this.#leavePage();
        break;
      case "Page.frameStartedNavigating":
      case "Page.frameRequestedNavigation":
        this.#isNavigating = true;
        break;
      case "Page.frameStoppedLoading":
      case "Page.frameClearedScheduledNavigation":
        this.#isNavigating = false;
        break;
      case "Fetch.requestPaused":
        this.#gate.answer(params as unknown as PausedRequest);
        break;
      case "Page.javascriptDialogOpening":
        this.#answerLeaving();
        break;
      case "Page.windowOpen":
        this.#options.openUrl(String(params["url"]));
        break;
      case "Inspector.targetCrashed":
        this.hasCrashed = true;
        this.#options.line.leavePage();
        this.#events.emit("crash");
        break;
    }
  }

  #leavePage(): void {
    if (!this.hasPage) return;
    this.hasPage = false;
    this.#options.line.leavePage();
    this.#events.emit("load");
  }

  async #attach(devTools: DevTools, target: Attachment, attached: () => void): Promise<void> {
    const { sessionId, targetInfo } = target;
    const { type, url, targetId } = targetInfo;
    if (type !== "page" || url.startsWith("devtools://")) {
      await devTools.ask("Runtime.runIfWaitingForDebugger", {}, sessionId);
      return;
    }
    if (this.#page) {
      await this.#sendElsewhere(this.#page, targetInfo);
      return;
    }
    const page = new SteeredPage(devTools, sessionId, targetId);
    this.#page = page;
    await page.start(this.#options).catch((error: unknown) => {
      // Perhaps it is of another age. The next browser may do better.
      this.#browser?.kill();
      throw error;
    });
    if (!this.#options.isHeadless) this.#steer(WindowFrame.fitScreen);
    const { formerOrigin } = this.#gate;
    if (formerOrigin) await page.ask("Page.navigate", { url: formerOrigin });
    attached();
    // A developer may halt the page for as long as it takes.
    if (!this.#options.mayReload) this.#endWhenHung(page);
  }

  /**
   * On macOS, a link that the user clicks in another program may open here: to the system, this is the
   * user's own browser. That one gets it, by its own profile.
   */
  async #sendElsewhere(page: SteeredPage, { targetId, url }: Target): Promise<void> {
    await page.askBrowser("Target.closeTarget", { targetId });
    const isLink = /^(https?|file):/.test(url);
    if (this.#browser) await startProgram(this.#browser.program, isLink ? [url] : []);
  }

  /**
   * A browser that is steered from outside waits forever for a page that hangs, also when the user
   * closes the window. So such a page is made to crash, which lets the window close.
   */
  #endWhenHung(page: SteeredPage): void {
    const stop = watchForHang(
      () => page.ask("Runtime.evaluate", { expression: "0" }),
      () => {
        if (!this.hasCrashed) this.#tell("Page.crash");
      },
    );
    void this.#browser?.ended.then(stop);
  }

  /** The browser would stay for the sake of a notification that still shows. */
  #endBrowser(): void {
    this.isClosing = true;
    this.#tellBrowser("Browser.close");
    setTimeout(() => this.#browser?.kill(), BROWSER_END_MS).unref();
  }

  /**
   * The page's code asked for its secret. The gesture lets the browser ask before the window
   * closes, which it does only for pages that somebody used.
   */
  #giveSecret(contextId: number): void {
    this.hasCrashed = false;
    const secret = JSON.stringify(this.#options.line.renew());
    this.#tell("Runtime.evaluate", {
      expression: `${SECRET_TAKER}(${secret})`,
      contextId,
      userGesture: true,
    });
  }

  /** The browser asks whether the page may go: because the window closes, or to load another. */
  #answerLeaving(): void {
    if (!this.#isNavigating) this.isClosing = !this.#hold();
    const accept = this.#isNavigating ? this.#options.mayReload : this.isClosing;
    this.#tell("Page.handleJavaScriptDialog", { accept });
  }
}

interface Frame {
  readonly id: string;
}

interface Target {
  readonly type: string;
  readonly targetId: string;
  readonly url: string;
}

interface Attachment {
  readonly sessionId: string;
  readonly targetInfo: Target;
}
