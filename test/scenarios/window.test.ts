import { spawn } from "node:child_process";
import { once } from "node:events";
import { afterEach, expect, test } from "vitest";
import { type RunningApplication, startApplication } from "./startApplication.ts";

let application: RunningApplication;
afterEach(() => application.dispose());

test("the window opens at its size, with its menu bar, and closes when nothing is unsaved", async () => {
  application = await startApplication();
  const { page } = application;
  expect(await page.evaluate(() => [innerWidth, innerHeight])).toEqual([1280, 820]);
  const menus = page.getByRole("menubar").getByRole("menuitem");
  expect(await menus.allTextContents()).toEqual(["File", "Edit", "View", "Language", "Help"]);
  await application.closeWindow();
  expect(await application.ended).toBe(0);
});

test("changes that can't be saved hold the window until the user gives them up", async () => {
  application = await startApplication();
  const { page } = application;
  await page.evaluate(() => host.setCloseHandler(async () => false));
  await application.closeWindow();
  const box = page.getByRole("alertdialog", { name: "Your latest changes couldn't be saved." });
  await box.waitFor();
  expect(await box.getByRole("button").allTextContents()).toEqual(["Close Anyway", "Cancel"]);
  await page.keyboard.press("Enter");
  await box.waitFor({ state: "detached" });

  await application.closeWindow();
  await box.getByRole("button", { name: "Close Anyway" }).click();
  expect(await application.ended).toBe(0);
});

test("a page that never answers closes after ten seconds", async () => {
  application = await startApplication();
  await application.page.evaluate(() => {
    host.setCloseHandler(() => new Promise(() => undefined));
  });
  const start = performance.now();
  await application.closeWindow();
  expect(await application.ended).toBe(0);
  expect(performance.now() - start).toBeGreaterThan(9900);
});

test("a page that crashes while it is asked closes at once", async () => {
  application = await startApplication();
  const { page } = application;
  await page.evaluate(() => {
    host.setCloseHandler(() => new Promise(() => undefined));
  });
  await application.closeWindow();
  const start = performance.now();
  page.goto("chrome://crash").catch(() => undefined);
  expect(await application.ended).toBe(0);
  expect(performance.now() - start).toBeLessThan(5000);
});
