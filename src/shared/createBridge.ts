/*
 * Builds the frozen object through which the page reaches the host, turning the service table into
 * functions that send a request, send a notice or subscribe, over one shared line. Nested tables
 * become nested frozen objects. Menu commands, close requests and agent calls are handled apart:
 * their subscriptions start as soon as the bridge is made, and closures hold or answer what
 * arrives before the page has set its handlers.
 */
import { failureText } from "#domain/core/failureText.ts";
import { mcpErrorResult, type MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import type { MCPToolCall } from "./MCPToolCall.ts";
import type { CloseAnswer } from "./CloseAnswer.ts";
import type { Host } from "./Host.ts";
import { type bridgeServices, hostServices } from "./HostChannel.ts";
import { type AnyService, isService, type ServiceTable } from "./services/declare.ts";

/** The page's end of the line to the host. */
export interface HostLine {
  request(name: string, values: readonly unknown[]): Promise<unknown>;
  notify(name: string, values: readonly unknown[]): void;
  subscribe(name: string, listener: (value: unknown) => void): () => void;
}

const MCP_STARTUP_WAIT_MS = 15_000;

/**
 * Makes the page's `host`. The handlers for closing and for agents stay in here, so that the host
 * gets an answer also before the page is ready.
 */
export function createBridge(line: HostLine, platform: string): Host {
  // Later entries win over the spread ones, so the `onMenuCommand` that keeps early commands
  // replaces the plain subscription of that name.
  return Object.freeze({
    ...members(line, hostServices, ""),
    platform,
    onMenuCommand: menuCommands(line),
    setCloseHandler: closeAnswers(line),
    setMcpHandler: agentReplies(line),
  }) as Host;
}

function members(line: HostLine, services: ServiceTable, group: string): Record<string, unknown> {
  // The group grows by one name and a dot per level: "save" in a table "project" is sent as
  // "project.save".
  return Object.fromEntries(
    Object.entries(services).map(([name, service]) => [
      name,
      isService(service)
        ? member(line, group + name, service)
        : Object.freeze(members(line, service, `${group}${name}.`)),
    ]),
  );
}

function member(line: HostLine, name: string, service: AnyService): unknown {
  if (service.kind === "subscription") {
    return (handler: (value: unknown) => void) =>
      line.subscribe(name, (value) => {
        handler(value);
      });
  }
  // With a `valueCount` of 2, a third argument is dropped; a missing one isn't filled in.
  const { kind, valueCount } = service;
  return kind === "request"
    ? (...values: unknown[]) => line.request(name, values.slice(0, valueCount))
    : (...values: unknown[]) => {
        line.notify(name, values.slice(0, valueCount));
      };
}

/** The menu bar stands before the screens do: what is chosen until then waits for who listens first. */
function menuCommands(line: HostLine): Host["onMenuCommand"] {
  const name: keyof typeof hostServices = "onMenuCommand";
  const early: string[] = [];
  const stop = line.subscribe(name, (command) => early.push(command as string));
  return (handler) => {
    stop();
    // `splice(0)` empties the list while handing it over, so a later listener doesn't get the same
    // commands again.
    for (const command of early.splice(0)) handler(command);
    return line.subscribe(name, (command) => {
      handler(command as string);
    });
  };
}

function closeAnswers(line: HostLine): Host["setCloseHandler"] {
  let handler: (() => Promise<CloseAnswer>) | undefined;
  const answer = async (): Promise<CloseAnswer> => {
    if (!handler) return true;
    try {
      // The `await` keeps a rejected promise inside the `try`; without it the host would get no
      // answer.
      return await handler();
    } catch (error) {
      console.error("Saving before the window closes failed", error);
      return false;
    }
  };
  line.subscribe(nameOf("onCloseRequest"), () => {
    void answer().then((given) => {
      line.notify(nameOf("closeAnswer"), [given]);
    });
  });
  return (next) => {
    handler = next;
  };
}

function agentReplies(line: HostLine): Host["setMcpHandler"] {
  let handler: ((call: MCPToolCall) => Promise<MCPToolResult>) | undefined;
  let waiting: MCPToolCall[] = [];
  const reply = (call: MCPToolCall, result: MCPToolResult): void => {
    line.notify(nameOf("agentReply"), [call.callId, result]);
  };
  const run = async (call: MCPToolCall, runCall: NonNullable<typeof handler>): Promise<void> => {
    try {
      reply(call, await runCall(call));
    } catch (error) {
      reply(call, mcpErrorResult(failureText(error)));
    }
  };

  line.subscribe(nameOf("onAgentCall"), (value) => {
    const call = value as MCPToolCall;
    if (handler) {
      void run(call, handler);
      return;
    }
    waiting.push(call);
    setTimeout(() => {
      // A call still in the list is unanswered. One that a handler took over is gone from it, so
      // it gets no second reply, even if it runs longer than the wait.
      if (!waiting.includes(call)) return;
      waiting = waiting.filter((other) => other !== call);
      reply(call, mcpErrorResult("Zentarro isn't ready; retry in a moment"));
    }, MCP_STARTUP_WAIT_MS);
  });
  return (next) => {
    handler = next;
    // Without a handler, waiting calls stay queued until one is set or their time runs out.
    if (!next) return;
    const calls = waiting;
    waiting = [];
    // Calls start in the order they came, without waiting for each other.
    for (const call of calls) void run(call, next);
  };
}

/** A message's name is its service's key. */
function nameOf(service: keyof typeof bridgeServices): string {
  return service;
}
