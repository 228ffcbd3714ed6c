/** A tool call of an AI agent, and its answer, as they cross between host and page. */

export { type MCPContent, mcpErrorResult, type MCPToolResult } from "#domain/mcp/MCPToolResult.ts";

export interface MCPToolCall {
  readonly callId: string;
  readonly name: string;
  readonly arguments?: Readonly<Record<string, unknown>>;
}
