/** A tool call of an AI agent, and its answer, as they cross between host and page. */

export interface MCPToolCall {
  readonly callId: string;
  readonly name: string;
  readonly arguments?: Readonly<Record<string, unknown>>;
}

export interface MCPToolResult {
  readonly content: readonly MCPContent[];
  readonly structuredContent?: Readonly<Record<string, unknown>>;
  readonly isError?: boolean;
}

export type MCPContent =
  | { readonly type: "text"; readonly text: string }
  | { readonly type: "image"; readonly data: string; readonly mimeType: "image/png" };

export function mcpErrorResult(message: string): MCPToolResult {
  return { content: [{ type: "text", text: `Error: ${message}` }], isError: true };
}
