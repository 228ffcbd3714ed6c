import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { AboutPane } from "./AboutPane.tsx";

test("updates are offered where the application updates itself", async () => {
  const setAutomaticUpdateChecks = vi.fn(async () => undefined);
  let available = true;
  vi.stubGlobal("host", {
    appVersion: async () => "2.1.0",
    updateSettings: async () => ({ available, automaticChecks: true }),
    setAutomaticUpdateChecks,
  });
  const screen = await render(<AboutPane />);
  await expect.element(screen.getByText("Version 2.1.0")).toBeVisible();
  const checks = screen.getByRole("switch", { name: "Automatically check for updates" });
  await checks.click();
  await expect.element(checks).not.toBeChecked();
  expect(setAutomaticUpdateChecks).toHaveBeenCalledWith(false);
  await screen.unmount();

  available = false;
  const other = await render(<AboutPane />);
  await expect.element(other.getByText("Version 2.1.0")).toBeVisible();
  expect(other.getByText("Updates").elements()).toEqual([]);
});
