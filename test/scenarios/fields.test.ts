import type { Page } from "playwright";
import { afterAll, beforeAll, expect, test } from "vitest";
import { type RunningApplication, startApplication } from "./startApplication.ts";

let application: RunningApplication;
let page: Page;

/** A project whose first text is selected. */
beforeAll(async () => {
  application = await startApplication();
  ({ page } = application);
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.getByRole("button", { name: "New Project" }).first().click();
  await page.getByRole("button", { name: "Golden Hour" }).click();
  await page.getByRole("button", { name: "Create from Template" }).click();
  await page.getByRole("main").getByRole("heading").first().click();
  await page.getByRole("main").getByRole("group").first().focus();
  await page.keyboard.press("Enter");
});
afterAll(() => application.dispose());

const bar = () => page.getByRole("region", { name: "Common properties" });
const field = (name: string) => bar().getByRole("textbox", { name, exact: true });

test("from field to field by Tab, each number replaces the one that stood there", async () => {
  await field("X position").focus();
  await page.keyboard.press("Control+a");
  for (const text of ["100", "200", "900", "300"]) {
    await page.keyboard.type(text);
    await page.keyboard.press("Tab");
  }
  const values = ["X position", "Y position", "Width", "Height"].map((name) =>
    field(name).inputValue(),
  );
  expect(await Promise.all(values)).toEqual(["100", "200", "900", "300"]);
});

test("typing a size changes nothing but what is typed, whatever it spells on the way", async () => {
  await bar().getByRole("button", { name: "Text", exact: true }).click();
  const size = page
    .getByRole("dialog", { name: "Text" })
    .getByRole("textbox", { name: "Font size" });
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
    return await size.inputValue();
  };
  await size.focus();
  for (const text of ["20", "200", "12", "120", "24", "240"]) {
    expect(await press("Control+a", ...text, "Enter")).toBe(text);
  }
  expect(await press("End", "0")).toBe("2400");
  expect(await press("Control+z", "5")).toBe("2405");
  await page.keyboard.press("Escape");
  await size.waitFor({ state: "detached" });
});

test("a number that was entered is taken back in the menu bar as by its keys", async () => {
  const width = field("Width");
  const before = await width.inputValue();
  await width.fill("600");
  await page.keyboard.press("Enter");
  await page.getByRole("menuitem", { name: "Edit" }).click();
  await page.getByRole("menuitem", { name: "Undo" }).click();
  await expect.poll(() => width.inputValue()).toBe(before);
  await page.getByRole("status").getByText(/^Undo/).waitFor();
});

test("a picture is pasted into the panel of a fill, by key and from the menu bar", async () => {
  const copy = (color: string) =>
    page.evaluate(async (color) => {
      const canvas = new OffscreenCanvas(40, 40);
      const context = canvas.getContext("2d")!;
      context.fillStyle = color;
      context.fillRect(0, 0, 40, 40);
      const picture = await canvas.convertToBlob();
      await navigator.clipboard.write([new ClipboardItem({ "image/png": picture })]);
    }, color);
  const background = page.getByRole("complementary").getByRole("radio", { name: "Image" });
  const shown = page.getByRole("complementary").getByRole("img", { name: "Fill image" });
  await copy("red");
  await background.click();
  await page.keyboard.press("Control+v");
  const first = await shown.getAttribute("src");
  await copy("blue");
  await page.getByRole("menuitem", { name: "Edit" }).click();
  await page.getByRole("menuitem", { name: "Paste" }).click();
  await expect.poll(() => shown.getAttribute("src")).not.toBe(first);
});
