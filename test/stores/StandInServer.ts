import { createServer, type IncomingMessage, type Server, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { setTimeout as sleep } from "node:timers/promises";

/** A request as it arrived. */
export interface StoreRequest {
  readonly method: string;
  /** The path with its query, as it was sent. */
  readonly path: string;
  readonly url: URL;
  readonly headers: IncomingMessage["headers"];
  readonly body: Buffer;
}

export interface StoreAnswer {
  readonly status: number;
  /** Bytes as they are, anything else as JSON. */
  readonly body?: unknown;
  readonly headers?: Readonly<Record<string, string>>;
}

export interface JournalEntry extends StoreRequest {
  /** Undefined when the line was dropped before the answer. */
  readonly status: number | undefined;
}

/** What can go wrong. Only "status" and "dropBefore" keep the store from acting. */
export type Fault =
  | {
      readonly kind: "status";
      readonly status: number;
      readonly retryAfter?: string;
      readonly location?: string;
      readonly body?: unknown;
    }
  | { readonly kind: "dropBefore" | "dropAfter" | "brokenJson" }
  | { readonly kind: "delay"; readonly ms: number }
  /** The store acts and answers then, or never. */
  | { readonly kind: "silence"; readonly until?: Promise<unknown> }
  /** The line drops at once, and the store acts when it is too late. */
  | { readonly kind: "dropAndAct"; readonly when: Promise<unknown> };

export interface RequestFilter {
  readonly method?: string;
  /** Found anywhere in the path. */
  readonly path?: string | RegExp;
}

/** A store on loopback: its journal tells every request, and it fails as it is told to. */
export abstract class StandInServer {
  /** The entries in the order of the answers. */
  readonly journal: JournalEntry[] = [];
  /** Decides for each request; by default as `failNext` was told. */
  faultFor = (request: StoreRequest): Fault | undefined => this.#nextFault(request);

  readonly #servers: Server[] = [];
  #planned: { fault: Fault; filter: RequestFilter; times: number }[] = [];

  /** The next matching requests fail this way; `Infinity` for all. */
  failNext(fault: Fault, filter: RequestFilter = {}, times = 1): void {
    this.#planned.push({ fault, filter, times });
  }

  recover(): void {
    this.#planned = [];
    this.faultFor = (request) => this.#nextFault(request);
  }

  /** "GET /v1/apps": the journal at a glance, queries left out. */
  get requests(): string[] {
    return this.journal.map(({ method, url }) => `${method} ${url.pathname}`);
  }

  async close(): Promise<void> {
    await Promise.all(
      this.#servers.map((server) => {
        server.closeAllConnections();
        return new Promise((resolve) => server.close(resolve));
      }),
    );
  }

  /** Opens a port of its own; its origin. */
  protected async listen(handle: (request: StoreRequest) => StoreAnswer): Promise<string> {
    const server = createServer((incoming, response) => {
      this.#serve(incoming, response, handle).catch((error: unknown) => {
        console.error("A stand-in store failed", error);
        response.destroy();
      });
    });
    this.#servers.push(server);
    await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
    return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  }

  async #serve(
    incoming: IncomingMessage,
    response: ServerResponse,
    handle: (request: StoreRequest) => StoreAnswer,
  ): Promise<void> {
    const chunks: Buffer[] = [];
    for await (const chunk of incoming) chunks.push(chunk as Buffer);
    const { method = "", url: path = "", headers } = incoming;
    const url = new URL(path, "http://store");
    const request = { method, path, url, headers, body: Buffer.concat(chunks) };
    const fault = this.faultFor(request);

    if (fault?.kind === "delay") await sleep(fault.ms);
    if (fault?.kind === "silence") await (fault.until ?? new Promise(() => {}));
    if (fault?.kind === "dropAndAct") {
      this.#drop(request, response);
      await fault.when;
      handle(request);
      return;
    }
    if (fault?.kind === "dropBefore") return this.#drop(request, response);
    const answer = fault?.kind === "status" ? refusal(fault) : handle(request);
    if (fault?.kind === "dropAfter") return this.#drop(request, response);

    this.journal.push({ ...request, status: answer.status });
    const isBytes = answer.body instanceof Uint8Array;
    response.writeHead(answer.status, {
      "Content-Type": isBytes ? "application/octet-stream" : "application/json",
      ...answer.headers,
    });
    if (fault?.kind === "brokenJson") response.end('{"data": [');
    else if (answer.body === undefined) response.end();
    else response.end(isBytes ? answer.body : JSON.stringify(answer.body));
  }

  #drop(request: StoreRequest, response: ServerResponse): void {
    this.journal.push({ ...request, status: undefined });
    response.destroy();
  }

  #nextFault(request: StoreRequest): Fault | undefined {
    const found = this.#planned.find(({ filter, times }) => times > 0 && isMatch(request, filter));
    if (found) found.times -= 1;
    return found?.fault;
  }
}

function refusal({
  status,
  body,
  retryAfter,
  location,
}: Extract<Fault, { kind: "status" }>): StoreAnswer {
  const headers = {
    ...(retryAfter !== undefined && { "Retry-After": retryAfter }),
    ...(location !== undefined && { Location: location }),
  };
  return { status, body, headers };
}

function isMatch(request: StoreRequest, { method, path = "" }: RequestFilter): boolean {
  if (method !== undefined && method !== request.method) return false;
  return typeof path === "string" ? request.path.includes(path) : path.test(request.path);
}
