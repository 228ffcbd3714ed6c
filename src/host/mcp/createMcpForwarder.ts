import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { onPageGone } from "../onPageGone.ts";
import { handleServices, sendNotice } from "../handleServices.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";

type Forward = (
  callId: string,
  name: string,
  args?: Readonly<Record<string, unknown>>,
) => Promise<MCPToolResult>;

/** Lets the first window run the agents' calls, for as long as each takes. */
export function createMcpForwarder(shell: DesktopShell): Forward {
  const waiting = new Map<unknown, (result: MCPToolResult) => void>();

  handleServices(shell, {
    agentReply: (callId, result: MCPToolResult) => waiting.get(callId)?.(result),
  });

  return async (callId, name, args) => {
    const [window] = shell.windows;
    // A crashed page would get the call once it is loaded anew, long after its agent gave it up.
    if (!window || window.hasCrashed) {
      throw new Error("The Zentarro window is closed; open the app to use its tools");
    }
    let stopWatching: (() => void) | undefined;
    try {
      return await new Promise<MCPToolResult>((resolve, reject) => {
        waiting.set(callId, resolve);
        stopWatching = onPageGone(window, () => {
          reject(new Error("The app window reloaded or closed during the call; retry it"));
        });
        sendNotice(window, "onAgentCall", { callId, name, ...(args && { arguments: args }) });
      });
    } finally {
      waiting.delete(callId);
      stopWatching?.();
    }
  };
}
