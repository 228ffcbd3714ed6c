import type { Schema } from "./Schema.ts";
import { appStoreUploadTools } from "./tools/appStoreUploadTools.ts";
import { batchTools } from "./tools/batchTools.ts";
import { experimentTools } from "./tools/experimentTools.ts";
import { jobTools } from "./tools/jobTools.ts";
import { languageTools } from "./tools/languageTools.ts";
import { listingTools } from "./tools/listingTools.ts";
import { outputTools } from "./tools/outputTools.ts";
import { playTools } from "./tools/playTools.ts";
import { projectTools } from "./tools/projectTools.ts";
import { rowTools } from "./tools/rowTools.ts";
import { shapeTools } from "./tools/shapeTools.ts";
import {
  type MCPEditingToolName,
  type MCPToolName,
  TOOL_TABLE,
  type ToolEntry,
  type ToolHints,
} from "./tools/toolTable.ts";

/** A tool as agents are told of it, its members in this order. */
export interface MCPTool {
  readonly name: MCPToolName;
  readonly description: string;
  readonly inputSchema: Schema;
  readonly annotations: ToolHints;
}

/** What the server is called in the agents' configurations. */
export const MCP_SERVER_NAME = "zentarro";

/** The tools that agents may call. Agents read the texts word for word: change them with care. */
export const MCPToolCatalog = { tools, inputSchema };

const DEFINITIONS = {
  ...projectTools,
  ...outputTools,
  ...rowTools,
  ...shapeTools,
  ...languageTools,
  ...batchTools,
  ...listingTools,
  ...appStoreUploadTools,
  ...experimentTools,
  ...playTools,
  ...jobTools,
} satisfies Readonly<Record<MCPToolName, Pick<MCPTool, "description" | "inputSchema">>>;

/** Each tool that is described here has its place there. */
const ENTRIES: Readonly<Record<keyof typeof DEFINITIONS, ToolEntry>> = TOOL_TABLE;

function tools(): MCPTool[] {
  return (Object.keys(TOOL_TABLE) as MCPToolName[]).map((name) => ({
    name,
    description: DEFINITIONS[name].description,
    inputSchema: DEFINITIONS[name].inputSchema,
    annotations: ENTRIES[name].hints,
  }));
}

function inputSchema(name: string): Schema {
  if (!isMCPToolName(name)) throw new Error(`${name} has no input schema`);
  return DEFINITIONS[name].inputSchema;
}

export function isMCPToolName(name: string): name is MCPToolName {
  return Object.hasOwn(TOOL_TABLE, name);
}

export const EDITING_TOOLS = (Object.keys(TOOL_TABLE) as MCPToolName[]).filter(isEditingTool);

/** Whether the tool is one edit, which a batch may hold. */
export function isEditingTool(name: string): name is MCPEditingToolName {
  return editActionName(name) !== undefined;
}

/** The name of the undo step that an editing tool makes. */
export function editActionName(name: MCPEditingToolName): string;
export function editActionName(name: string): string | undefined;
export function editActionName(name: string): string | undefined {
  return isMCPToolName(name) ? ENTRIES[name].undoStep : undefined;
}
