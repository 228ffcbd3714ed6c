/** Calls that hold many edits. Each call is one undo step, and lands as a whole or not at all. */
import type { EditOperation } from "#domain/mcp/edits/stageEdits.ts";
import { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPArgumentValidator } from "#domain/mcp/MCPArgumentValidator.ts";
import { isEditingTool, MCPToolCatalog } from "#domain/mcp/MCPToolCatalog.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { runBatch } from "./runEdits.ts";

/**
 * Checks the whole list before runBatch gets any of it, so one bad operation ends the call with no
 * edit begun.
 */
export async function batch(args: MCPArguments, callId: string): Promise<MCPToolResult> {
  const operations = requiredObjects(args, "operations").map(checkedOperation);
  return runBatch({ callId, args, actionName: "Batch Edit", operations });
}

/**
 * Turns each entry into a set_translation operation, so that it runs the same way as a batch. The
 * entries are read against that tool's schema, looked up once for all of them.
 */
export async function setTranslations(args: MCPArguments, callId: string): Promise<MCPToolResult> {
  const tool = "set_translation";
  const schema = MCPToolCatalog.inputSchema(tool);
  const operations = requiredObjects(args, "entries").map(
    ({ raw }) =>
      ({
        tool,
        args: new MCPArguments(raw, schema),
      }) as const,
  );
  return runBatch({ callId, args, actionName: "Edit Translations", operations });
}

/**
 * Treats an absent list and an empty one alike, as a missing argument, so runBatch gets at least
 * one operation.
 */
function requiredObjects(args: MCPArguments, key: string): MCPArguments[] {
  const objects = args.objectArray(key) ?? [];
  if (objects.length === 0) throw MCPToolError.missingArgument(key);
  return objects;
}

function checkedOperation(operation: MCPArguments, index: number): EditOperation {
  const tool = operation.string("tool") ?? "";
  try {
    if (!isEditingTool(tool)) throw MCPToolError.unknownTool(tool);
    const raw = operation.object("arguments")?.raw ?? {};
    // A batch works on one project, so an operation can't name its own. hasOwn finds the key
    // whatever its value is, null included.
    if (Object.hasOwn(raw, "project_id")) {
      const why = "set project_id on the batch, not on an operation";
      throw MCPToolError.invalidArgument("project_id", why);
    }
    const schema = MCPToolCatalog.inputSchema(tool);
    // Which schema applies depends on the tool just read, so the arguments are checked here, one
    // operation at a time.
    MCPArgumentValidator.validate(raw, schema);
    return { tool, args: new MCPArguments(raw, schema) };
  } catch (error) {
    // Adds the operation's index, counted from 0, and its tool, so the agent can tell which one to
    // correct. Other errors pass unchanged.
    throw error instanceof MCPToolError ? error.inOperation(index, tool) : error;
  }
}
