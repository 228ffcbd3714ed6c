import { failureText } from "#domain/core/failureText.ts";
import { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPArgumentValidator } from "#domain/mcp/MCPArgumentValidator.ts";
import { isMCPToolName, MCPToolCatalog } from "#domain/mcp/MCPToolCatalog.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import { mcpErrorResult, type MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { isJobTool } from "#domain/mcp/tools/jobTools.ts";
import type { MCPToolCall } from "#shared/MCPToolCall.ts";
import { toolHandlers } from "./toolHandlers.ts";

/** Runs an agent's call in this window. Failures are answers too. */
export async function runMcpCall(call: MCPToolCall): Promise<MCPToolResult> {
  try {
    return await run(call);
  } catch (error) {
    // The agent can mend what a tool foresees; anything else is for whoever looks after the page.
    if (!(error instanceof MCPToolError)) console.error(`MCP tool ${call.name} failed`, error);
    return mcpErrorResult(failureText(error));
  }
}

async function run({ callId, name, arguments: args }: MCPToolCall): Promise<MCPToolResult> {
  if (!isMCPToolName(name) || isJobTool(name)) throw MCPToolError.unknownTool(name);
  const schema = MCPToolCatalog.inputSchema(name);
  MCPArgumentValidator.validate(args, schema);
  return toolHandlers[name](new MCPArguments(args, schema), callId);
}
