/** What a user gives to an agent, so that it finds the server. */
import { MCP_SERVER_NAME } from "#domain/mcp/MCPToolCatalog.ts";

export function agentPrompt(url: string, token: string | undefined): string {
  return [
    `Add an MCP server named "${MCP_SERVER_NAME}" to your configuration so you can control the Zentarro app.`,
    "",
    "It uses streamable HTTP transport:",
    `- URL: ${url}`,
    ...(token ? [`- HTTP header: Authorization: Bearer ${token}`] : []),
    "",
    'Use whatever method your MCP client supports (a config-file entry or an "mcp add" command). After adding it, reconnect so the zentarro tools load, then list them to confirm.',
  ].join("\n");
}

export function configurationJson(url: string, token: string | undefined): string {
  const headers = token && { Authorization: `Bearer ${token}` };
  const entry = { type: "http", url, ...(headers && { headers }) };
  return JSON.stringify({ mcpServers: { [MCP_SERVER_NAME]: entry } }, null, 2);
}
