import { withSameIds } from "#domain/core/newId.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { MCPArguments } from "../MCPArguments.ts";
import { MCPEditing } from "../MCPEditing.ts";
import { MCPToolCatalog } from "../MCPToolCatalog.ts";
import { MCPToolError } from "../MCPToolError.ts";
import type { MCPEditingToolName } from "../tools/toolTable.ts";
import type { MCPEdit, MCPEditContext, MCPEditResult } from "./MCPEdit.ts";

export interface EditOperation {
  readonly tool: MCPEditingToolName;
  readonly args: MCPArguments;
}

export interface StagedEdits {
  readonly data: ProjectData;
  /** One for each operation. */
  readonly results: readonly MCPEditResult[];
}

export type StageEdits = (document: ProjectData, context: MCPEditContext) => Promise<StagedEdits>;

/** One operation, which gives what it adds the same ids each time that it is staged. */
export function singleEdit({ tool, args }: EditOperation): StageEdits {
  const apply = withSameIds(MCPEditing.apply);
  return async (document, context) => {
    const { data, result } = apply(tool, args, document, context);
    return { data, results: [result] };
  };
}

/**
 * The same for operations that may refer to each other. A failure tells which of them it was. There may
 * be thousands, each with a text to measure: `pause` is awaited before each.
 */
export function batchEdit(
  operations: readonly EditOperation[],
  pause: () => Promise<void>,
): StageEdits {
  const edits = operations.map(() => withSameIds(applyInBatch));
  return async (document, context) => {
    const results: MCPEditResult[] = [];
    const produced: (string | undefined)[] = [];
    let data = document;
    for (const [index, operation] of operations.entries()) {
      await pause();
      const edit = edits[index]!(operation, index, produced, data, context);
      data = edit.data;
      results.push(edit.result);
      produced.push(MCPEditing.producedId(edit.result));
    }
    return { data, results };
  };
}

function applyInBatch(
  { tool, args }: EditOperation,
  index: number,
  produced: readonly (string | undefined)[],
  data: ProjectData,
  context: MCPEditContext,
): MCPEdit {
  try {
    const resolved = MCPEditing.resolvingReferences(args.raw, produced);
    const reader = new MCPArguments(resolved, MCPToolCatalog.inputSchema(tool));
    return MCPEditing.apply(tool, reader, data, context);
  } catch (error) {
    throw error instanceof MCPToolError ? error.inOperation(index, tool) : error;
  }
}
