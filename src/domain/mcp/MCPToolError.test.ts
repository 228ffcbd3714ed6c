import { expect, test } from "vitest";
import { MCPToolError } from "./MCPToolError.ts";

test.each([
  [MCPToolError.unknownTool("fly"), "Unknown tool: fly"],
  [MCPToolError.missingArgument("row_id"), "Missing required argument: row_id"],
  [
    MCPToolError.invalidArgument("x", "expected a number"),
    "Invalid argument 'x': expected a number",
  ],
  [MCPToolError.notFound("Row A1"), "Row A1 not found — call get_project for current ids"],
  [MCPToolError.expected("Nothing to undo"), "Nothing to undo"],
])("%s", (error, message) => {
  expect(error.message).toBe(message);
  expect(error.isClientError).toBe(true);
});

test("only what should have worked counts as the application's fault", () => {
  expect(MCPToolError.failed("The disk is full").isClientError).toBe(false);
});

test.each([
  [
    MCPToolError.unknownTool("list_projects"),
    "Invalid argument 'operations[2].tool': list_projects is not an editing tool",
  ],
  [
    MCPToolError.missingArgument("shape_id"),
    "Missing required argument: operations[2].arguments.shape_id",
  ],
  [
    MCPToolError.invalidArgument("x", "expected a number"),
    "Invalid argument 'operations[2].arguments.x': expected a number",
  ],
  [
    MCPToolError.notFound("Shape A1"),
    "Shape A1 (operations[2], update_shape) not found — call get_project for current ids",
  ],
  [
    MCPToolError.unreadableFiles("Could not read /a.png"),
    "operations[2] (update_shape): Could not read /a.png",
  ],
])("in a batch, %s names its operation", (error, message) => {
  expect(error.inOperation(2, "update_shape").message).toBe(message);
});
