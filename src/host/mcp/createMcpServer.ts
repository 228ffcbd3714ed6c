import type { Server } from "node:http";
import path from "node:path";
import { setTimeout as sleep } from "node:timers/promises";
import { createSerialQueue } from "#domain/core/createSerialQueue.ts";
import { failureText } from "#domain/core/failureText.ts";
import { unlessAborted } from "#domain/core/unlessAborted.ts";
import { isMCPToolName } from "#domain/mcp/MCPToolCatalog.ts";
import { mcpErrorResult, type MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { TOOL_TABLE } from "#domain/mcp/tools/toolTable.ts";
import { isJobTool } from "#domain/mcp/tools/jobTools.ts";
import type { MCPServerNotice, MCPServerStatus } from "#shared/services/agentServices.ts";
import { hasCode } from "../files/hasCode.ts";
import { KeyringFailure } from "../secrets/KeyringFailure.ts";
import type { SecretCipher } from "../secrets/SecretCipher.ts";
import { AccessToken } from "./AccessToken.ts";
import { CallsInFlight } from "./CallsInFlight.ts";
import { createMcpFileTransfer, type McpFileTransfer } from "./createMcpFileTransfer.ts";
import { createRequestHandler, MCP_ROUTE } from "./createRequestHandler.ts";
import { listenLocally, stopListening } from "./listenLocally.ts";
import type { Caller } from "./jsonRpc.ts";
import { McpSettings } from "./McpSettings.ts";
import { MCPJobStore } from "./MCPJobStore.ts";
import { PatientExports } from "./PatientExports.ts";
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
  /** A project was saved: what was exported before doesn't show it as it is. */
  projectSaved(): void;
  /** Reads the settings, and starts where they say so. */
  load(): Promise<void>;
  setEnabled(enabled: boolean): Promise<void>;
  regenerateToken(): Promise<void>;
  /** Has the access token before the first start does. Fails when the kept one can't be read. */
  ensureToken(): Promise<void>;
  /** Stops for good: jobs are cancelled, too. */
  stop(): Promise<void>;
  agentPrompt(): string;
  configurationJson(): string;
}

const DEFAULT_MCP_PORT = 8722;
/** A keyring that takes longer is asking its user. */
const KEYRING_ANSWER_MS = 500;

export function createMcpServer(options: McpServerOptions): McpServer {
  const { version, release, portOverride, forward, onStatus } = options;
  const folder = path.dirname(options.file);
  const settings = new McpSettings(options.file);
  const token = new AccessToken(path.join(folder, "mcp-token.bin"), options.cipher);
  const jobs = new MCPJobStore();
  const calls = new CallsInFlight();
  const exports = new PatientExports();
  const port = (): number => portOverride ?? settings.port ?? DEFAULT_MCP_PORT;
  const files = createMcpFileTransfer(path.join(folder, "Cache"), port);
  const handler = createRequestHandler({
    version,
    files,
    callTool,
    giveUp: (requestId) => calls.giveUp(requestId),
    token: () => token.value,
  });

  let listener: Server | undefined;
  let state: MCPServerStatus["state"] = "stopped";
  let startFailure: unknown;
  let isKeyringAsking = false;
  /** Ends the wait for a keyring whose user has other wishes by now. */
  let patience = new AbortController();

  const url = (): string => `http://127.0.0.1:${port()}${MCP_ROUTE}`;
  const isEnabled = (): boolean => settings.enabled ?? !release;
  const status = (): MCPServerStatus => ({
    enabled: isEnabled(),
    state,
    url: url(),
    error: state === "failed" ? startFailureText() : undefined,
    hasToken: token.exists,
    notice: notice(),
  });
  const startFailureText = (): string =>
    startFailure instanceof KeyringFailure
      ? startFailure.message
      : `Could not start on port ${port()}: ${failureText(startFailure)}`;
  const notice = (): MCPServerNotice | undefined => {
    if (isKeyringAsking) return "keyringAsks";
    if (hasCode(startFailure, "EADDRINUSE")) return "portTaken";
    return token.isTemporary ? "temporaryToken" : undefined;
  };
  const enter = (next: MCPServerStatus["state"], failure?: unknown): void => {
    state = next;
    startFailure = failure;
    onStatus(status());
  };

  async function callTool(
    name: string,
    args: Arguments | undefined,
    { requestId, isConnected }: Caller,
  ): Promise<MCPToolResult> {
    const answer = async (callId: string): Promise<MCPToolResult> => {
      if (isJobTool(name)) return runJobControl(name, args, jobs);
      const run = (): Promise<MCPToolResult> => forward(callId, name, args);
      if (name === "export_project") {
        const isHeard = (): boolean => isConnected() && !calls.isGivenUp(callId);
        return await exports.answer(args ?? {}, isHeard, run);
      }
      if (isMCPToolName(name) && !TOOL_TABLE[name].hints.readOnlyHint) exports.forget();
      return await run();
    };
    try {
      return await calls.run(name, args, requestId, answer);
    } catch (error) {
      return mcpErrorResult(failureText(error));
    }
  }

  async function start(signal: AbortSignal): Promise<void> {
    if (listener) return;
    try {
      enter("starting");
      await readyToken(signal);
      await files.clear();
      listener = await listenLocally(port(), handler.handle, handler.handleExpectation);
      enter("running");
    } catch (error) {
      // The order that ended the wait follows.
      if (!signal.aborted) enter("failed", error);
    }
  }

  async function readyToken(signal: AbortSignal): Promise<void> {
    const ready = token.ensure();
    if (await Promise.race([ready.then(() => true), sleep(KEYRING_ANSWER_MS, false)])) return;
    const tell = (isAsking: boolean): void => {
      isKeyringAsking = isAsking;
      onStatus(status());
    };
    tell(true);
    await unlessAborted(ready, signal).finally(() => tell(false));
  }

  async function stop(): Promise<void> {
    const stopped = listener;
    listener = undefined;
    if (stopped) await stopListening(stopped);
    enter("stopped");
  }

  /** The token leaves the settings in every case, also when it can't be kept in a better place. */
  async function takeOverReadableToken(signal: AbortSignal): Promise<void> {
    const { readableToken } = settings;
    if (readableToken === undefined) return;
    if (readableToken) token.adopt(readableToken);
    if (token.isTemporary) await readyToken(signal).catch(logFailure);
    await settings.removeReadableToken().catch(logFailure);
  }

  /** One after another, so that no stale stop meets a fresh start. */
  const queue = createSerialQueue();
  const inTurn = (step: (signal: AbortSignal) => Promise<void>): Promise<void> => {
    const { signal } = patience;
    return queue(() => step(signal));
  };
  const logged = (step: (signal: AbortSignal) => Promise<void>): Promise<void> =>
    inTurn(step).catch(logFailure);
  const stopWaiting = (): void => {
    patience.abort(new Error("The server was switched off"));
    patience = new AbortController();
  };

  return {
    jobs,
    files,
    status,
    callName: (callId) => calls.nameOf(callId),
    allows: (callId, text): text is string => calls.names(callId, text),
    projectSaved: () => exports.forgetEnded(),
    agentPrompt: () => agentPrompt(url(), token.value),
    configurationJson: () => configurationJson(url(), token.value),

    load: () =>
      logged(async (signal) => {
        await settings.load();
        await token.find();
        await takeOverReadableToken(signal);
        if (isEnabled()) await start(signal);
      }),
    setEnabled: (enabled) => {
      if (!enabled) stopWaiting();
      return logged(async (signal) => {
        // The switch does its work also when it can't be remembered.
        await settings.setEnabled(enabled).catch(logFailure);
        if (!enabled) jobs.cancelAll();
        await (enabled ? start(signal) : stop());
      });
    },
    regenerateToken: () =>
      logged(async (signal) => {
        await token.forget();
        // One that couldn't start tries again: another program may have had its port, and the token.
        const wasOn = state !== "stopped";
        await stop();
        await (wasOn ? start(signal) : readyToken(signal));
        onStatus(status());
      }),
    ensureToken: () =>
      inTurn(async (signal) => {
        if (token.value !== undefined) return;
        await readyToken(signal);
        onStatus(status());
      }),
    stop: () => {
      stopWaiting();
      return logged(async () => {
        jobs.cancelAll();
        await stop();
      });
    },
  };
}

function logFailure(error: unknown): void {
  console.error("MCP server", error);
}
