import { NEW_ROW_DEFAULTS } from "#domain/canvas/NewRowDefaults.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { MCPEdit, MCPEditContext } from "#domain/mcp/edits/MCPEdit.ts";
import { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPArgumentValidator } from "#domain/mcp/MCPArgumentValidator.ts";
import { MCPEditing } from "#domain/mcp/MCPEditing.ts";
import { MCPToolCatalog } from "#domain/mcp/MCPToolCatalog.ts";
import type { MCPEditingToolName } from "#domain/mcp/tools/toolTable.ts";

/** Serves edits without a page: every text is 100 high. */
export function makeEditContext(fields: Partial<MCPEditContext> = {}): MCPEditContext {
  // The lists are new at each call, so edits share staged files and copies only if a test passes
  // them one context. The given fields come last and replace the defaults.
  return {
    fonts: new Set(["Inter"]),
    images: new Map(),
    svgPresets: [
      { id: "Shape 1", content: '<svg viewBox="0 0 300 600"><path d="M0 0h9v9z"/></svg>' },
    ],
    newRowDefaults: NEW_ROW_DEFAULTS,
    // No word is ever reported as parted; a test about that brings its own measureText.
    measureText: () => ({ height: 100, partedWords: 0 }),
    naturalLineHeight: () => 80,
    staged: [],
    copies: [],
    ...fields,
  };
}

/** Runs an editing tool as an agent's call does: checked against its schema first. */
export function edit(
  data: ProjectData,
  tool: MCPEditingToolName,
  args: Readonly<Record<string, unknown>>,
  context = makeEditContext(),
): MCPEdit {
  const schema = MCPToolCatalog.inputSchema(tool);
  MCPArgumentValidator.validate(args, schema);
  return MCPEditing.apply(tool, new MCPArguments(args, schema), data, context);
}
