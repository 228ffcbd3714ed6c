import { randomUUID } from "node:crypto";
import type { Appearance } from "#shared/services/shellServices.ts";
import type { TextEditCommand } from "#shared/textEditCommands.ts";
import type { ShellWindow, WindowEvent, WindowOptions } from "./DesktopShell.ts";
import { DevTools, type DevToolsEvent } from "./DevTools.ts";
import { type BrowserProcess, launchBrowser } from "./launchBrowser.ts";
import { Listeners } from "./Listeners.ts";
import { PageGate, type PageOrigins, type PausedRequest } from "./PageGate.ts";
import type { PageLine } from "./PageLine.ts";
import { runTextEdit } from "./runTextEdit.ts";
import { watchForHang } from "./watchForHang.ts";
import { WindowFrame } from "./WindowFrame.ts";
import { SECRET_BINDING, SECRET_TAKER } from "./wire.ts";

export interface BrowserWindowOptions extends WindowOptions, PageOrigins {
  /** The browser's program. */
  readonly program: string;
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
  /** Ends when the page's code is in place; fails when the browser doesn't start. */
  readonly isReady: Promise<void>;

  readonly #options: BrowserWindowOptions;
  readonly #browser: BrowserProcess;
  readonly #devTools: DevTools;
  readonly #events = new Listeners<WindowEvent>();
  readonly #gate: PageGate;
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
    this.#browser = launchBrowser({ ...options, address: `${options.origin}/` });
    let attach = (): void => undefined;
    const attached = new Promise<void>((resolve) => {
      attach = resolve;
    });
    this.#devTools = new DevTools(this.#browser.toBrowser, this.#browser.fromBrowser, (event) => {
      this.#take(event, attach);
    });
    this.isReady = Promise.race([
      attached,
      this.#browser.ended.then((lastWords) => {
        throw new Error(`${options.program} ended before it showed the window\n${lastWords}`);
      }),
    ]);
    void this.#browser.ended.then(() => {
      this.#options.line.close();
      this.#events.emit("closed");
    });
    this.#tell("Target.setAutoAttach", {
      autoAttach: true,
      waitForDebuggerOnStart: true,
      flatten: true,
    });
  }

  on = (event: WindowEvent, listener: () => void): (() => void) => this.#events.on(event, listener);

  holdClose = (hold: () => boolean): void => {
    this.#hold = hold;
  };

  close = (): void => {
    if (this.#hold()) return;
    this.isClosing = true;
    this.#tell("Target.closeTarget", { targetId: this.#target });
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
    const { targetInfos } = await this.#devTools.ask<Targets>("Target.getTargets", {
      filter: [{}],
    });
    const opened = targetInfos.find(({ url }) => url.startsWith("devtools://"));
    const [method, targetId] = opened
      ? ["Target.closeTarget", opened.targetId]
      : ["Target.openDevTools", this.#target];
    await this.#devTools.ask(method, { targetId });
  }

  /** After the user has changed the window's size. */
  keepMinimumSize(): void {
    const { minWidth, minHeight } = this.#options;
    this.#inBackground(this.#frame?.keepAtLeast(minWidth, minHeight));
  }

  /** Asks something of the page. */
  async ask<Result>(method: string, params: object = {}): Promise<Result> {
    return await this.#devTools.ask<Result>(method, params, this.#session);
  }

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
    this.#inBackground(this.#devTools.ask(method, params, session));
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
        this.#options.line.abandon();
        this.#events.emit("crash");
        break;
    }
  }

  #leavePage(): void {
    if (!this.hasPage) return;
    this.hasPage = false;
    this.#events.emit("load");
  }

  async #attach({ sessionId, targetInfo }: Attachment, attached: () => void): Promise<void> {
    const resume = "Runtime.runIfWaitingForDebugger";
    if (targetInfo.type !== "page" || this.#session !== "") {
      await this.#devTools.ask(resume, {}, sessionId);
      return;
    }
    this.#session = sessionId;
    this.#target = targetInfo.targetId;
    this.#frame = new WindowFrame(this.#devTools, this.#target);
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
      this.#devTools.ask("Browser.grantPermissions", {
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
    void this.#browser.ended.then(stop);
  }

  /** The browser would stay for the sake of a notification that still shows. */
  #endBrowser(): void {
    this.isClosing = true;
    this.#tell("Browser.close");
    setTimeout(this.#browser.kill, BROWSER_END_MS).unref();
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

interface Targets {
  readonly targetInfos: readonly { readonly targetId: string; readonly url: string }[];
}

interface Evaluation<Result> {
  readonly result: { readonly value: Result };
  readonly exceptionDetails?: { readonly exception?: { readonly description?: string } };
}

interface Attachment {
  readonly sessionId: string;
  readonly targetInfo: { readonly type: string; readonly targetId: string };
}
