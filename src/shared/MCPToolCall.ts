/** What an AI agent asks for, as it crosses from the host to the page. */
export interface MCPToolCall {
  readonly callId: string;
  readonly name: string;
  readonly arguments?: Readonly<Record<string, unknown>>;
}
