/*
 * Drives both sides of the bridge in one process: the page's side through `window.host`, the
 * host's through handlers and notices. Each test gets a new shell and window, so no handler or
 * waiting message carries over to the next.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { ScriptedShell, type ScriptedWindow } from "#test/ScriptedShell.ts";
import { handleServices, sendNotice } from "#host/handleServices.ts";
import { mcpErrorResult } from "#domain/mcp/MCPToolResult.ts";

let shell: ScriptedShell;
let window: ScriptedWindow;
beforeEach(() => {
  shell = new ScriptedShell("/nowhere");
  window = shell.openWindow();
});

test("a service carries its values to the host, absent ones and bytes included", async () => {
  const received = vi.fn();
  handleServices(shell, {
    saveShowcaseSettings: (...values) => {
      received(...values);
    },
    loadShowcaseSettings: () => ({ config: null, background: new Uint8Array([7, 8]) }),
  });
  // The cast lets the test pass more values than the service's type allows.
  const save = window.host.saveShowcaseSettings as (...values: unknown[]) => Promise<void>;
  // The service takes two values: the third is dropped, and the handler gets the window in its
  // place.
  await save("{}", undefined, "one too many");
  await save("{}", null);
  await save("\u0000", new Uint8ClampedArray([1, 2, 3]));
  // The received bytes stand in for themselves in the comparison below, which so checks only the
  // values around them; their content is compared afterwards as plain numbers.
  const bytes = received.mock.calls[2]?.[1] as Uint8Array;
  expect(received.mock.calls).toEqual([
    ["{}", undefined, window],
    ["{}", null, window],
    ["\u0000", bytes, window],
  ]);
  expect([...bytes]).toEqual([1, 2, 3]);
  expect((await window.host.loadShowcaseSettings()).background?.at(1)).toBe(8);
});

test("a refusal reaches the page with its sentence", async () => {
  handleServices(shell, {
    readProject: () => {
      // Thrown synchronously in the handler, yet the page sees a rejected promise.
      throw new Error("Invalid project id");
    },
  });
  await expect(window.host.readProject("x")).rejects.toThrow("Invalid project id");
});

test("a subscription that ended hears nothing more, others do", () => {
  const first = vi.fn();
  const second = vi.fn();
  const stop = window.host.onMenuCommand(first);
  window.host.onMenuCommand(second);
  sendNotice(window, "onMenuCommand", "undo");
  stop();
  sendNotice(window, "onMenuCommand", "redo");
  expect(first.mock.calls).toEqual([["undo"]]);
  expect(second.mock.calls).toEqual([["undo"], ["redo"]]);
});

test("a menu command that comes before the page listens waits for the first listener", () => {
  // Nobody listens yet, so the command is kept. The first listener takes it, and the second hears
  // only what is sent later.
  sendNotice(window, "onMenuCommand", "newProject");
  const first = vi.fn();
  const second = vi.fn();
  window.host.onMenuCommand(first);
  window.host.onMenuCommand(second);
  sendNotice(window, "onMenuCommand", "help");
  expect(first.mock.calls).toEqual([["newProject"], ["help"]]);
  expect(second.mock.calls).toEqual([["help"]]);
});

describe("a close request", () => {
  // Without a handler there is nothing to save, so the answer is true; a handler that rejects
  // counts as a failed save and answers false.
  test.each([
    ["without a handler", undefined, true],
    ["with everything saved", async () => true, true],
    ["with a failed handler", async () => Promise.reject(new Error("disk full")), false],
  ])("%s", async (_, handler, saved) => {
    vi.spyOn(console, "error").mockImplementation(() => undefined);
    const answer = vi.fn();
    handleServices(shell, { closeAnswer: answer });
    window.host.setCloseHandler(handler);
    sendNotice(window, "onCloseRequest", undefined);
    // The answer comes only after the handler's promise settles, hence the polling.
    await expect.poll(() => answer).toHaveBeenCalledWith(saved, window);
  });
});

describe("an agent's call", () => {
  const ask = (callId: string): void => {
    sendNotice(window, "onAgentCall", { callId, name: "list_projects" });
  };
  let reply = vi.fn();
  beforeEach(() => {
    // Fake time must be on before a call is sent, or its waiting limit would run on the real
    // clock.
    vi.useFakeTimers();
    reply = vi.fn();
    handleServices(shell, { agentReply: reply });
    return () => vi.useRealTimers();
  });

  test("waits for the page to be ready, and then starts beside the others", async () => {
    ask("a");
    ask("b");
    // Still one second short of the 15 after which a waiting call is given up.
    await vi.advanceTimersByTimeAsync(14_000);
    const started: string[] = [];
    window.host.setMcpHandler(async ({ callId }) => {
      started.push(callId);
      if (callId === "a") throw new Error("no");
      return { content: [] };
    });
    // Checked without awaiting anything: both calls start as soon as the handler is set, and "b"
    // doesn't wait for the outcome of "a".
    expect(started).toEqual(["a", "b"]);
    // Goes far past the limit to show that a call already answered gets no second, late reply.
    await vi.advanceTimersByTimeAsync(60_000);
    expect(reply.mock.calls.map((call) => call.slice(0, 2))).toEqual([
      ["a", mcpErrorResult("no")],
      ["b", { content: [] }],
    ]);
  });

  test("is answered after 15 seconds without a handler", async () => {
    ask("a");
    // One millisecond before the limit nothing is sent; the next step completes the 15,000.
    await vi.advanceTimersByTimeAsync(14_999);
    expect(reply).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(reply.mock.calls[0]?.[1]).toEqual({
      content: [{ type: "text", text: "Error: Zentarro isn't ready; retry in a moment" }],
      isError: true,
    });
  });
});
