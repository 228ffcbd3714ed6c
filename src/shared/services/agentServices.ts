import type { MCPJobOutcome, MCPJobProgress } from "#domain/mcp/jobs/MCPJobReports.ts";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { request, subscription } from "./declare.ts";
import type { ExportSession } from "./exportServices.ts";

/** What the page needs to serve AI agents, and what its settings say of their server. */
export const agentServices = {
  /** Begins work that may outlive its call. The answer's data has the job's id under "job_id". */
  beginMcpJob: request<(callId: string, total: number) => MCPToolResult>(2),
  updateMcpJob: request<(jobId: string, progress: MCPJobProgress) => void>(2),
  /** Gives the job's last status. */
  finishMcpJob: request<(jobId: string, outcome: MCPJobOutcome) => MCPToolResult>(2),
  /** Receives the id of a job that is to end. */
  onMcpJobCancel: subscription<string>(),

  /** The content of a file that the running call named, by its absolute path. */
  readMcpFile: request<(callId: string, path: string) => Uint8Array>(2),
  /** An export into the folder that the running call named, or into one that agents can fetch. */
  beginMcpExport:
    request<(callId: string, rootFolderName: string, folderPath?: string) => McpExportSession>(3),

  mcpStatus: request<() => MCPServerStatus>(0),
  onMcpStatus: subscription<MCPServerStatus>(),
  /** Answers once the server has started or stopped. */
  setMcpEnabled: request<(enabled: boolean) => void>(1),
  /** The old token stops working. */
  regenerateMcpToken: request<() => void>(0),
  /** Copies what connects an agent: a configuration to paste, or words that tell it what to do. */
  copyMcpSetup: request<(kind: "configuration" | "prompt") => void>(1),
};

export interface McpExportSession extends ExportSession {
  /** Where agents fetch the export's files; absent when they named the folder. */
  readonly downloadBaseUrl?: string | undefined;
}

export interface MCPServerStatus {
  /** The user's switch. */
  readonly enabled: boolean;
  readonly state: "stopped" | "starting" | "running" | "failed";
  readonly url: string;
  /** Why the start failed. */
  readonly error?: string | undefined;
  readonly hasToken: boolean;
  /** What its user should know or do. */
  readonly notice?: MCPServerNotice | undefined;
}

/**
 * "keyringAsks": the token is awaited from a keyring that may be asking for its password.
 * "temporaryToken": the token can't be kept, and ends with this run. "portTaken": another program gets
 * what agents send, the token included.
 */
export type MCPServerNotice = "keyringAsks" | "temporaryToken" | "portTaken";
