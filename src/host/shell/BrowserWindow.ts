import { randomUUID } from "node:crypto";
import { setTimeout as sleep } from "node:timers/promises";
import type { Appearance } from "#shared/services/shellServices.ts";
import type { TextEditCommand } from "#shared/textEditCommands.ts";
import type { MessageBox, ShellWindow, WindowEvent, WindowOptions } from "./DesktopShell.ts";
import { DevTools, type DevToolsEvent } from "./DevTools.ts";
import type { BrowserProcess } from "./launchBrowser.ts";
import { Listeners } from "./Listeners.ts";
import { PageGate, type PageOrigins, type PausedRequest } from "./PageGate.ts";
import type { PageLine } from "./PageLine.ts";
import { runTextEdit } from "./runTextEdit.ts";
import { startBrowser } from "./startBrowser.ts";
import { startProgram } from "./systems/runProgram.ts";
import { watchForHang } from "./watchForHang.ts";
import { WindowFrame } from "./WindowFrame.ts";
import { SECRET_BINDING, SECRET_TAKER, SHOW_BOX } from "./wire.ts";

export interface BrowserWindowOptions extends WindowOptions, PageOrigins {
  /** Browsers, the most wanted first. */
  readonly browsers: readonly string[];
  readonly profileFolder: string;
  readonly isHeadless: boolean;
  /** Runs in every load of the page, before the page's own code. */
  readonly pageCode: string;
  readonly line: PageLine;
  readonly appearance: Appearance;
  /** Whether the page may load itself anew, as a development server wants it to. */
  readonly mayReload: boolean;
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
  #devTools: DevTools | undefined;
  #frame: WindowFrame | undefined;
  #session = "";
  #target = "";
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

  #connect = async (browser: BrowserProcess): Promise<void> => {
    this.#browser = browser;
    // An earlier one may have ended on the way.
    this.#session = "";
    this.isClosing = this.#opening.signal.aborted;
    await new Promise<void>((resolve) => {
      this.#devTools = new DevTools(browser.toBrowser, browser.fromBrowser, (event) => {
        this.#take(event, resolve);
      });
      this.#tell("Target.setAutoAttach", {
        autoAttach: true,
        waitForDebuggerOnStart: true,
        flatten: true,
      });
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

  reconnected(): void {
    this.#events.emit("reconnect");
  }

  isCutOff = async (): Promise<boolean> => {
    if (!this.hasPage || (await this.#options.line.isStanding())) return false;
    const lives = this.evaluate<boolean>("true").catch(() => false);
    return await Promise.race([lives, sleep(LIFE_SIGN_MS, false, { ref: false })]);
  };

  /** Past the line, which may be cut. */
  async showMessage(box: MessageBox): Promise<number> {
    const answer = this.evaluate<number>(`${SHOW_BOX}(${JSON.stringify(box)})`);
    return await answer.catch(() => box.dismissAnswer);
  }

  close = (): void => {
    const isOpen = this.#session !== "";
    if (isOpen && this.#hold()) return;
    this.isClosing = true;
    if (!isOpen) this.#opening.abort();
    else this.#tell("Target.closeTarget", { targetId: this.#target });
  };

  send = (name: string, value?: unknown): void => {
    this.#options.line.notify(name, value);
  };

  focus = (): void => {
    this.#inBackground(this.#frame?.restore());
  };

  runTextEdit = (command: TextEditCommand): void => {
    this.#inBackground(runTextEdit(this, command));
  };

  run(item: "fullScreen" | "reload" | "developerTools"): void {
    if (item === "fullScreen") this.#inBackground(this.#frame?.toggleFullScreen());
    else if (item === "reload") this.#tell("Page.reload");
    else this.#inBackground(this.#toggleDeveloperTools());
  }

  async #toggleDeveloperTools(): Promise<void> {
    const { targetInfos } = await this.#askBrowser<Targets>("Target.getTargets", { filter: [{}] });
    const opened = targetInfos.find(({ url }) => url.startsWith("devtools://"));
    const [method, targetId] = opened
      ? ["Target.closeTarget", opened.targetId]
      : ["Target.openDevTools", this.#target];
    await this.#askBrowser(method, { targetId });
  }

  /** After the user has changed the window's size. */
  keepMinimumSize(): void {
    const { minWidth, minHeight } = this.#options;
    this.#inBackground(this.#frame?.keepAtLeast(minWidth, minHeight));
  }

  /** Asks something of the page. */
  async ask<Result>(method: string, params: object = {}): Promise<Result> {
    return await this.#askBrowser<Result>(method, params, this.#session);
  }

  /** Asks the browser itself, or the page of the session. */
  #askBrowser: DevTools["ask"] = async (...question) => {
    if (!this.#devTools) throw new Error("The browser hasn't started yet");
    return await this.#devTools.ask(...question);
  };

  /** The value of a JavaScript expression in the page. */
  async evaluate<Result>(expression: string): Promise<Result> {
    const { result, exceptionDetails } = await this.ask<Evaluation<Result>>("Runtime.evaluate", {
      expression,
      returnByValue: true,
      awaitPromise: true,
      userGesture: true,
    });
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? "Failed");
    return result.value;
  }

  showAs(appearance: Appearance): void {
    this.#tell("Emulation.setEmulatedMedia", {
      features: [{ name: "prefers-color-scheme", value: appearance === "auto" ? "" : appearance }],
    });
  }

  /** For what nobody waits for: the page may go at any moment. */
  #tell(method: string, params: object = {}): void {
    const session = /^(Browser|Target)/.test(method) ? undefined : this.#session;
    this.#inBackground(this.#askBrowser(method, params, session));
  }

  #inBackground(work: Promise<unknown> | undefined): void {
    work?.catch((error: unknown) => {
      // Before there is a page, `isReady` tells what went wrong.
      if (!this.isClosing && this.#session)
        console.warn("The window didn't do what it was told", error);
    });
  }

  #take({ method, params, sessionId }: DevToolsEvent, attached: () => void): void {
    if (method === "Target.attachedToTarget") {
      this.#inBackground(this.#attach(params as unknown as Attachment, attached));
      return;
    }
    if (method === "Target.detachedFromTarget" && params["sessionId"] === this.#session) {
      this.#endBrowser();
      return;
    }
    if (sessionId !== this.#session) return;
    switch (method) {
      case "Runtime.bindingCalled":
        this.#giveSecret(params["executionContextId"] as number);
        break;
      case "Page.frameNavigated":
        // The main frame has the target's id.
        if ((params["frame"] as Frame).id === this.#target) this.#leavePage();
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

  async #attach({ sessionId, targetInfo }: Attachment, attached: () => void): Promise<void> {
    const resume = "Runtime.runIfWaitingForDebugger";
    const { type, url } = targetInfo;
    if (type !== "page" || url.startsWith("devtools://")) {
      await this.#askBrowser(resume, {}, sessionId);
      return;
    }
    if (this.#session !== "") {
      await this.#sendElsewhere(targetInfo);
      return;
    }
    this.#session = sessionId;
    this.#target = targetInfo.targetId;
    this.#frame = new WindowFrame(this.#askBrowser, this.#target);
    const { backgroundColor, pageCode, appearance } = this.#options;
    const [r, g, b] = [1, 3, 5].map((at) => Number.parseInt(backgroundColor.slice(at, at + 2), 16));
    this.showAs(appearance);
    await Promise.all([
      this.ask("Page.enable"),
      this.ask("Runtime.enable"),
      this.ask("Inspector.enable"),
      this.ask("Fetch.enable", { patterns: [{ resourceType: "Document" }] }),
      this.ask("Runtime.addBinding", { name: SECRET_BINDING }),
      this.ask("Page.addScriptToEvaluateOnNewDocument", { source: pageCode }),
      this.ask("Emulation.setDefaultBackgroundColorOverride", { color: { r, g, b, a: 1 } }),
      this.#askBrowser("Browser.grantPermissions", {
        origin: this.#options.origin,
        permissions: [
          "localFonts",
          "notifications",
          "clipboardReadWrite",
          "clipboardSanitizedWrite",
        ],
      }),
      this.ask(resume),
    ]);
    const { formerOrigin } = this.#gate;
    if (formerOrigin) await this.ask("Page.navigate", { url: formerOrigin });
    attached();
    // A developer may halt the page for as long as it takes.
    if (!this.#options.mayReload) this.#endWhenHung();
  }

  /**
   * On macOS, a link that the user clicks in another program may open here: to the system, this is the
   * user's own browser. That one gets it, by its own profile.
   */
  async #sendElsewhere({ targetId, url }: Target): Promise<void> {
    await this.#askBrowser("Target.closeTarget", { targetId });
    const isLink = /^(https?|file):/.test(url);
    if (this.#browser) await startProgram(this.#browser.program, isLink ? [url] : []);
  }

  /**
   * A browser that is steered from outside waits forever for a page that hangs, also when the user
   * closes the window. So such a page is made to crash, which lets the window close.
   */
  #endWhenHung(): void {
    const stop = watchForHang(
      () => this.ask("Runtime.evaluate", { expression: "0" }),
      () => {
        if (!this.hasCrashed) this.#tell("Page.crash");
      },
    );
    void this.#browser?.ended.then(stop);
  }

  /** The browser would stay for the sake of a notification that still shows. */
  #endBrowser(): void {
    this.isClosing = true;
    this.#tell("Browser.close");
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

interface Targets {
  readonly targetInfos: readonly Target[];
}

interface Evaluation<Result> {
  readonly result: { readonly value: Result };
  readonly exceptionDetails?: { readonly exception?: { readonly description?: string } };
}

interface Attachment {
  readonly sessionId: string;
  readonly targetInfo: Target;
}
