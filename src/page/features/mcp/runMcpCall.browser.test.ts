/*
 * Checks how runMcpCall turns a tool call into an answer, with a stubbed host in place of the real
 * one. The cases cover an answer's two forms, refused calls and a host that fails, and one holds
 * the handler tables against the tool table. The listTemplates mock is shared, so a test that
 * needs it sets its behaviour first.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { jobTools } from "#domain/mcp/tools/jobTools.ts";
import { TOOL_TABLE } from "#domain/mcp/tools/toolTable.ts";
import { runMcpCall } from "./runMcpCall.ts";
import { toolHandlers } from "./toolHandlers.ts";

const listTemplates = vi.fn<typeof host.listTemplates>();

beforeEach(() => {
  vi.stubGlobal("host", { listTemplates });
  // Vitest runs the returned function after each test.
  return () => vi.unstubAllGlobals();
});

const call = (name: string, args?: Readonly<Record<string, unknown>>) =>
  runMcpCall({ callId: "1", name, ...(args && { arguments: args }) });

test("every tool is run, here or by the host", () => {
  // A name in both tables would stand here twice and fail the comparison, just as a missing one
  // would.
  const run = [...Object.keys(toolHandlers), ...Object.keys(jobTools)];
  expect(run.toSorted()).toEqual(Object.keys(TOOL_TABLE).toSorted());
});

test("a tool's answer is data and its text", async () => {
  listTemplates.mockResolvedValue([{ id: "a", name: "Plain", previewUrl: "/a.png" }] as never);
  const templates = [{ id: "a", name: "Plain" }];
  expect(await call("list_templates")).toEqual({
    content: [{ type: "text", text: JSON.stringify({ templates }) }],
    structuredContent: { templates },
  });
});

test("only failures that no tool foresees are logged", async () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const failure = (text: string) => ({ content: [{ type: "text", text }], isError: true });
  expect(await call("fly")).toEqual(failure("Error: Unknown tool: fly"));
  expect(await call("list_templates", { id: 1 })).toEqual(
    failure("Error: Invalid argument 'id': unknown argument; accepted: "),
  );
  // Checked before the host is made to fail: both refusals above must have left the console alone.
  expect(log).not.toHaveBeenCalled();

  const fault = new Error("The folder is gone");
  listTemplates.mockRejectedValue(fault);
  expect(await call("list_templates")).toEqual(failure("Error: The folder is gone"));
  expect(log).toHaveBeenCalledExactlyOnceWith("MCP tool list_templates failed", fault);
});
