/*
 * Renders the automation pane in a real browser against a fake host and checks that the switch,
 * the state and the messages follow what the host tells, not what the user clicks. One test walks
 * through switching on, a failed start, a new token and copying the setup.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { MCPServerStatus } from "#shared/services/agentServices.ts";
import { AutomationPane } from "./AutomationPane.tsx";

const OFF: MCPServerStatus = {
  enabled: false,
  state: "stopped",
  url: "http://127.0.0.1:8722/mcp",
  hasToken: false,
};

test("the server's switch and state are as the host tells them", async () => {
  // Does nothing until the pane subscribes and puts its own handler here; from then on a call
  // plays the host's push of a new status.
  let tell: (status: MCPServerStatus) => void = () => undefined;
  const asked: unknown[] = [];
  const copies = vi.fn(async () => undefined);
  vi.stubGlobal("host", {
    mcpStatus: async () => OFF,
    onMcpStatus: (handler: typeof tell) => {
      tell = handler;
      return () => undefined;
    },
    setMcpEnabled: async (on: boolean) => void asked.push(on),
    regenerateMcpToken: async () => void asked.push("token"),
    copyMcpSetup: copies,
  });
  const screen = await render(<AutomationPane />);
  const state = screen.getByRole("status").first();
  const enabled = screen.getByRole("switch", { name: "Enable MCP server" });
  await expect.element(state).toHaveTextContent("Off");

  await enabled.click();
  expect(asked).toEqual([true]);
  // The host got the request, yet the switch stays off, because the last status told still has
  // enabled false.
  await expect.element(enabled).not.toBeChecked();
  const error = "Could not start on port 8722: in use";
  tell({ ...OFF, enabled: true, state: "failed", error, hasToken: true, notice: "portTaken" });
  await expect.element(enabled).toBeChecked();
  await expect.element(state).toHaveTextContent("Couldn't start");
  await expect.element(screen.getByText(/^Agents send the access token to/)).toBeVisible();
  await expect.element(screen.getByRole("alert")).toHaveTextContent(error);
  await expect.element(screen.getByText(/Both include the access token/)).toBeVisible();

  await screen.getByRole("button", { name: "Regenerate Access Token" }).click();
  await screen.getByRole("button", { name: "Try Again" }).click();
  // Try Again sends the same request as the switch, so a second true follows the token.
  expect(asked).toEqual([true, "token", true]);

  await screen.getByRole("button", { name: "Copy Agent Prompt" }).click();
  await screen.getByRole("button", { name: "Copy Configuration (JSON)" }).click();
  // The pane remembers one copied kind, so copying the configuration gives this button its first
  // label back.
  await expect.element(screen.getByRole("button", { name: "Copy Agent Prompt" })).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Copied" })).toBeVisible();
  // Rejects the next call only; the failed copy must show its message without the button reading
  // "Copied".
  copies.mockRejectedValueOnce(new Error("No clipboard"));
  await screen.getByRole("button", { name: "Copy Agent Prompt" }).click();
  await expect.element(screen.getByText("No clipboard")).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Copy Agent Prompt" })).toBeVisible();
  expect(copies.mock.calls).toEqual([["prompt"], ["configuration"], ["prompt"]]);
});
