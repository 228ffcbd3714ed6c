/*
 * Lets agents step back and forth through the history of the open project. Both tools come from
 * one factory and differ only in direction and in the result key that carries the action's name.
 * Without a project_id they act on whichever project is open.
 */
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import { mcpResult } from "#domain/mcp/MCPToolResult.ts";
import { mcpApp, inEditor } from "./mcpApp.ts";
import type { ToolHandler } from "./ToolHandler.ts";

export const undo = travelTool("undo", "undone");
export const redo = travelTool("redo", "redone");

/** Takes the step that is newest when its turn comes, whoever made it, and names that one. */
function travelTool(direction: "undo" | "redo", told: string): ToolHandler {
  return async (args) => {
    const { store } = requireOpenProject(args);
    const actionName = await store.getState().travel(direction);
    if (actionName === undefined) throw MCPToolError.expected(`Nothing to ${direction}`);
    // Read again after the step, so that can_undo and can_redo describe the history as the step
    // left it.
    const { history } = store.getState();
    return mcpResult({
      [told]: actionName,
      can_undo: history.undo.length > 0,
      can_redo: history.redo.length > 0,
    });
  };
}

function requireOpenProject(args: MCPArguments) {
  const projectId = args.optionalUUID("project_id");
  const open = projectId === undefined ? mcpApp.open : inEditor(projectId);
  if (open) return open;
  throw MCPToolError.expected(
    projectId === undefined
      ? "No project is open in the app"
      : "Only the project open in the app has an undo history; edits to other projects are saved directly",
  );
}
