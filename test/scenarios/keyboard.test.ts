import { mkdtemp, readdir, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import type { Locator, Page } from "playwright";
import { afterEach, beforeEach, expect, test } from "vitest";
import { writeCapture } from "./captures.ts";
import { type RunningApplication, startApplication } from "./startApplication.ts";
import { tabTo } from "./tabTo.ts";
import { unseenStops } from "./unseenStops.ts";

let application: RunningApplication;
let exports: string;
let page: Page;

beforeEach(async () => {
  exports = await mkdtemp(path.join(tmpdir(), "zentarro-exports-"));
  application = await startApplication();
  await writeFile(path.join(application.userFolder, "export-folder.txt"), exports);
  ({ page } = application);
});
afterEach(async () => {
  await application.dispose();
  await rm(exports, { recursive: true });
});

/** One after another, each once what the last one opened has the focus. */
async function press(...keys: readonly string[]): Promise<void> {
  for (const key of keys) {
    await page.keyboard.press(key);
    await page.evaluate(async () => {
      await new Promise(requestAnimationFrame);
      await new Promise(requestAnimationFrame);
    });
  }
}

async function enter(name: string, key?: string): Promise<void> {
  await tabTo(page, name, key);
  await press("Enter");
}

const focusOn = (role: "textbox" | "searchbox" | "button", name: string | RegExp) =>
  page.getByRole(role, { name, exact: true }).and(page.locator(":focus")).waitFor();

/** What the control shows, as it is told after its name. */
const described = (start: string) => page.locator(`[aria-description^="${start}"]`);

const heard = (text: string | RegExp) => page.getByRole("status").getByText(text).waitFor();

const ROW = 'iPhone 6.9" Display Portrait';

test("a whole job without a mouse, from the template to the store", async () => {
  const capture = await writeCapture(page, exports);
  // Asked for early: the browser opens its own dialog until the test's request has reached it.
  const chooser = page.waitForEvent("filechooser");
  await enter("New Project");
  await focusOn("textbox", "Project name");
  await page.keyboard.type("Trips");
  await enter("Golden Hour");
  await enter("Create from Template");
  await page.getByRole("heading", { name: ROW }).waitFor();

  // The headline, its colour and its font.
  await enter(ROW);
  await heard(/^Text, .*Screenshot 1 of 5$/s);
  await press("Enter");
  await focusOn("textbox", "Text");
  await press("Control+a");
  await page.keyboard.type("Made by keyboard");
  await press("Escape", "F6");
  await enter("Text color or gradient");
  await press("Tab", "Tab", "Enter");
  await tabTo(page, "Hex color");
  await press("Control+a");
  await page.keyboard.type("#3366ff");
  await press("Enter", "Escape", "Escape");
  await enter("Text");
  await enter("Font");
  await focusOn("searchbox", "Search fonts");
  await page.keyboard.type("system");
  await press("Enter", "Escape");
  await page.getByRole("button", { name: "Text", exact: true }).and(described("System ")).waitFor();
  await page.locator("button").and(described("#3366FF")).waitFor();
  await press("Shift+F6");
  await heard(/^Text, Made by keyboard, /);

  // The phone's capture.
  await press("Tab", "Tab");
  await heard("Device, Screenshot 1 of 5");
  await press("Enter");
  await (await chooser).setFiles(capture);
  await heard(/^Added: Image\. Device, /);

  await addLanguage("ger", "German");
  await translate(["Per Tastatur", "Was dein Handy sah", "Was du sahst"]);
  await addTabletRow();

  await press("Control+e");
  await heard("16 screenshots exported · ");
  expect(await readdir(path.join(exports, "Trips", "de"))).toHaveLength(2);
  await uploadToDemoStore();
});

test.each(["none", "active"] as const)(
  "whatever has the focus shows it, with forced colours %s",
  async (forcedColors) => {
    await page.emulateMedia({ forcedColors, reducedMotion: "reduce" });
    await enter("New Project");
    await focusOn("textbox", "Project name");
    expect(await unseenStops(page)).toEqual([]);
    await enter("Golden Hour");
    await enter("Create from Template");
    await page.getByRole("heading", { name: ROW }).click();
    expect(await unseenStops(page)).toEqual([]);
  },
);

async function addLanguage(search: string, name: string): Promise<void> {
  await enter("Add Language…", "Shift+Tab");
  await focusOn("button", "Add Language");
  await press("Enter");
  await focusOn("textbox", "Search languages…");
  await page.keyboard.type(search);
  await enter(`Add ${name}`);
  await heard(`Added: ${name}`);
  await press("Escape", "Escape");
  await focusOn("button", "Add Language…");
}

async function translate(texts: readonly string[]): Promise<void> {
  await enter("Language options", "Shift+Tab");
  await press("e", "Enter");
  await page.getByRole("dialog", { name: "Edit Translations" }).waitFor();
  for (const text of texts) {
    await enter("German text");
    await page.keyboard.type(text);
    await press("Tab");
  }
  await press("Escape");
}

async function addTabletRow(): Promise<void> {
  await enter("Add new row");
  await press("F6");
  await tabTo(page, "Preset");
  await press("Enter");
  await page.keyboard.type("2064");
  await press("Enter");
  await page.getByRole("main").getByRole("heading", { name: /^iPad/ }).waitFor();
}

async function uploadToDemoStore(): Promise<void> {
  await press("Control+,");
  await enter("Google Play");
  await reach(page.getByRole("switch", { name: /demo/i }));
  await press("Space", "Escape");
  await enter("Export options", "Shift+Tab");
  await press("End", "Enter");
  await tabTo(page, "Package name");
  await page.keyboard.type("com.example.trips");
  await enter("Next");
  await reach(page.getByRole("checkbox", { name: /^Upload iPad/ }));
  await press("Space");
  const upload = page.getByRole("button", { name: "Upload", exact: true });
  await reach(upload);
  await press("Enter");
  // The question opens on its "Cancel".
  await page.getByRole("alertdialog").waitFor();
  await reach(upload);
  await press("Enter");
  await page.getByRole("heading", { name: "Upload complete" }).waitFor();
}

/** Presses Tab until just this control has the focus. */
async function reach(control: Locator): Promise<void> {
  for (let presses = 0; presses < 60; presses++) {
    await press("Tab");
    if ((await control.and(page.locator(":focus")).count()) > 0) return;
  }
  throw new Error("Tab doesn't reach the control");
}
