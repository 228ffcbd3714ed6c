/*
 * Sends real HTTP requests over the loopback address to the request handler, while tool calls and
 * file answers are mocked. `send` reports the status, the body and whether the server asked for
 * the body; `post` adds the message route and the token. The tests follow a request inwards:
 * refusals by its head, then the size of its body, then the JSON-RPC answers and what reaches a
 * tool.
 */
import { type IncomingMessage, request, type RequestOptions } from "node:http";
import type { AddressInfo } from "node:net";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { mcpErrorResult } from "#domain/mcp/MCPToolResult.ts";
import { createRequestHandler, MAX_BODY_BYTES } from "./createRequestHandler.ts";
import { listenLocally, stopListening } from "./listenLocally.ts";

const authorization = "Bearer secret";
const callTool = vi.fn(async (name: string) => mcpErrorResult(`No ${name}`));
const respond = vi.fn(async () => ({ status: 200, type: "image/png", body: "PNG" }));

let server: Awaited<ReturnType<typeof listenLocally>>;
beforeAll(async () => {
  const handler = createRequestHandler({
    version: "1.2.3",
    token: () => "secret",
    files: { respond } as never,
    callTool,
    giveUp: () => undefined,
  });
  // Port 0 lets the system choose a free port, which `send` reads from the server's address.
  server = await listenLocally(0, handler.handle, handler.handleExpectation);
});
afterAll(() => stopListening(server));

interface Answer {
  readonly status: number | undefined;
  readonly body: string;
  readonly continued: boolean;
}

/** Sends the body only when told to go on, where the request asks first. */
function send(options: RequestOptions, body: string | Uint8Array = ""): Promise<Answer> {
  return new Promise((resolve, reject) => {
    let continued = false;
    const { port } = server.address() as AddressInfo;
    // Without an agent each request has a connection of its own, so one that is refused halfway
    // can't disturb the next.
    const sent = request({ port, host: "127.0.0.1", agent: false, ...options });
    sent.on("continue", () => {
      continued = true;
      sent.end(body);
    });
    sent.on("response", (response: IncomingMessage) => {
      response.toArray().then((chunks) => {
        resolve({ status: response.statusCode, body: chunks.join(""), continued });
      }, reject);
    });
    sent.on("error", reject);
    // Node holds the headers back until the body is written or ended. Here the body waits for the
    // server's word, so without the flush both sides would wait.
    if (options.headers && "expect" in options.headers) sent.flushHeaders();
    else sent.end(body);
  });
}

/**
 * Declares 20,971,521 bytes, one more than allowed, and is refused by that number alone.
 */
const tooLarge = { authorization, "content-length": MAX_BODY_BYTES + 1, expect: "100-continue" };

// The rows follow the order of the checks: route, origin, token, method, length. The first has no
// token either, yet gets 404 because the route comes first. For files even a local origin is
// refused.
test.each<[string, string, object, number]>([
  ["POST", "/MCP", {}, 404],
  ["GET", "/", { authorization }, 404],
  ["POST", "/mcp", { authorization, origin: "https://example.com" }, 403],
  ["POST", "/mcp", { authorization, origin: "null" }, 403],
  ["GET", "/files/a.png", { authorization, origin: "http://localhost" }, 403],
  ["POST", "/mcp", {}, 401],
  ["GET", "/mcp", { authorization: "Bearer secre7" }, 401],
  ["POST", "/mcp", { authorization: "Bearer  secret" }, 401],
  ["POST", "/mcp", { expect: "100-continue" }, 401],
  ["GET", "/mcp", { authorization }, 405],
  ["POST", "/mcp", tooLarge, 413],
])("%s %s with %o is refused", async (method, path, headers, status) => {
  expect(await send({ method, path, headers: { ...headers } })).toEqual({
    status,
    body: "",
    continued: false,
  });
});

test("a body that grows too large is refused, one that just fits is not", async () => {
  const options = { method: "POST", path: "/files/a.png", headers: { authorization } };
  // A chunked request has no Content-Length, so the check of the headers lets it pass and the
  // limit must be found while counting the bytes that arrive.
  const chunked = { ...options, headers: { authorization, "transfer-encoding": "chunked" } };
  expect((await send(chunked, Buffer.alloc(MAX_BODY_BYTES + 1))).status).toBe(413);
  expect(respond).not.toHaveBeenCalled();
  expect(await send(chunked, Buffer.alloc(MAX_BODY_BYTES))).toMatchObject({ body: "PNG" });
});

/**
 * The query "?x" is cut off before the route is compared.
 */
const post = (body: string, headers: object = {}): Promise<Answer> =>
  send({ method: "POST", path: "/mcp?x", headers: { authorization, ...headers } }, body);

test("an agent may ask before it sends, and come from the user's own machine", async () => {
  const ping = '{"jsonrpc":"2.0","id":[null],"method":"ping"}';
  // The scheme may be in lower case, though a second space before the token was refused above.
  const headers = {
    authorization: "bearer secret",
    expect: "100-continue",
    origin: "http://[::1]",
  };
  expect(await post(ping, headers)).toEqual({
    status: 200,
    body: '{"jsonrpc":"2.0","id":[null],"result":{}}',
    continued: true,
  });
});

/**
 * `JSON.stringify` drops undefined params, so the key is missing then. The default id stands in
 * for undefined but not for null, which lets a test send `"id":null`.
 */
const message = (method: string, params?: unknown, id: unknown = 1): string =>
  JSON.stringify({ jsonrpc: "2.0", id, method, params });
const failure = (code: number, text: string, id: unknown = 1) => ({
  jsonrpc: "2.0",
  id,
  error: { code, message: text },
});

// An error carries the id where one can be read, as with 7, and null otherwise. A request with the
// id null is answered, but one without an id is a notification: the batch of two gets a list of
// one. Protocol errors still travel with status 200.
test.each([
  ["{", failure(-32_700, "Parse error", null)],
  ["5", failure(-32_600, "Invalid Request", null)],
  ['{"id":7,"method":"ping"}', failure(-32_600, "Invalid Request", 7)],
  [message("ping", 1, null), { jsonrpc: "2.0", id: null, result: {} }],
  [message("resources/list"), failure(-32_601, "Method not found: resources/list")],
  [message("tools/call", { name: 5 }), failure(-32_602, "Invalid params: name is required")],
  [
    `[${message("ping")},{"jsonrpc":"2.0","method":"tools/call"}]`,
    [{ jsonrpc: "2.0", id: 1, result: {} }],
  ],
])("%s is answered", async (body, answer) => {
  const { status, body: text } = await post(body);
  expect({ status, answer: JSON.parse(text) }).toEqual({ status: 200, answer });
});

test.each(["[]", '{"jsonrpc":"2.0","method":"notifications/initialized"}'])(
  "%s needs no answer",
  async (body) => {
    expect(await post(body)).toMatchObject({ status: 202, body: "" });
  },
);

// A known version is repeated to the agent; an unknown or missing one is answered with 2025-11-25.
test.each([
  ["2025-03-26", "2025-03-26"],
  ["1999-01-01", "2025-11-25"],
  [undefined, "2025-11-25"],
])("an agent that speaks %s is answered in %s", async (protocolVersion, answered) => {
  const { body } = await post(message("initialize", { protocolVersion }));
  expect(JSON.parse(body).result).toMatchObject({
    protocolVersion: answered,
    serverInfo: { name: "zentarro", version: "1.2.3" },
  });
});

test("a tool's arguments are an object or none, and its failure is a result", async () => {
  const { body } = await post(message("tools/call", { name: "fly", arguments: [1] }));
  // The list [1] is no object, so the tool gets undefined in its place.
  expect(callTool).toHaveBeenCalledWith("fly", undefined, expect.anything());
  expect(JSON.parse(body).result).toEqual(mcpErrorResult("No fly"));
});

test("a number too large to be one reaches the tool as a text, which it refuses", async () => {
  const far = message("tools/call", { name: "fly", arguments: { x: 5, y: [0] } });
  // `JSON.stringify` would write Infinity as null, so the numbers are put into the finished text.
  // The first "5" in it is the value of x. `JSON.parse` reads 1e999 as Infinity, and the handler
  // passes that on as a text, also inside a list.
  await post(far.replace("5", "1e999").replace("[0]", "[-1e999]"));
  const args = { x: "Infinity", y: ["-Infinity"] };
  expect(callTool).toHaveBeenCalledWith("fly", args, expect.anything());
});
