import { createServer, type IncomingMessage, type Server, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import path from "node:path";
import type { Duplex } from "node:stream";
import { WebSocketServer } from "ws";
import { splitMessage } from "#shared/messageBytes.ts";
import { answerWithFile, answerWithText } from "./answerWithFile.ts";
import type { FileLookup } from "./DesktopShell.ts";
import { Listeners } from "./Listeners.ts";
import type { PageLine } from "./PageLine.ts";
import { forwardTo } from "./forwardTo.ts";
import { BRIDGE_PATH, BRIDGE_PROTOCOL, SECRET_HEADER } from "./wire.ts";

export interface PageServerOptions {
  /** The port that the page had before, if any. Another one when a program has taken it meanwhile. */
  readonly port: number | undefined;
  readonly pageFolder: string;
  /** A development server that has the page in place of the folder. */
  readonly pageUrl?: string | undefined;
}

const LARGEST_MESSAGE = 2 ** 31;

/**
 * Serves the page, the files that it may read and its line to the host, all from one origin on the
 * loopback interface. Only the application's own page gets answers.
 */
export class PageServer {
  readonly origin: string;
  readonly #server: Server;
  readonly #options: PageServerOptions;
  readonly #lookups = new Map<string, FileLookup>();
  readonly #sockets = new WebSocketServer({
    noServer: true,
    maxPayload: LARGEST_MESSAGE,
    handleProtocols: () => BRIDGE_PROTOCOL,
  });
  #line: PageLine | undefined;
  readonly #events = new Listeners<"pageAsked">();
  #isReady: Promise<void> = Promise.resolve();

  static async start(options: PageServerOptions): Promise<PageServer> {
    const server = createServer();
    const listen = (port: number): Promise<void> =>
      new Promise((resolve, reject) => {
        server.once("error", reject);
        server.listen(port, "127.0.0.1", () => {
          server.off("error", reject);
          resolve();
        });
      });
    await listen(options.port ?? quietPort())
      .catch(() => listen(quietPort()))
      .catch(() => listen(0));
    return new PageServer(server, options);
  }

  private constructor(server: Server, options: PageServerOptions) {
    this.#server = server;
    this.#options = options;
    this.origin = originAt(this.port);
    server.on("request", (request, response) => {
      this.#answer(request, response).catch((error: unknown) => {
        // The page went away in the middle of an answer, or a file's disk did.
        if (!response.headersSent) answerWithText(response, 500, "Failed");
        response.destroy(error instanceof Error ? error : undefined);
      });
    });
    server.on("upgrade", (request, socket, head) => {
      this.#upgrade(request, socket, head);
    });
  }

  get port(): number {
    return (this.#server.address() as AddressInfo).port;
  }

  serveFiles(prefix: string, fileOf: FileLookup): void {
    this.#lookups.set(prefix, fileOf);
  }

  /** Pages wait for their first byte until then. */
  holdPagesUntil(ready: Promise<void>): void {
    this.#isReady = ready;
  }

  onPageAsked = (listener: () => void): (() => void) => this.#events.on("pageAsked", listener);

  /** Lets the page that knows the line's secret open it. */
  connect(line: PageLine): void {
    this.#line = line;
  }

  close(): void {
    this.#server.close();
    this.#server.closeAllConnections();
  }

  async #answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    if (!this.#isFromOwnPage(request)) {
      answerWithText(response, 403, "Forbidden");
      return;
    }
    const address = request.url?.split("?", 1)[0] ?? "/";
    if (address === BRIDGE_PATH) {
      await this.#answerMessage(request, response);
      return;
    }
    if (request.method !== "GET" && request.method !== "HEAD") {
      answerWithText(response, 405, "Not allowed");
      return;
    }
    response.setHeader("X-Content-Type-Options", "nosniff");
    response.setHeader("Cross-Origin-Resource-Policy", "same-origin");
    const parts = decodedParts(address);
    const lookup = this.#lookups.get(parts?.[0] ?? "");
    if (parts && lookup) {
      await answerFound(request, response, await lookup(parts.slice(1)));
      return;
    }
    this.#events.emit("pageAsked");
    await this.#isReady;
    response.setHeader("Content-Security-Policy", this.#contentPolicy());
    if (this.#options.pageUrl) {
      await forwardTo(this.#options.pageUrl, request, response);
      return;
    }
    await answerFound(request, response, parts && pageFile(this.#options.pageFolder, parts));
  }

  /**
   * A page elsewhere can reach the loopback interface, also under a host name of its own; the
   * browser then tells where the request comes from.
   */
  #isFromOwnPage({ headers, url }: IncomingMessage): boolean {
    const site = headers["sec-fetch-site"] ?? "none";
    // The page at the former port leads the window here.
    const isLedHere =
      site === "same-site" && url === "/" && headers["sec-fetch-dest"] === "document";
    return (
      headers.host === `127.0.0.1:${this.port}` &&
      (headers.origin ?? this.origin) === this.origin &&
      (site === "same-origin" || site === "none" || isLedHere)
    );
  }

  async #answerMessage(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const line = this.#line;
    const length = Number(request.headers["content-length"]);
    const isAllowed = line?.isOpenedWith(request.headers[SECRET_HEADER]) ?? false;
    if (request.method !== "POST" || !line || !isAllowed || !(length <= LARGEST_MESSAGE)) {
      answerWithText(response, 403, "Forbidden");
      return;
    }
    const bytes = Buffer.allocUnsafe(length);
    let position = 0;
    for await (const chunk of request) position += (chunk as Buffer).copy(bytes, position);
    line.receive(splitMessage(bytes));
    response.writeHead(204).end();
  }

  #upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): void {
    // Node leaves these sockets to us: a caller that is gone before its answer must not end the host.
    socket.on("error", () => socket.destroy());
    const offered = request.headers["sec-websocket-protocol"]?.split(/,\s*/) ?? [];
    const line = this.#line;
    const isAllowed = line !== undefined && offered.some((secret) => line.admits(secret));
    if (request.url !== BRIDGE_PATH || !this.#isFromOwnPage(request) || !isAllowed) {
      socket.end("HTTP/1.1 403 Forbidden\r\nConnection: close\r\n\r\n");
      return;
    }
    this.#sockets.handleUpgrade(request, socket, head, (opened) => {
      line.open(opened);
    });
  }

  #contentPolicy(): string {
    const { pageUrl } = this.#options;
    const reload = pageUrl ? ` ${pageUrl.replace(/^http/, "ws")}` : "";
    return [
      "default-src 'none'",
      // WebAssembly packs pictures. The development server writes a script of its own into the page.
      `script-src 'self' 'wasm-unsafe-eval'${pageUrl ? " 'unsafe-inline'" : ""}`,
      "style-src 'self' 'unsafe-inline'",
      "img-src 'self' blob: data:",
      "font-src 'self' blob:",
      `connect-src 'self' blob: data:${reload}`,
      "worker-src 'self' blob:",
      "base-uri 'none'",
      "form-action 'none'",
      "frame-ancestors 'none'",
      // All but windows of its own: the host hears of those and opens them elsewhere.
      "sandbox allow-scripts allow-same-origin allow-modals allow-forms allow-downloads",
    ].join("; ");
  }
}

export function originAt(port: number): string {
  return `http://127.0.0.1:${port}`;
}

async function answerFound(
  request: IncomingMessage,
  response: ServerResponse,
  file: string | undefined,
): Promise<void> {
  if (file === undefined) answerWithText(response, 404, "Not found");
  else await answerWithFile(request, response, file);
}

/** One of a range that is rarely anybody's: the page wants the same at its next start. */
function quietPort(): number {
  return 20_000 + Math.floor(Math.random() * 10_000);
}

/** The address's parts between slashes; undefined when an escape in them is malformed. */
function decodedParts(address: string): readonly string[] | undefined {
  try {
    return address.slice(1).split("/").map(decodeURIComponent);
  } catch {
    return undefined;
  }
}

/** A file below the folder; no part of the way there may lead elsewhere. */
function pageFile(folder: string, parts: readonly string[]): string | undefined {
  if (parts.length === 1 && parts[0] === "") return path.join(folder, "index.html");
  const isPlain = parts.every((part) => /^[^./\\:\0][^/\\:\0]*$/.test(part));
  return isPlain ? path.join(folder, ...parts) : undefined;
}
