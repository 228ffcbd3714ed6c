import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import type { Locator, Page } from "playwright";
import { afterEach, beforeEach, expect, test } from "vitest";
import { isWine } from "../isWine.ts";
import { dropFile, writeCapture, writePackedCapture } from "./captures.ts";
import { type RunningApplication, startApplication } from "./startApplication.ts";
import { tabTo } from "./tabTo.ts";

let application: RunningApplication;
let exports: string;

beforeEach(async () => {
  exports = await mkdtemp(path.join(tmpdir(), "zentarro-exports-"));
  application = await startApplication();
  await writeFile(path.join(application.userFolder, "export-folder.txt"), exports);
});
afterEach(async () => {
  await application.dispose();
  await rm(exports, { recursive: true });
});

test("a headline, a dropped screenshot and a second language are in the exported files", async ({
  skip,
}) => {
  skip(isWine, "no file can be dropped");
  const { page } = application;
  await page.getByRole("button", { name: "New Project" }).first().click();
  await page.getByRole("textbox", { name: "Project name" }).fill("Trips");
  await page.getByRole("button", { name: /^Blank/ }).click();
  await page.getByRole("button", { name: /^Create/ }).click();

  const row = page.locator("[data-row-id]").first();
  const screenshot = row.locator("canvas").nth(1);
  await row.getByRole("heading").click();
  await dropFile(page, await writePackedCapture(exports), screenshot);
  await page.getByRole("button", { name: "Insert" }).click();
  await page.getByRole("menuitem", { name: "Text" }).click();
  await writeHeadline(page, screenshot, "Every trip in one place");

  await page.getByRole("button", { name: "Add Language…" }).click();
  await page.getByRole("button", { name: "Add Language", exact: true }).click();
  await page.getByRole("textbox", { name: "Search languages…" }).fill("ger");
  await page.getByRole("button", { name: "Add German" }).click();
  await page.keyboard.press("Escape");
  await page.keyboard.press("Escape");
  await writeHeadline(page, screenshot, "Alle Reisen");

  await page.getByRole("button", { name: "Export…" }).click();
  await page.getByRole("status").getByText("18 screenshots exported · ").waitFor();
  const [english, german] = await Promise.all(
    ["en", "de"].map((code) => exportedScreenshot(page, `${code}/${ROW}/02_iPhone 17_${code}.png`)),
  );
  // The capture's red fills the phone; two lines have more white letters than one.
  expect(english).toMatchObject({ width: 1206, height: 2622 });
  expect(english!.red).toBeGreaterThan(1_000_000);
  expect(german!.white).toBeGreaterThan(1000);
  expect(english!.white).toBeGreaterThan(german!.white);
});

test("the keyboard alone does the same", async () => {
  const { page } = application;
  const { keyboard } = page;
  /** Fields are seen before they have the focus. */
  const focusOn = (name: string): Promise<void> =>
    page.getByRole("textbox", { name, exact: true }).and(page.locator(":focus")).waitFor();
  const file = await writeCapture(page, exports);
  // Asked for early: the browser opens its own dialog until the test's request has reached it.
  const chooser = page.waitForEvent("filechooser");
  await tabTo(page, "New Project");
  await keyboard.press("Enter");
  await focusOn("Project name");
  await keyboard.type("Trips");
  await tabTo(page, "Blank");
  await keyboard.press("Enter");
  await tabTo(page, "Create");
  await keyboard.press("Enter");
  await page.getByRole("heading", { name: "iPhone 17" }).waitFor();

  // The keys lead into the row, whose first shape is a phone, and into that.
  await tabTo(page, "iPhone 17");
  await keyboard.press("Enter");
  await keyboard.press("Enter");
  await (await chooser).setFiles(file);
  await tabTo(page, "Insert", "Shift+Tab");
  await keyboard.press("Enter");
  await page.locator("[role=menu]:focus-within").waitFor();
  await keyboard.type("t");
  await keyboard.press("Enter");
  await tabTo(page, "iPhone 17");
  await keyboard.press("Enter");
  await focusOn("Text");
  await keyboard.press("Control+A");
  await keyboard.type("Every trip in one place");
  await keyboard.press("Escape");

  await tabTo(page, "Add Language…", "Shift+Tab");
  await keyboard.press("Enter");
  await page.locator("[role=dialog]:focus-within").waitFor();
  await tabTo(page, "Add Language");
  await keyboard.press("Enter");
  await focusOn("Search languages…");
  await keyboard.type("ger");
  await tabTo(page, "Add German");
  await keyboard.press("Enter");
  await keyboard.press("Escape");
  await keyboard.press("Escape");
  await keyboard.press("Control+E");
  await page.getByRole("status").getByText("18 screenshots exported · ").waitFor();
  const exported = await exportedScreenshot(page, `de/${ROW}/01_iPhone 17_de.png`);
  expect(exported.red).toBeGreaterThan(1_000_000);
});

const ROW = "iPhone 17 — 1206x2622";

/** The text shape stands above the phone, where it was inserted. */
async function writeHeadline(page: Page, screenshot: Locator, text: string): Promise<void> {
  const { x, y, width, height } = (await screenshot.boundingBox())!;
  await page.mouse.dblclick(x + width / 2, y + height / 20);
  await page.keyboard.press("Control+A");
  await page.keyboard.type(text);
  await page.keyboard.press("Escape");
}

/** The file's size, and how many of its pixels are pure red or white. */
async function exportedScreenshot(page: Page, name: string) {
  const png = await readFile(path.join(exports, "Trips", name), "base64");
  return await page.evaluate(async (data) => {
    const image = new Image();
    image.src = `data:image/png;base64,${data}`;
    await image.decode();
    const { width, height } = image;
    const context = new OffscreenCanvas(width, height).getContext("2d")!;
    context.drawImage(image, 0, 0);
    const pixels = new Uint32Array(context.getImageData(0, 0, width, height).data.buffer);
    const count = (color: number) => pixels.filter((pixel) => pixel === color).length;
    return { width, height, red: count(0xff0000ff), white: count(0xffffffff) };
  }, png);
}
