/*
 * Tests that settings can be made from the keyboard, hold at once and come back after a restart,
 * and that a backup's result waits for settings that were closed meanwhile. Applications go into a
 * shared list as soon as they run, and the hook disposes of them after each test. The restart is a
 * second application on the user folder and environment of the first, started only once the first
 * has ended.
 */
import { existsSync } from "node:fs";
import path from "node:path";
import { afterEach, expect, test } from "vitest";
import { freePort } from "../freePort.ts";
import { type RunningApplication, startApplication } from "./startApplication.ts";

const running: RunningApplication[] = [];
afterEach(async () => {
  // Taking everything out leaves the list empty for the next test. The newest goes first, since a
  // later application may work in the folder of an earlier one.
  for (const application of running.splice(0).toReversed()) await application.dispose();
});

test("settings are made with the keyboard alone, hold at once and survive a restart", async () => {
  // A port of its own keeps the server clear of others on this computer, and the restarted
  // application gets the same one.
  const environment = { ZENTARRO_MCP_PORT: String(await freePort()) };
  const first = await startApplication({ environment });
  running.push(first);
  const { page, userFolder } = first;
  const press = async (...keys: readonly string[]): Promise<void> => {
    for (const key of keys) await page.keyboard.press(key);
  };
  // Presses Tab until the control has the focus, and not at all if it has it already. `isVisible`
  // answers at once without waiting, and the limit of 60 turns a control that Tab can't reach into
  // an error that names it.
  const reach = async (role: "button" | "combobox" | "switch", name: string): Promise<void> => {
    const control = page.getByRole(role, { name, exact: true }).and(page.locator(":focus"));
    for (let presses = 0; presses < 60; presses++) {
      if (await control.isVisible()) return;
      await press("Tab");
    }
    throw new Error(`Tab doesn't reach ${name}`);
  };
  const choose = async (field: string, letters: string): Promise<void> => {
    await reach("combobox", field);
    await press("Enter");
    await page.locator("[role=listbox]:focus-within").waitFor();
    await press(...letters, "Enter");
    // While the list is still open, the next Tab would go to it and not to the dialog.
    await page.getByRole("listbox").waitFor({ state: "detached" });
  };
  // Playwright sends the text of this function to the page, so it can use nothing from this file.
  const isDark = () => matchMedia("(prefers-color-scheme: dark)").matches;

  await page.getByRole("button", { name: "New Project" }).first().waitFor();
  await press("Control+,");
  await page.locator("[role=dialog]:focus-within").waitFor();
  await choose("Appearance", "dar");
  await expect.poll(() => page.evaluate(isDark)).toBe(true);
  await choose("Screenshots per new row", "5");
  await choose("Language", "deu");
  await page.getByRole("dialog", { name: "Restart to change language" }).waitFor();
  // This closes only the question about the restart. The settings stay open for the steps below,
  // and the new language shows after the restart.
  await press("Escape");

  await reach("button", "Automation");
  await press("Enter");
  await reach("switch", "Enable MCP server");
  await press("Space");
  await page.getByText("Running").waitFor();
  await press("Escape");
  await page.getByRole("dialog").waitFor({ state: "detached" });

  // The second application needs the same port and folder, so the first has to be gone and not
  // merely closing.
  await first.closeWindow();
  await first.ended;
  const second = await startApplication({ environment, userFolder });
  running.push(second);
  await expect.poll(() => second.page.evaluate(() => document.documentElement.lang)).toBe("de");
  const server = await second.page.evaluate(() => host.mcpStatus());
  expect(server).toMatchObject({ enabled: true, state: "running", hasToken: true });
  const stored = await second.page.evaluate(() => localStorage.getItem("settings"));
  // The count has to be stored as the number 5, though it was picked by typing a letter key.
  expect(JSON.parse(stored ?? "")).toMatchObject({ appearance: "dark", defaultTemplateCount: 5 });
});

test("a backup that ended while its settings were closed is told when one comes back", async () => {
  const application = await startApplication();
  running.push(application);
  const { page, userFolder } = application;
  await page.getByRole("button", { name: "New Project" }).first().waitFor();
  await page.keyboard.press("Control+,");
  await page.getByRole("button", { name: "Create Backup…" }).click();
  const file = path.join(userFolder, "backup.zip");
  await page.getByRole("textbox", { name: "Name", exact: true }).fill(file);
  // Taken as a handle beforehand, so that a single call into the page can click both buttons with
  // no round trip between them.
  const save = await page.getByRole("button", { name: "Save", exact: true }).elementHandle();
  // The dialog for the file lies above the settings and hides them from the accessibility tree,
  // which `getByRole` goes by.
  const settings = page.getByRole("dialog", { name: "Settings", includeHidden: true });
  // At once, before the host can have answered.
  await settings.evaluate((dialog, button) => {
    (button as HTMLElement).click();
    dialog.querySelector<HTMLElement>("[aria-label=Close]")!.click();
  }, save);
  await settings.waitFor({ state: "detached" });
  // The archive has to be there while no settings are open; only then are they opened again to
  // look for the message.
  await expect.poll(() => existsSync(file)).toBe(true);
  await page.keyboard.press("Control+,");
  await page.getByText("Backup saved successfully.").waitFor();
});
