/*
 * Ties the agent server to the desktop shell: calls go out through the forwarder, status changes
 * go to the open windows, and quitting stops the server.
 */
import path from "node:path";
import { sendNotice } from "../handleServices.ts";
import { systemCipher } from "../secrets/systemCipher.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import { createMcpForwarder } from "./createMcpForwarder.ts";
import { createMcpServer, type McpServer } from "./createMcpServer.ts";

/** The application's agent server. Nothing starts before it is told to load its settings. */
export function createMcp(shell: DesktopShell, cipher = systemCipher): McpServer {
  // An unset, zero or non-numeric port variable gives NaN or 0, which turns into undefined, so
  // that it overrides nothing.
  const server = createMcpServer({
    file: path.join(shell.userFolder, "mcp.json"),
    version: shell.build.version,
    release: shell.build.isInstalled,
    portOverride: Number(process.env["ZENTARRO_MCP_PORT"]) || undefined,
    cipher,
    forward: createMcpForwarder(shell),
    onStatus: (status) => {
      for (const window of shell.windows) sendNotice(window, "onMcpStatus", status);
    },
  });
  shell.on("quit", () => void server.stop());
  return server;
}
