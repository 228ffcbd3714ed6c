import type { IncomingMessage, ServerResponse } from "node:http";
import { isAllowedOrigin, isAuthorized } from "./access.ts";
import { FILES_ROUTE, type McpFileTransfer } from "./createMcpFileTransfer.ts";
import { handleBody, type RpcOptions } from "./jsonRpc.ts";

export interface RequestHandlerOptions extends RpcOptions {
  readonly token: () => string | undefined;
  readonly files: McpFileTransfer;
}

export const MCP_ROUTE = "/mcp";
export const MAX_BODY_BYTES = 20 * 1024 * 1024;

/** Answers the requests of agents: messages to "/mcp", and their files below "/files/". */
export function createRequestHandler(options: RequestHandlerOptions) {
  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const refusal = refusalOf(request, options.token());
    if (refusal !== undefined) {
      refuse(request, response, refusal);
      return;
    }
    const body = await readBody(request);
    if (!body) {
      refuse(request, response, 413);
      return;
    }
    const route = routeOf(request);
    if (isFilesRoute(route)) {
      const { method = "", headers } = request;
      const file = await options.files.respond(method, route, body, headers.origin);
      response.setHeader("X-Content-Type-Options", "nosniff");
      send(response, file.status, file.type, file.body);
      return;
    }
    const reply = await handleBody(body.toString("utf8"), options, () => !response.destroyed);
    if (reply) send(response, 200, "application/json", JSON.stringify(reply));
    else sendEmpty(response, 202);
  }

  function handle(request: IncomingMessage, response: ServerResponse): void {
    answer(request, response).catch((error: unknown) => {
      // An agent that has hung up waits for no answer.
      if (response.destroyed) return;
      console.error("MCP request failed", error);
      if (!response.headersSent) sendEmpty(response, 500);
    });
  }

  /** Answers requests that ask before they send their body: refused ones needn't send it. */
  function handleExpectation(request: IncomingMessage, response: ServerResponse): void {
    if (refusalOf(request, options.token()) === undefined) response.writeContinue();
    // The body may come or not, so that nothing after it could be told from it.
    else response.shouldKeepAlive = false;
    handle(request, response);
  }

  return { handle, handleExpectation };
}

/** The status of a request that is refused before its body is read. */
function refusalOf(request: IncomingMessage, token: string | undefined): number | undefined {
  const { method, headers } = request;
  const route = routeOf(request);
  const isFile = isFilesRoute(route);
  if (!isFile && route !== MCP_ROUTE && route !== `${MCP_ROUTE}/`) return 404;
  if (isFile ? headers.origin !== undefined : !isAllowedOrigin(headers.origin)) return 403;
  if (!isAuthorized(headers.authorization, token)) return 401;
  if (method !== "POST" && !(isFile && method === "GET")) return 405;
  return Number(headers["content-length"]) > MAX_BODY_BYTES ? 413 : undefined;
}

function routeOf({ url = "" }: IncomingMessage): string {
  return url.split("?", 1)[0]!;
}

function isFilesRoute(route: string): boolean {
  return route.startsWith(FILES_ROUTE);
}

/** Nothing for a body that is too large; the rest of it is thrown away. */
function readBody(request: IncomingMessage): Promise<Buffer | undefined> {
  return new Promise((resolve, reject) => {
    let chunks: Buffer[] = [];
    let size = 0;
    request.on("data", (chunk: Buffer) => {
      size += chunk.length;
      if (size <= MAX_BODY_BYTES) {
        chunks.push(chunk);
        return;
      }
      chunks = [];
      resolve(undefined);
    });
    request.once("end", () => {
      resolve(Buffer.concat(chunks));
    });
    request.once("error", reject);
  });
}

function refuse(request: IncomingMessage, response: ServerResponse, status: number): void {
  request.resume();
  sendEmpty(response, status);
}

function sendEmpty(response: ServerResponse, status: number): void {
  response.writeHead(status, { "Content-Length": 0 }).end();
}

function send(
  response: ServerResponse,
  status: number,
  type: string,
  body: string | Uint8Array,
): void {
  response
    .writeHead(status, { "Content-Type": type, "Content-Length": Buffer.byteLength(body) })
    .end(body);
}
