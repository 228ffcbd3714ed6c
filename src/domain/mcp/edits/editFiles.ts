/** The files that edits ask for. */
import type { FileCopy } from "#domain/canvas/FileCopy.ts";
import type { Size } from "#domain/core/geometry.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import { MCPToolError } from "../MCPToolError.ts";
import { MCP_FILE_STAGING_HINT } from "../tools/sharedTexts.ts";
import type { MCPEditContext } from "./MCPEdit.ts";

/** The picture that an argument names, and its size. */
export function requirePicture(
  args: MCPArguments,
  key: string,
  { images }: MCPEditContext,
): { readonly path: string; readonly size: Size } {
  const path = args.requiredString(key);
  const size = images.get(path);
  if (typeof size === "object") return { path, size };
  const help = size === undefined ? `. ${MCP_FILE_STAGING_HINT}` : "";
  const why = `could not load an image from ${path}${reason(size)}${help}`;
  throw MCPToolError.invalidArgument(key, why);
}

/** What to add to a sentence about a picture that can't be used. */
export function reason(failure: string | undefined): string {
  return failure === undefined ? "" : `: ${failure}`;
}

/**
 * Plans copies of resources. A copy of what an earlier edit copies is taken from the first original,
 * which is there already.
 */
export function planCopies({ copies }: MCPEditContext, planned: readonly FileCopy[]): void {
  const originals = new Map(copies.map(({ from, to }) => [to, from]));
  copies.push(...planned.map(({ from, to }) => ({ from: originals.get(from) ?? from, to })));
}
