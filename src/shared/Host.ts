import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import type { MCPToolCall } from "./MCPToolCall.ts";
import type { CloseAnswer } from "./CloseAnswer.ts";
import type { hostServices } from "./HostChannel.ts";
import type { NoticeService, RequestService, SubscriptionService } from "./services/declare.ts";
import type { WebHost } from "./WebHost.ts";

/** The page's only way to the host: its global `host`. */
export type Host = PageClient<typeof hostServices> & {
  /** The operating system, as Node names it; "web" in a browser. */
  readonly platform: string;
  /** Only the web edition has it. */
  readonly web?: WebHost | undefined;
  /** The function that saves before the window closes. */
  setCloseHandler(handler?: () => Promise<CloseAnswer>): void;
  /** The function that runs the calls of AI agents. */
  setMcpHandler(handler?: (call: MCPToolCall) => Promise<MCPToolResult>): void;
};

type PageClient<Services> = { readonly [Name in keyof Services]: PageMember<Services[Name]> };

type PageMember<Service> =
  Service extends RequestService<infer S>
    ? S extends (...values: infer Values) => infer Answer
      ? (...values: Values) => Promise<Answer>
      : never
    : Service extends NoticeService<infer S>
      ? S extends (...values: infer Values) => unknown
        ? (...values: Values) => void
        : never
      : Service extends SubscriptionService<infer Value>
        ? (handler: (value: Value) => void) => () => void
        : PageClient<Service>;
