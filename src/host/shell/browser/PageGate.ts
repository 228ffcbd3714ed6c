import { carrierPage } from "./carrierPage.ts";

export interface PageOrigins {
  /** The origin of the application's page. */
  readonly origin: string;
  /** Where the page has what it stored, when that isn't the origin. */
  readonly formerOrigin: string | undefined;
}

/** A document that the browser wants to load. */
export interface PausedRequest {
  readonly requestId: string;
  readonly request: { readonly url: string };
}

/** Keeps the window at the application's page. After a crash the browser offers a link to another. */
export class PageGate {
  /** Present until the page's storage has been fetched from there. */
  formerOrigin: string | undefined;
  readonly #origin: string;
  readonly #tell: (method: string, params: object) => void;

  constructor(
    { origin, formerOrigin }: PageOrigins,
    tell: (method: string, params: object) => void,
  ) {
    this.#origin = origin;
    this.formerOrigin = formerOrigin;
    this.#tell = tell;
  }

  answer({ requestId, request: { url } }: PausedRequest): void {
    const wanted = this.formerOrigin ?? this.#origin;
    if (new URL(url).origin !== wanted) {
      this.#tell("Fetch.failRequest", { requestId, errorReason: "Aborted" });
      this.#tell("Page.navigate", { url: wanted });
    } else if (this.formerOrigin) {
      this.formerOrigin = undefined;
      this.#tell("Fetch.fulfillRequest", {
        requestId,
        responseCode: 200,
        responseHeaders: [{ name: "Content-Type", value: "text/html" }],
        body: Buffer.from(carrierPage(this.#origin)).toString("base64"),
      });
    } else {
      this.#tell("Fetch.continueRequest", { requestId });
    }
  }
}
