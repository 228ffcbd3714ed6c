/*
 * Binds one page's session and target to the shared DevTools connection, so that callers needn't
 * pass them. Work on the page goes through `ask`, which adds the session; work on windows, targets
 * and permissions goes through `askBrowser`, which leaves it out. `start` has to come first: until
 * then the browser holds the page, and nothing in it is prepared.
 */
import type { Appearance } from "#shared/services/shellServices.ts";
import type { DevTools } from "./DevTools.ts";
import { SECRET_BINDING } from "../wire.ts";

export interface PageStart {
  readonly origin: string;
  /** Runs in every load of the page, before the page's own code. */
  readonly pageCode: string;
  /** "#rrggbb", until the page has drawn itself. */
  readonly backgroundColor: string;
  readonly appearance: Appearance;
}

/** The page of a browser's window, steered through the browser's DevTools. */
export class SteeredPage {
  readonly sessionId: string;
  readonly targetId: string;
  readonly #devTools: DevTools;

  constructor(devTools: DevTools, sessionId: string, targetId: string) {
    this.#devTools = devTools;
    this.sessionId = sessionId;
    this.targetId = targetId;
  }

  /** Lets the page go on that the browser has held since it opened. */
  async start({ origin, pageCode, backgroundColor, appearance }: PageStart): Promise<void> {
    // "#1e90ff" is cut into "1e", "90" and "ff", which gives 30, 144 and 255.
    const [r, g, b] = [1, 3, 5].map((at) => Number.parseInt(backgroundColor.slice(at, at + 2), 16));
    // Each call writes its message at once, without waiting for the answers before it, so the
    // messages leave in this order. The one that lets the page run must stay last: otherwise the
    // page could load before its code, the binding and the pausing of documents are in place. A
    // single refusal makes the whole start fail.
    await Promise.all([
      this.showAs(appearance),
      this.ask("Page.enable"),
      this.ask("Runtime.enable"),
      this.ask("Inspector.enable"),
      this.ask("Fetch.enable", { patterns: [{ resourceType: "Document" }] }),
      this.ask("Runtime.addBinding", { name: SECRET_BINDING }),
      this.ask("Page.addScriptToEvaluateOnNewDocument", { source: pageCode }),
      this.ask("Emulation.setDefaultBackgroundColorOverride", { color: { r, g, b, a: 1 } }),
      this.askBrowser("Browser.grantPermissions", {
        origin,
        permissions: [
          "localFonts",
          "notifications",
          "clipboardReadWrite",
          "clipboardSanitizedWrite",
        ],
      }),
      this.ask("Runtime.runIfWaitingForDebugger"),
    ]);
  }

  async ask<Result>(method: string, params: object = {}): Promise<Result> {
    return await this.#devTools.ask<Result>(method, params, this.sessionId);
  }

  async askBrowser<Result>(method: string, params: object = {}): Promise<Result> {
    return await this.#devTools.ask<Result>(method, params);
  }

  /** The value of a JavaScript expression in the page. */
  async evaluate<Result>(expression: string): Promise<Result> {
    // The value comes back as a JSON copy, after a promise has settled, so the expression has to
    // yield something that JSON can hold.
    const { result, exceptionDetails } = await this.ask<Evaluation<Result>>("Runtime.evaluate", {
      expression,
      returnByValue: true,
      awaitPromise: true,
      userGesture: true,
    });
    // An error thrown in the page still counts as a successful answer to the protocol, so `ask`
    // doesn't reject for it.
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? "Failed");
    return result.value;
  }

  async showAs(appearance: Appearance): Promise<void> {
    await this.ask("Emulation.setEmulatedMedia", {
      features: [{ name: "prefers-color-scheme", value: appearance === "auto" ? "" : appearance }],
    });
  }

  async toggleDeveloperTools(): Promise<void> {
    // The empty filter entry matches targets of every type. Whether the tools are open is asked
    // anew each time, as the user can close them too.
    const { targetInfos } = await this.askBrowser<Targets>("Target.getTargets", { filter: [{}] });
    const opened = targetInfos.find(({ url }) => url.startsWith("devtools://"));
    const [method, targetId] = opened
      ? ["Target.closeTarget", opened.targetId]
      : ["Target.openDevTools", this.targetId];
    await this.askBrowser(method, { targetId });
  }
}

interface Targets {
  readonly targetInfos: readonly { readonly targetId: string; readonly url: string }[];
}

interface Evaluation<Result> {
  readonly result: { readonly value: Result };
  readonly exceptionDetails?: { readonly exception?: { readonly description?: string } };
}
