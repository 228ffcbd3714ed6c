/*
 * Presses buttons twice, in quick series or for long, and checks that each press does what was
 * meant and nothing that comes under the pointer or the focus afterwards. The tests share one
 * project made from a template and run in order on what earlier ones left. Most of them prove that
 * something did not happen, by counting rows, screenshots or open questions.
 */
import { mkdir, writeFile } from "node:fs/promises";
import path from "node:path";
import type { Locator, Page } from "playwright";
import { afterAll, beforeAll, expect, test } from "vitest";
import { middleOf } from "./captures.ts";
import { type RunningApplication, startApplication } from "./startApplication.ts";

let application: RunningApplication;
let page: Page;

beforeAll(async () => {
  application = await startApplication();
  ({ page } = application);
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.getByRole("button", { name: "New Project" }).first().click();
  await page.getByRole("button", { name: "Golden Hour" }).click();
  await page.getByRole("button", { name: "Create from Template" }).click();
  await rows().first().waitFor();
});
afterAll(() => application.dispose());

/**
 * `beforeAll` can use these although they stand below it, because it runs only after the whole
 * module has been evaluated.
 */
const rows = () => page.locator("[data-row-id]");
const card = () => page.getByRole("main").getByRole("button").first();
const button = (name: string) => page.getByRole("button", { name, exact: true }).first();
const question = () => page.getByRole("alertdialog");

async function leaveProject(): Promise<void> {
  await button("Back to Projects").click();
  await page.getByRole("heading", { name: "Projects" }).waitFor();
}

/** The later half of a double-click, on what has come under the pointer meanwhile. */
async function pressAgain(target: Locator): Promise<void> {
  const { x, y } = await middleOf(target);
  await page.mouse.move(x, y);
  // A count of 2 makes the browser take this as the second click of a double-click, though the
  // first one went to another element.
  await page.mouse.down({ clickCount: 2 });
  await page.mouse.up({ clickCount: 2 });
}

test("Duplicate makes a copy at each of five quick presses", async () => {
  const bar = page.getByRole("region", { name: "Common properties" });
  const select = async (key: string) => {
    await page.getByRole("main").getByRole("heading").first().click();
    // The key acts on what has the focus, so the row's group gets it first.
    await page.getByRole("main").getByRole("group").first().focus();
    await page.keyboard.press(key);
  };
  const shapesOfRow = async () => {
    await select("Control+a");
    return Number.parseInt(await bar.getByText(/^\d+ shapes$/).innerText(), 10);
  };
  const before = await shapesOfRow();
  await select("Enter");
  // Sends five presses with a rising click count, as a fast hand does. Each must add one shape, so
  // 12 become 17.
  await bar.getByRole("button", { name: /^Duplicate/ }).click({ clickCount: 5 });
  expect(await shapesOfRow()).toBe(before + 5);
});

test("a held key goes on pressing its button, though another key is let go", async () => {
  const level = page.getByRole("group", { name: "Zoom" });
  await button("Zoom in").focus();
  const levels = [];
  await page.keyboard.down("Shift");
  // Shift is held from before. In the first round it is let go while Enter stays down, and the
  // zoom level is noted. In the second, Enter goes on repeating. The level can differ from the
  // first only if those repeats still pressed the button.
  for (const release of ["Shift", "Enter"]) {
    await page.keyboard.down("Enter");
    await page.keyboard.down("Enter");
    await page.keyboard.up(release);
    levels.push(await level.innerText());
  }
  expect(levels[1]).not.toBe(levels[0]);
});

test("a double-click on an entry of the menu bar presses nothing under it", async () => {
  await page.getByRole("menuitem", { name: "Edit" }).click();
  await page.getByRole("menuitem", { name: "Undo" }).click();
  await page.getByRole("status").getByText(/^Undo/).waitFor();
  // Stands for the second half of a double-click on "Undo", landing on a button that would leave
  // the project. Rows at the end show that it was ignored, while the later click on "Zoom out" is
  // an ordinary one.
  await pressAgain(button("Back to Projects"));
  await button("Zoom out").click();
  expect(await rows().count()).toBeGreaterThan(0);
});

test("a long press on a button near the window's foot opens its menu and chooses nothing", async () => {
  const screenshot = page.getByRole("toolbar", { name: /^Screenshot/ }).first();
  const more = screenshot.getByRole("button", { name: "More actions" });
  await more.scrollIntoViewIfNeeded();
  const { x, y } = await middleOf(more);
  await page.mouse.move(x, y);
  await page.mouse.down();
  // The button is let go only after 300 ms, when the menu may already lie under the pointer. The
  // release must not choose an entry, such as one that asks a question.
  await page.waitForTimeout(300);
  await page.mouse.up();
  await page.getByRole("menu").waitFor();
  await page.keyboard.press("Escape");
  expect(await question().count()).toBe(0);
});

test("a double-click on a button that moves its row presses nothing else", async () => {
  const screenshots = page.getByRole("toolbar", { name: /^Screenshot/ });
  // With a second row there is somewhere to move the first one to.
  await button("Duplicate row").click();
  const before = await screenshots.count();
  await page.getByRole("button", { name: "Move down" }).first().dblclick();
  // Something that must not happen can't be waited for, so a wrong press gets this time to show
  // itself.
  await page.waitForTimeout(300);
  expect([await question().count(), await screenshots.count()]).toEqual([0, before]);
  // One undo for the move and one for the copy lead back to a single row. A second move by the
  // double-click would use up an undo and leave two.
  for (const _ of ["move", "duplicate"]) await page.keyboard.press("Control+z");
  await expect.poll(() => rows().count()).toBe(1);
});

test("a key right after the beginning of an export doesn't end it", async () => {
  const folder = path.join(application.userFolder, "Exports");
  await mkdir(folder);
  await writeFile(path.join(application.userFolder, "export-folder.txt"), folder);
  await page.keyboard.press("Control+e");
  await page.getByRole("dialog", { name: "Exporting" }).waitFor();
  // Either key would press a button that has the focus. The message with the number of screenshots
  // comes only if the export ran on to its end.
  for (const key of [" ", "Enter"]) await page.keyboard.press(key);
  await page.getByText(/^\d+ screenshots exported/).waitFor();
});

test("a double-click on a project opens it and presses nothing there", async () => {
  const screenshots = page.getByRole("toolbar", { name: /^Screenshot/ });
  const before = await screenshots.count();
  // Any of these buttons, if pressed, would add screenshots or start a deletion. Each round opens
  // the project by a single click and sends the second half to where the button then is.
  for (const name of ["Duplicate row", "Add screenshot", "Delete Screenshot"]) {
    await leaveProject();
    await card().click();
    await pressAgain(button(name));
  }
  await page.keyboard.press("Escape");
  expect(await screenshots.count()).toBe(before);
});

test.each(["double-click", "held key"] as const)(
  "a %s asks whether to delete a project, and doesn't answer",
  async (way) => {
    await leaveProject();
    await card().click({ button: "right" });
    const entry = page.getByRole("menuitem", { name: "Delete…" });
    if (way === "held key") {
      await entry.focus();
      await page.keyboard.down("Enter");
      await question().waitFor();
      // Enter was never let go, so this is a repeat, and it arrives when the question is already
      // open.
      await page.keyboard.down("Enter");
      await page.keyboard.up("Enter");
    } else {
      await entry.click();
      await pressAgain(question().getByRole("button", { name: "Delete" }));
    }
    // Cancel can be pressed only if the question is still unanswered. That the card then opens
    // shows that the project exists, and leaves it open for the next case, which begins by leaving
    // it.
    await question().getByRole("button", { name: "Cancel" }).click();
    await card().click();
    await rows().first().waitFor();
  },
);
