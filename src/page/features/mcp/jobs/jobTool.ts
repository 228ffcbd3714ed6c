import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import type { ToolHandler } from "../ToolHandler.ts";

/** The call that a job was begun for. */
export interface JobCall {
  readonly callId: string;
  /** Answers the agent while the work goes on. */
  readonly respond: (answer: MCPToolResult) => void;
}

/** A handler whose work may outlive its answer; what the work holds, it holds to its end. */
export function jobTool(
  run: (args: MCPArguments, call: JobCall) => Promise<MCPToolResult>,
): ToolHandler {
  return (args, callId) =>
    new Promise((respond, reject) => {
      run(args, { callId, respond }).then(respond, reject);
    });
}
