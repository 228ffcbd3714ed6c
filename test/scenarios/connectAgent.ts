/*
 * Starts the application with its MCP server switched on and joins a client to it, so that tests
 * can call tools as an agent does. The settings file and the port have to be ready before the
 * start, and the client connects only after the page reports the server as running. If anything
 * fails in between, client and application are both closed before the error is passed on.
 */
import { writeFile } from "node:fs/promises";
import path from "node:path";
import { setTimeout } from "node:timers/promises";
import { Client, StreamableHTTPClientTransport } from "@modelcontextprotocol/client";
import { freePort } from "../freePort.ts";
import type { StandInStores } from "./signInToStores.ts";
import { type RunningApplication, startApplication } from "./startApplication.ts";

/**
 * Goes into `mcp.json` and into the header of the requests; the two have to agree.
 */
const TOKEN = "secret";

/** What an agent's requests for files carry. */
export const agentHeaders = { Authorization: `Bearer ${TOKEN}` };

export interface RunningAgent {
  readonly application: RunningApplication;
  readonly client: Client;
  readonly port: number;
  /** The answer's data, or the text of a failure. */
  call(name: string, args?: Readonly<Record<string, unknown>>): Promise<unknown>;
  dispose(): Promise<void>;
}

/** Starts the application and connects the official client to it. */
export async function connectAgent(
  userFolder: string,
  stores?: StandInStores,
  more: NodeJS.ProcessEnv = {},
): Promise<RunningAgent> {
  const settings = JSON.stringify({ enabled: true, token: TOKEN });
  await writeFile(path.join(userFolder, "mcp.json"), settings);
  const port = await freePort();
  // The port comes last, so `more` can't replace it.
  const environment = { ...more, ZENTARRO_MCP_PORT: String(port) };
  const application = await startApplication({
    userFolder,
    environment,
    ...(stores && { stores }),
  });
  const client = new Client({ name: "test", version: "1" });
  const dispose = async (): Promise<void> => {
    await client.close();
    await application.dispose();
  };
  try {
    const status = () => application.page.evaluate(() => host.mcpStatus());
    // Asks every 50 ms and sets no limit; only a failing call or the test's own timeout ends it.
    while ((await status()).state !== "running") await setTimeout(50);
    const address = new URL(`http://127.0.0.1:${port}/mcp`);
    const requestInit = { headers: agentHeaders };
    await client.connect(new StreamableHTTPClientTransport(address, { requestInit }));
  } catch (error) {
    await dispose();
    throw error;
  }
  return {
    application,
    client,
    port,
    dispose,
    async call(name, args = {}) {
      const { content, structuredContent } = await client.callTool({ name, arguments: args });
      // Structured data wins. Without it the first piece of content counts, if it is text;
      // otherwise the result is undefined.
      return structuredContent ?? (content[0]?.type === "text" ? content[0].text : undefined);
    },
  };
}
