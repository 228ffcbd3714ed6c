import { ProjectData } from "../document/ProjectData.ts";
import type { MCPArguments } from "./MCPArguments.ts";
import { MCPToolError } from "./MCPToolError.ts";

/** The rows that a call limits itself to; undefined for all of them. */
export function requireRowIds(
  args: MCPArguments,
  data: ProjectData,
): ReadonlySet<string> | undefined {
  const ids = args.uuidArray("row_ids");
  const unknown = ids?.find((id) => !ProjectData.row(data, id));
  if (unknown !== undefined) throw MCPToolError.notFound(`Row ${unknown}`);
  return ids && new Set(ids);
}
