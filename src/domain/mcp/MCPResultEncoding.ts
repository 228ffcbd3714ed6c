import { isJsonRecord, type JsonValue } from "../core/json.ts";
import type { MCPToolResult } from "./MCPToolResult.ts";

/** What a handler fills in: members that don't apply may be undefined. */
export type MCPPayload = Readonly<Record<string, unknown>>;

/**
 * Answers whose text doesn't depend on the order in which a handler filled them: keys are sorted at
 * every level, and members that are undefined are left out.
 */
export const MCPResultEncoding = { value: encoded, result };

function result(payload: MCPPayload): MCPToolResult {
  const structuredContent = encoded(payload) as MCPPayload;
  return {
    content: [{ type: "text", text: JSON.stringify(structuredContent) }],
    structuredContent,
  };
}

/** Takes any tree of JSON values. */
function encoded(value: unknown): JsonValue {
  if (Array.isArray(value)) return value.map(encoded);
  if (!isJsonRecord(value)) return value as JsonValue;
  const members = Object.keys(value)
    .filter((key) => value[key] !== undefined)
    .sort()
    .map((key) => [key, encoded(value[key])] as const);
  return Object.fromEntries(members);
}
