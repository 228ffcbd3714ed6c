import type { Server } from "node:http";
import path from "node:path";
import { createSerialQueue } from "#domain/core/createSerialQueue.ts";
import { failureText } from "#domain/core/failureText.ts";
import { mcpErrorResult, type MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { isJobTool } from "#domain/mcp/tools/jobTools.ts";
import type { MCPServerStatus } from "#shared/services/agentServices.ts";
import type { SecretCipher } from "../secrets/SecretCipher.ts";
import { AccessToken } from "./AccessToken.ts";
import { CallsInFlight } from "./CallsInFlight.ts";
import { createMcpFileTransfer, type McpFileTransfer } from "./createMcpFileTransfer.ts";
import { createRequestHandler, MCP_ROUTE } from "./createRequestHandler.ts";
import { listenLocally, stopListening } from "./listenLocally.ts";
import { McpSettings } from "./McpSettings.ts";
import { MCPJobStore } from "./MCPJobStore.ts";
import { runJobControl } from "./runJobControl.ts";
import { agentPrompt, configurationJson } from "./setupTexts.ts";

type Arguments = Readonly<Record<string, unknown>>;

export interface McpServerOptions {
  /** "mcp.json" in the per-user folder. The token's file and "Cache" lie beside it. */
  readonly file: string;
  readonly version: string;
  /** An installed build is off until the user switches it on. */
  readonly release: boolean;
  readonly portOverride?: number | undefined;
  readonly cipher: SecretCipher;
  /** Runs a call in the window. */
  readonly forward: (callId: string, name: string, args?: Arguments) => Promise<MCPToolResult>;
  readonly onStatus: (status: MCPServerStatus) => void;
}

/** The server through which AI agents use the application. What changes it never fails. */
export interface McpServer {
  readonly jobs: MCPJobStore;
  readonly files: McpFileTransfer;
  status(): MCPServerStatus;
  /** The tool of a call that waits for its answer. */
  callName(callId: unknown): string | undefined;
  /** Whether such a call named exactly this path. */
  allows(callId: unknown, path: unknown): path is string;
  /** Reads the settings, and starts where they say so. */
  load(): Promise<void>;
  setEnabled(enabled: boolean): Promise<void>;
  regenerateToken(): Promise<void>;
  /** Makes the access token before the first start does. Fails when it can't be kept. */
  ensureToken(): Promise<void>;
  /** For good: jobs are cancelled too. */
  stop(): Promise<void>;
  agentPrompt(): string;
  configurationJson(): string;
}

const DEFAULT_MCP_PORT = 8722;

export function createMcpServer(options: McpServerOptions): McpServer {
  const { version, release, portOverride, forward, onStatus } = options;
  const folder = path.dirname(options.file);
  const settings = new McpSettings(options.file);
  const token = new AccessToken(path.join(folder, "mcp-token.bin"), options.cipher);
  const jobs = new MCPJobStore();
  const calls = new CallsInFlight();
  const port = (): number => portOverride ?? settings.port ?? DEFAULT_MCP_PORT;
  const files = createMcpFileTransfer(path.join(folder, "Cache"), port);
  const handler = createRequestHandler({ version, files, callTool, token: () => token.value });

  let listener: Server | undefined;
  let state: MCPServerStatus["state"] = "stopped";
  let startFailure: string | undefined;

  const url = (): string => `http://127.0.0.1:${port()}${MCP_ROUTE}`;
  const isEnabled = (): boolean => settings.enabled ?? !release;
  const status = (): MCPServerStatus => ({
    enabled: isEnabled(),
    state,
    url: url(),
    error: startFailure,
    hasToken: token.value !== undefined,
  });
  const enter = (next: MCPServerStatus["state"], failure?: string): void => {
    state = next;
    startFailure = failure;
    onStatus(status());
  };

  async function callTool(name: string, args: Arguments | undefined): Promise<MCPToolResult> {
    try {
      return await calls.run(name, args, async (callId) =>
        isJobTool(name) ? runJobControl(name, args, jobs) : forward(callId, name, args),
      );
    } catch (error) {
      return mcpErrorResult(failureText(error));
    }
  }

  async function start(): Promise<void> {
    if (listener) return;
    try {
      await token.ensure();
      await files.clear();
      enter("starting");
      listener = await listenLocally(port(), handler.handle, handler.handleExpectation);
      enter("running");
    } catch (error) {
      enter("failed", `Could not start on port ${port()}: ${failureText(error)}`);
    }
  }

  async function stop(): Promise<void> {
    const stopped = listener;
    listener = undefined;
    if (stopped) await stopListening(stopped);
    enter("stopped");
  }

  /** One after another, so that no stale stop meets a fresh start. */
  const queue = createSerialQueue();
  const inTurn = (step: () => Promise<void>): Promise<void> => queue(step).catch(logFailure);

  return {
    jobs,
    files,
    status,
    callName: (callId) => calls.nameOf(callId),
    allows: (callId, text): text is string => calls.names(callId, text),
    agentPrompt: () => agentPrompt(url(), token.value),
    configurationJson: () => configurationJson(url(), token.value),

    load: () =>
      inTurn(async () => {
        await settings.load();
        await token.load();
        await takeOverReadableToken(settings, token);
        if (isEnabled()) await start();
      }),
    setEnabled: (enabled) =>
      inTurn(async () => {
        // The switch does its work also when it can't be remembered.
        await settings.setEnabled(enabled).catch(logFailure);
        if (!enabled) jobs.cancelAll();
        await (enabled ? start() : stop());
      }),
    regenerateToken: () =>
      inTurn(async () => {
        await token.forget();
        const wasListening = listener !== undefined;
        await stop();
        await (wasListening ? start() : token.ensure());
        onStatus(status());
      }),
    ensureToken: () =>
      queue(async () => {
        if (token.value) return;
        await token.ensure();
        onStatus(status());
      }),
    stop: () =>
      inTurn(async () => {
        jobs.cancelAll();
        await stop();
      }),
  };
}

/** Out of the settings in every case, also when it can't be kept in a better place. */
async function takeOverReadableToken(settings: McpSettings, token: AccessToken): Promise<void> {
  const { readableToken } = settings;
  if (readableToken === undefined) return;
  if (!token.value && readableToken) await token.adopt(readableToken).catch(logFailure);
  await settings.removeReadableToken().catch(logFailure);
}

function logFailure(error: unknown): void {
  console.error("MCP server", error);
}
