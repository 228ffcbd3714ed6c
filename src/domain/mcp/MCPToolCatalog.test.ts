import { expect, test } from "vitest";
import { editActionName, isEditingTool, isMCPToolName, MCPToolCatalog } from "./MCPToolCatalog.ts";

test("a tool is listed with what agents may know, in a fixed order", () => {
  const tool = MCPToolCatalog.tools().find(({ name }) => name === "switch_project");
  expect(JSON.stringify(tool)).toBe(
    '{"name":"switch_project","description":"Make a project the active one for editing.",' +
      '"inputSchema":{"type":"object","properties":{"project_id":{"type":"string",' +
      '"description":"Project UUID"}},"required":["project_id"]},' +
      '"annotations":{"readOnlyHint":false,"destructiveHint":false,"idempotentHint":true,' +
      '"openWorldHint":false}}',
  );
});

test("a tool without arguments accepts none", () => {
  expect(MCPToolCatalog.inputSchema("list_projects")).toEqual({ type: "object", properties: {} });
});

test("names count as they are written", () => {
  expect(["add_row", "Add_row", "toString"].map(isMCPToolName)).toEqual([true, false, false]);
  expect(() => MCPToolCatalog.inputSchema("toString")).toThrow("toString has no input schema");
});

test("a batch takes single edits only", () => {
  const tools = ["set_translation", "set_translations", "batch", "undo", "get_project", "fly"];
  expect(tools.filter(isEditingTool)).toEqual(["set_translation"]);
  expect(editActionName("set_translation")).toBe("Edit Translation");
});
