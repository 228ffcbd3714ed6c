/** The answer to an agent's tool call. Failures are answers too. */
export interface MCPToolResult {
  readonly content: readonly MCPContent[];
  /** What the first text says, as data. Failures and pictures have none. */
  readonly structuredContent?: Readonly<Record<string, unknown>>;
  readonly isError?: boolean;
}

export type MCPContent =
  | { readonly type: "text"; readonly text: string }
  /** A PNG in Base64. */
  | { readonly type: "image"; readonly data: string; readonly mimeType: "image/png" };

export function mcpErrorResult(message: string): MCPToolResult {
  return { content: [{ type: "text", text: `Error: ${message}` }], isError: true };
}

/** An answer whose members stand as they were built; the stores' tools sort theirs. */
export function mcpResult(payload: Readonly<Record<string, unknown>>): MCPToolResult {
  const text = JSON.stringify(payload);
  return {
    content: [{ type: "text", text }],
    // This leaves out the members that are undefined.
    structuredContent: JSON.parse(text) as Readonly<Record<string, unknown>>,
  };
}
