/*
 * Takes the application from a template through the editor tour and an export to a context menu,
 * and saves a numbered picture of the page at each stage. It compares nothing: it passes if every
 * element it waits for appears. The folder `/tmp/presses` has to exist beforehand, since the
 * export folder is made inside it.
 */
import { test } from "vitest";
import { startApplication } from "./startApplication.ts";
import { mkdtempSync, writeFileSync } from "node:fs";
import path from "node:path";
test("x", async () => {
  const application = await startApplication({ environment: { ZENTARRO_SKIP_ONBOARDING: "", ZENTARRO_FORCE_ONBOARDING: "1" } });
  const { page } = application;
  const folder = mkdtempSync("/tmp/presses/exp-");
  writeFileSync(path.join(application.userFolder, "export-folder.txt"), folder);
  let n = 0;
  // The counter rises before use, so the files sort in the order they were taken: `s1-tour`,
  // `s2-tour-held`.
  const shoot = async (name: string) => page.screenshot({ path: `/tmp/presses/s${++n}-${name}.png` });
  try {
  await page.setViewportSize({ width: 1280, height: 820 });
  await page.getByRole("button", { name: "New Project" }).first().click();
  await page.getByRole("button", { name: "Golden Hour" }).click();
  await page.getByRole("button", { name: "Create from Template" }).click();
  const tour = page.getByRole("dialog", { name: "Editor tour" });
  await tour.waitFor();
  const next = tour.getByRole("button", { name: "Next" });
  await next.dblclick();
  await page.waitForTimeout(300);
  await shoot("tour");
  // Further downs without an up reach the page as repeats of a held key: one press, then five
  // repeats 40 ms apart.
  await page.keyboard.down("Enter"); for (let i = 0; i < 5; i++) { await page.keyboard.down("Enter"); await page.waitForTimeout(40); } await page.keyboard.up("Enter");
  await page.waitForTimeout(300);
  await shoot("tour-held");
  await page.keyboard.press("Escape");
  await page.keyboard.press("Control+e");
  await page.getByRole("progressbar").waitFor();
  await shoot("export");
  await page.getByText(/exported ·/).first().waitFor();
  await shoot("done");
  const canvas = page.locator("[data-canvas]").first();
  await canvas.click({ button: "right", position: { x: 150, y: 200 } });
  await page.waitForTimeout(200);
  await page.mouse.wheel(0, 300);
  await page.waitForTimeout(200);
  await shoot("context");
  } finally { await application.dispose(); }
});
