import type { LocaleState } from "#domain/document/LocaleState.ts";
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";

/** The language that a call names, which the project must have. */
export function requireLocale(args: MCPArguments, state: LocaleState): string | undefined {
  const code = args.string("locale");
  if (code !== undefined && !state.locales.some((locale) => locale.code === code)) {
    throw MCPToolError.notFound(`Locale ${code}`);
  }
  return code;
}
