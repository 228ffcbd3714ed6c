/** The agents' protocol, message by message. Nothing is remembered between them. */
import { isJsonRecord } from "#domain/core/json.ts";
import { MCP_SERVER_NAME, MCPToolCatalog } from "#domain/mcp/MCPToolCatalog.ts";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { MCP_INSTRUCTIONS } from "#domain/mcp/tools/sharedTexts.ts";

type JsonObject = Readonly<Record<string, unknown>>;

export interface RpcOptions {
  /** The application's version. */
  readonly version: string;
  /** Never fails: a tool that does says so in its result. */
  callTool(name: string, args: JsonObject | undefined, caller: Caller): Promise<MCPToolResult>;
  /** The agent that made this request doesn't wait for its answer any more. */
  giveUp(requestId: unknown): void;
}

export interface Caller {
  readonly requestId: unknown;
  isConnected(): boolean;
}

export type RpcResponse = { readonly jsonrpc: "2.0"; readonly id: unknown } & (
  | { readonly result: object }
  | { readonly error: { readonly code: number; readonly message: string } }
);

/** The oldest first. */
const SUPPORTED_VERSIONS = ["2024-11-05", "2025-03-26", "2025-06-18", "2025-11-25"];
const LATEST_VERSION = "2025-11-25";

/** One message or a list of them. Nothing is the answer where none asked for any. */
export async function handleBody(
  body: string,
  options: RpcOptions,
  isConnected: () => boolean,
): Promise<RpcResponse | readonly RpcResponse[] | undefined> {
  let message: unknown;
  try {
    message = JSON.parse(body, keepingTooLarge);
  } catch {
    return error(null, -32_700, "Parse error");
  }
  if (!Array.isArray(message)) return handleMessage(message, options, isConnected);
  const answers = await Promise.all(
    message.map((each) => handleMessage(each, options, isConnected)),
  );
  const given = answers.filter((answer) => answer !== undefined);
  return given.length > 0 ? given : undefined;
}

/** 1e999 would go on as null, which tools take for an argument left out. As a text it is refused. */
function keepingTooLarge(_key: string, value: unknown): unknown {
  return value === Infinity || value === -Infinity ? String(value) : value;
}

async function handleMessage(
  message: unknown,
  options: RpcOptions,
  isConnected: () => boolean,
): Promise<RpcResponse | undefined> {
  const request: JsonObject = isJsonRecord(message) ? message : {};
  const { jsonrpc, method, id = null } = request;
  if (jsonrpc !== "2.0" || typeof method !== "string") {
    return error(id, -32_600, "Invalid Request");
  }
  const params: JsonObject = isJsonRecord(request["params"]) ? request["params"] : {};
  const isNotification = !Object.hasOwn(request, "id");
  if (isNotification) {
    if (method === "notifications/cancelled") options.giveUp(params["requestId"]);
    return undefined;
  }

  switch (method) {
    case "initialize":
      return result(id, initialize(params, options.version));
    case "ping":
      return result(id, {});
    case "tools/list":
      return result(id, { tools: MCPToolCatalog.tools() });
    case "tools/call": {
      const { name, arguments: args } = params;
      if (typeof name !== "string") return error(id, -32_602, "Invalid params: name is required");
      const caller = { requestId: id, isConnected };
      return result(
        id,
        await options.callTool(name, isJsonRecord(args) ? args : undefined, caller),
      );
    }
    default:
      return error(id, -32_601, `Method not found: ${method}`);
  }
}

function initialize({ protocolVersion }: JsonObject, version: string): object {
  const isSupported = SUPPORTED_VERSIONS.some((supported) => supported === protocolVersion);
  return {
    protocolVersion: isSupported ? protocolVersion : LATEST_VERSION,
    capabilities: { tools: { listChanged: false } },
    serverInfo: { name: MCP_SERVER_NAME, version },
    instructions: MCP_INSTRUCTIONS,
  };
}

function result(id: unknown, value: object): RpcResponse {
  return { jsonrpc: "2.0", id, result: value };
}

function error(id: unknown, code: number, message: string): RpcResponse {
  return { jsonrpc: "2.0", id, error: { code, message } };
}
