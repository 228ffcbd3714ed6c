import type { MCPArguments } from "../MCPArguments.ts";
import { MCPToolError } from "../MCPToolError.ts";

/** What agents change in a store, they must confirm. The text says what the call would do. */
export function requireConfirmation(args: MCPArguments, consequence?: string): void {
  if (args.bool("confirm") === true) return;
  const why = consequence === undefined ? "must be true" : `must be true: ${consequence}`;
  throw MCPToolError.invalidArgument("confirm", why);
}
