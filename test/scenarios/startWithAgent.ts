import { writeFile } from "node:fs/promises";
import path from "node:path";
import { Client, StreamableHTTPClientTransport } from "@modelcontextprotocol/client";
import { expect, onTestFinished } from "vitest";
import { freePort } from "../freePort.ts";
import { temporaryFolder } from "../temporaryFolder.ts";
import { type RunningApplication, startApplication } from "./startApplication.ts";
import type { StandInStores } from "./signInToStores.ts";

const TOKEN = "secret";

/** What an agent's requests for files carry. */
export const agentHeaders = { Authorization: `Bearer ${TOKEN}` };

export interface RunningAgent {
  readonly application: RunningApplication;
  readonly client: Client;
  readonly port: number;
  /** The answer's data, or the text of a failure. */
  call(name: string, args?: Readonly<Record<string, unknown>>): Promise<unknown>;
}

/** Starts the application, until the running test ends, and connects the official client to it. */
export async function startWithAgent(stores?: StandInStores): Promise<RunningAgent> {
  const userFolder = await temporaryFolder();
  const settings = JSON.stringify({ enabled: true, token: TOKEN });
  await writeFile(path.join(userFolder, "mcp.json"), settings);
  const port = await freePort();
  const environment = { ZENTARRO_MCP_PORT: String(port) };
  const application = await startApplication({
    userFolder,
    environment,
    ...(stores && { stores }),
  });
  onTestFinished(() => application.dispose());
  await expect
    .poll(() => application.page.evaluate(() => host.mcpStatus()), { timeout: 20_000 })
    .toMatchObject({ state: "running" });
  const client = new Client({ name: "test", version: "1" });
  const address = new URL(`http://127.0.0.1:${port}/mcp`);
  const requestInit = { headers: agentHeaders };
  await client.connect(new StreamableHTTPClientTransport(address, { requestInit }));
  onTestFinished(() => client.close());
  return {
    application,
    client,
    port,
    async call(name, args = {}) {
      const { content, structuredContent } = await client.callTool({ name, arguments: args });
      return structuredContent ?? (content[0]?.type === "text" ? content[0].text : undefined);
    },
  };
}
