/** Of an AI agent, as it crosses from the host to the page. */
export interface MCPToolCall {
  readonly callId: string;
  readonly name: string;
  readonly arguments?: Readonly<Record<string, unknown>>;
}
