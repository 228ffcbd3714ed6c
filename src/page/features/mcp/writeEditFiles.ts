import type { MCPEditContext } from "#domain/mcp/edits/MCPEdit.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import type { NamedPictures } from "./readImages.ts";

/** Writes the files that a staged document names. Only once all are there may the document land. */
export async function writeEditFiles(
  projectId: string,
  { staged, copies }: MCPEditContext,
  pictures: NamedPictures,
): Promise<void> {
  for (const { fileName, path } of staged) {
    const picture = pictures.get(path);
    if (typeof picture !== "object") throw MCPToolError.unreadableFiles(`Could not read ${path}`);
    await host.writeProjectResource(projectId, fileName, picture.data);
  }
  if (copies.length === 0) return;
  const written = await host.copyProjectResources(projectId, copies);
  if (written.length < copies.length) {
    throw MCPToolError.failed("Some of the duplicated shapes' image files could not be copied");
  }
}
