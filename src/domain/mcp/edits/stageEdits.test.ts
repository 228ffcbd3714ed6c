import { expect, test } from "vitest";
import { newId } from "#domain/core/newId.ts";
import { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPEditing } from "#domain/mcp/MCPEditing.ts";
import type { MCPEditingToolName } from "#domain/mcp/tools/toolTable.ts";
import { makeDocument, makeRow } from "#test/documents.ts";
import { makeEditContext } from "#test/mcp/editContext.ts";
import { batchEdit } from "./stageEdits.ts";

const ROW = newId();
const document = makeDocument([makeRow({ id: ROW })]);

const stage = (...operations: [MCPEditingToolName, Readonly<Record<string, unknown>>][]) =>
  batchEdit(
    operations.map(([tool, args]) => ({ tool, args: new MCPArguments(args) })),
    async () => {},
  )(document, makeEditContext());

test("an operation can name what an earlier one made", async () => {
  const { data, results } = await stage(
    ["add_row", { label: "$0" }],
    ["duplicate_row", { row_id: "$0" }],
    ["delete_row", { row_id: "$00" }],
  );
  expect(data.rows.map(({ label }) => label)).toEqual(["Row", "$0 copy"]);
  expect(results.map(({ kind }) => kind)).toEqual(["row", "row", "deletedRow"]);
});

test.each([
  ["$1", "$1 refers to an operation that has not run yet"],
  ["$", "not a UUID: $"],
])("a reference of %s is refused, and tells its place", async (rowId, why) => {
  const moved = stage(["add_row", {}], ["move_row", { row_id: rowId, direction: "up" }]);
  await expect(moved).rejects.toThrow(`Invalid argument 'operations[1].arguments.row_id': ${why}`);
});

test("what was deleted can't be named", async () => {
  await expect(
    stage(["add_row", {}], ["delete_row", { row_id: ROW }], ["duplicate_row", { row_id: "$1" }]),
  ).rejects.toThrow(
    "Invalid argument 'operations[2].arguments.row_id': operation 1 produced no id to refer to",
  );
});

test("lists of ids are resolved too, texts are not", () => {
  const args = { shape_ids: ["$0", ["$1"], 5], text: "$0", text_runs: [{ text: "$1" }] };
  expect(MCPEditing.resolvingReferences(args, ["a", "b"])).toEqual({
    ...args,
    shape_ids: ["a", ["b"], 5],
  });
});
