import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";

/**
 * Runs a tool. The arguments have passed the tool's schema; which of them are missing is for the
 * handler to say. The host reads and writes files for a call by its id.
 */
export type ToolHandler = (args: MCPArguments, callId: string) => Promise<MCPToolResult>;
