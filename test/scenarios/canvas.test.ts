/*
 * Drives a single running application through one project with the mouse and the keyboard. The
 * tests share `application` and `page`, which `beforeAll` fills in, and run in order on the state
 * that earlier ones left; several therefore end with Control+z, because later tests count on ten
 * phone screenshots and three rows. What happened is read back from positions in the window, from
 * the order and names of rows, and from the text of the status region.
 */
import type { Locator, Page } from "playwright";
import { afterAll, beforeAll, expect, test } from "vitest";
import { middleOf, writePhoto } from "./captures.ts";
import { type RunningApplication, startApplication } from "./startApplication.ts";

let application: RunningApplication;
let page: Page;
const row = (name: string) => page.getByRole("region", { name });
const phones = () => row("iPhone 17");
/**
 * Rounded, so that positions can be compared exactly although the browser gives fractions of a
 * pixel.
 */
const top = async (element: Locator) => Math.round((await element.boundingBox())!.y);

/** A project of ten phone screenshots, three of a tablet and three more, as it opens in a small window. */
beforeAll(async () => {
  application = await startApplication();
  ({ page } = application);
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.getByRole("button", { name: "New Project" }).first().click();
  await page.getByRole("textbox", { name: "Project name" }).fill("Trips");
  await page.getByRole("button", { name: /^Blank/ }).click();
  // `nth` counts from zero, so this is the second list of the dialog.
  await page.getByRole("combobox").nth(1).click();
  await page.getByRole("option", { name: "10", exact: true }).click();
  await page.getByRole("button", { name: /^Create/ }).click();
  await phones().waitFor();
});
afterAll(() => application.dispose());

test("the last screenshot of a wide row has its buttons, and the row stays there however it is shown", async () => {
  // The wheel acts on what is under the pointer, so the pointer has to be over the row first.
  await page.mouse.move(500, 400);
  await page.mouse.wheel(9000, 0);
  // The locator is looked up anew at each use: it stands for whichever screenshot bears this name
  // at that moment, also after "Move left".
  const last = phones().getByRole("toolbar", { name: "Screenshot 10" });
  await last.getByRole("button", { name: "Move left" }).click();
  const left = async () => Math.round((await last.boundingBox())!.x);
  const before = await left();
  expect(before).toBeGreaterThan(0);
  // Each pair changes how the row is shown and takes the change back. The position must then equal
  // `before` to the pixel, and the message of a failure names the first button of the pair.
  for (const [away, back] of [
    ["Switch to Preview", "Switch to Edit"],
    ["Collapse", "Expand"],
    ["Move down", "Move up"],
  ] as const) {
    // Both "Switch to" names belong to radio buttons and the others to plain buttons; the first
    // letter tells them apart.
    await phones()
      .getByRole(away.startsWith("S") ? "radio" : "button", { name: away })
      .click();
    await phones()
      .getByRole(back.startsWith("S") ? "radio" : "button", { name: back })
      .click();
    expect(await left(), away).toBe(before);
  }
});

test("pressed twice in place, a button moves the same row twice or adds two screenshots", async () => {
  const names = () =>
    page.locator("[data-row-id]").evaluateAll((rows) => rows.map((each) => each.ariaLabel));
  const [first, ...others] = await names();
  // The point is measured once and clicked without a locator, so the second click hits whatever
  // has come under the pointer by then. With rows A, B, C the first move gives B, A, C and the
  // second must give B, C, A. Had the second click moved B instead, the order would be A, B, C
  // again.
  const down = await middleOf(phones().getByRole("button", { name: "Move down" }));
  await page.mouse.click(down.x, down.y);
  await page.waitForTimeout(600);
  await page.mouse.click(down.x, down.y);
  await expect.poll(names).toEqual([...others, first]);
  // Each move is a step of its own, so two moves take two undos.
  await page.keyboard.press("Control+z");
  await page.keyboard.press("Control+z");
  await expect.poll(names).toEqual([first, ...others]);

  const add = await middleOf(phones().getByRole("button", { name: "Add screenshot" }));
  // No pause here: the second click follows at once and has to count too. Only 10 + 2 gives a
  // "Screenshot 12", and the two undos below bring back the ten that later tests expect.
  await page.mouse.click(add.x, add.y);
  await page.mouse.click(add.x, add.y);
  await phones().getByRole("toolbar", { name: "Screenshot 12" }).waitFor();
  await page.keyboard.press("Control+z");
  await page.keyboard.press("Control+z");
});

test("what is pressed at the bottom gets the whole double-click, and nothing moves", async () => {
  const tablets = row('iPad Pro 13"').locator("canvas").first();
  const { x, y, height } = (await page.getByRole("main").boundingBox())!;
  const before = await top(tablets);
  // Asked for early: the browser opens its own dialog until the test's request has reached it.
  const chooser = page.waitForEvent("filechooser");
  // The pointer is on the tablet that is shown in part.
  await page.mouse.wheel(0, 200);
  // Waits until the page has scrolled by exactly 200, so that the double-click doesn't land in the
  // middle of the movement.
  await expect.poll(() => top(tablets)).toBe(before - 200);
  // Four pixels above the lower edge of the main area. Both halves of the double-click must reach
  // the tablet, or no file dialog is asked for.
  await page.mouse.dblclick(x + 200, y + height - 4);
  await chooser;
  await page.getByRole("region", { name: "Common properties" }).waitFor();
  await page.mouse.wheel(0, 9000);
  await expect.poll(() => top(tablets)).toBeLessThan(0);
  // Taken at the end of the page with the properties still open. Once they are gone the row must
  // be at the same height, so closing them may not shift the page.
  const atEnd = await top(tablets);
  await page.keyboard.press("Escape");
  await page.getByRole("region", { name: "Common properties" }).waitFor({ state: "detached" });
  expect(await top(tablets)).toBe(atEnd);
});

test("a new row is shown", async () => {
  await page.getByRole("button", { name: "Add new row" }).click();
  // The fourth row, counted from zero. This holds only while the project has its three rows, so
  // earlier tests must have undone theirs.
  const added = page.locator("[data-row-id]").nth(3);
  const main = (await page.getByRole("main").boundingBox())!;
  await expect.poll(() => top(added)).toBeGreaterThanOrEqual(main.y);
  const { y, height } = (await added.boundingBox())!;
  // The row has to fit between the edges of the main area. One pixel is allowed for fractions, as
  // these values aren't rounded.
  expect(y + height).toBeLessThanOrEqual(main.y + main.height + 1);
  await page.keyboard.press("Control+z");
});

test("an image comes with its file, into the screenshot that was pressed", async () => {
  const photo = await writePhoto(page, application.userFolder);
  const heard = page.getByRole("status");
  await phones()
    .locator("canvas")
    .nth(3)
    .click({ position: { x: 4, y: 4 } });
  // The first time the user thinks better of it.
  for (const files of [[], photo]) {
    // The waiting starts before the click that leads to the dialog, or the event could pass
    // unheard.
    const chooser = page.waitForEvent("filechooser");
    await page.getByRole("button", { name: "Insert" }).click();
    await page.getByRole("menuitem", { name: "Image" }).click();
    // The empty list stands for a dialog left without a choice. The second round has to work all
    // the same.
    await (await chooser).setFiles(files);
  }
  await heard.getByText("Image, Screenshot 4 of 10").waitFor();
  await page.keyboard.press("Control+z");
  // A single undo leads back to ten shapes, so the round without a file has added none.
  await heard.getByText("Undo. iPhone 17, Shapes: 10").waitFor();
});

test("by one key from a shape to its properties and back, and from a text to its format", async () => {
  const { keyboard } = page;
  const heard = page.getByRole("status");
  // Matches only if this very element has the focus, and waits until it does.
  const focused = (element: Locator) => element.and(page.locator(":focus")).waitFor();
  const canvas = phones().getByRole("group", { name: "iPhone 17" });
  await canvas.focus();
  await keyboard.press("Enter");
  await heard.getByText("Device, Screenshot 1 of 10").waitFor();
  await keyboard.press("Tab");
  await heard.getByText("Device, Screenshot 2 of 10").waitFor();
  // F6 leads into the X field, where Control+a makes 200 replace the old value. After Shift+F6 the
  // arrow key must move the shape and not the field's caret: 200 becomes 201.
  await keyboard.press("F6");
  await keyboard.press("Control+a");
  await keyboard.type("200");
  await keyboard.press("Enter");
  await heard.getByText(/^Moved: X 200, .*Device, Screenshot 2 of 10$/).waitFor();
  await keyboard.press("Shift+F6");
  await keyboard.press("ArrowRight");
  await heard.getByText(/^Moved: X 201, /).waitFor();
  await keyboard.press("Delete");
  await heard.getByText("Removed. iPhone 17, Shapes: 9").waitFor();
  await keyboard.press("Control+z");
  await heard.getByText("Undo. iPhone 17, Shapes: 10").waitFor();

  await page.getByRole("button", { name: "Insert" }).click();
  await page.getByRole("menuitem", { name: "Text" }).click();
  await focused(canvas);
  await keyboard.press("Enter");
  const text = page.getByRole("textbox", { name: "Text", exact: true });
  await focused(text);
  // F6 reaches the bold button first, as checked below, so one Tab leads to italic. Enter there
  // switches it on and returns the focus to the text.
  await keyboard.press("F6");
  await keyboard.press("Tab");
  await keyboard.press("Enter");
  await focused(text);
  await page.getByRole("button", { name: "Toggle italic", pressed: true }).waitFor();
  await keyboard.press("F6");
  await focused(page.getByRole("button", { name: "Toggle bold" }));
  // The first Escape goes back from the format to the text, so the typing lands there. The second
  // leaves the text, and the status then names the shape by its words.
  await keyboard.press("Escape");
  await keyboard.type("Slanted");
  await keyboard.press("Escape");
  await heard.getByText(/Text, Slanted, Screenshot \d+ of 10$/).waitFor();
});

test("a file dialog that a menu led to gives the focus back to the menu's button", async () => {
  const { keyboard } = page;
  // Without `exact` the name would also match "Screenshot 10".
  const more = phones()
    .getByRole("toolbar", { name: "Screenshot 1", exact: true })
    .getByRole("button", { name: "More actions" });
  await more.focus();
  await keyboard.press("Enter");
  await page.getByRole("menuitem", { name: "Save as PNG…" }).focus();
  await keyboard.press("Enter");
  await page.getByRole("dialog", { name: "Save as PNG…" }).waitFor();
  await keyboard.press("Escape");
  await more.and(page.locator(":focus")).waitFor();
});
