import type { MCPEditContext } from "#domain/mcp/edits/MCPEdit.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import type { NamedPictures } from "./readImages.ts";

/**
 * Writes the files that a staged document names. Only once all are there may the document land. `there`
 * keeps by name what each was made of, for an edit that is staged again.
 */
export async function writeEditFiles(
  projectId: string,
  { staged, copies }: MCPEditContext,
  pictures: NamedPictures,
  there: Map<string, string>,
): Promise<void> {
  for (const { fileName, path } of staged) {
    if (there.get(fileName) === path) continue;
    const picture = pictures.get(path);
    if (typeof picture !== "object") throw MCPToolError.unreadableFiles(`Could not read ${path}`);
    await host.writeProjectResource(projectId, fileName, picture.data);
    there.set(fileName, path);
  }
  const missing = copies.filter(({ from, to }) => there.get(to) !== from);
  if (missing.length === 0) return;
  const written = await host.copyProjectResources(projectId, missing);
  if (written.length < missing.length) {
    throw MCPToolError.failed("Some of the duplicated shapes' image files could not be copied");
  }
  for (const { from, to } of missing) there.set(to, from);
}
