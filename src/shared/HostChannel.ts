import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import type { MCPToolCall } from "./MCPToolCall.ts";
import { agentServices } from "./services/agentServices.ts";
import { appStoreConnectServices } from "./services/appStoreConnectServices.ts";
import { notice, subscription } from "./services/declare.ts";
import { exportServices } from "./services/exportServices.ts";
import { googlePlayServices } from "./services/googlePlayServices.ts";
import { projectServices } from "./services/projectServices.ts";
import { shellServices } from "./services/shellServices.ts";

/** Answered by the bridge itself, through the two handlers that the page sets. */
export const bridgeServices = {
  onCloseRequest: subscription<void>(),
  closeAnswer: notice<(answer: unknown) => void>(1),
  onAgentCall: subscription<MCPToolCall>(),
  agentReply: notice<(callId: string, result: MCPToolResult) => void>(2),
};

/** The services that the page reaches as members of `host`. */
export const hostServices = {
  ...projectServices,
  ...shellServices,
  ...exportServices,
  ...agentServices,
  googlePlay: googlePlayServices,
  appStoreConnect: appStoreConnectServices,
};

/**
 * Everything that crosses between page and host. A service's key is its message's name; that of a
 * service in a group is the group's key, a dot and its own.
 */
export const HostChannel = { ...hostServices, ...bridgeServices };
