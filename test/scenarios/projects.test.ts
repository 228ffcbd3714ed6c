/*
 * Tests the Projects screen and the window's dialogs in a running application, which each test
 * starts for itself and leaves in a shared variable for the hook to dispose of. The first test
 * sends its input through the keyboard, so its helpers wait until the focus is where the next key
 * has to land. The second opens dialogs by their keys, also above one another. The third deletes a
 * project's folder from outside and looks for the message when it is copied.
 */
import { rm } from "node:fs/promises";
import path from "node:path";
import { afterEach, expect, test } from "vitest";
import { type RunningApplication, startApplication } from "./startApplication.ts";
import { tabTo } from "./tabTo.ts";

let application: RunningApplication;
afterEach(() => application.dispose());

test("with the keyboard alone, projects are made, opened, renamed, starred, copied and deleted", async () => {
  application = await startApplication();
  const { page } = application;
  const press = async (...keys: readonly string[]): Promise<void> => {
    for (const key of keys) await page.keyboard.press(key);
  };
  /** What a card says, without its time. */
  const nameIn = (text: string): string => text.split("\n").slice(0, -1).join(" ");
  // Kept in the order of the page, so the comparisons below check the sorting too. A text of
  // "Trips", "★" and a time on three lines comes out as "Trips ★".
  const cards = async (): Promise<readonly string[]> =>
    (await page.locator("main button").allInnerTexts()).map(nameIn);
  const focused = async (): Promise<string> => nameIn(await page.locator(":focus").innerText());
  // Keys pressed before a dialog has the focus would miss it.
  const name = page.getByRole("textbox", { name: "Project name" }).and(page.locator(":focus"));
  const question = page.locator("[role=alertdialog]:focus-within");
  // The choices are keys pressed between the typed name and the Enter that creates the project. It
  // ends on the Projects screen with the new card focused, which `pick` relies on.
  const create = async (text: string, ...choices: readonly string[]): Promise<void> => {
    await press("Control+n");
    await name.waitFor();
    await page.keyboard.type(text);
    await press(...choices, "Enter");
    await page.locator("[data-row-id]").first().waitFor();
    await tabTo(page, "Back to Projects", "Shift+Tab");
    await press("Enter");
    await page.getByRole("heading", { name: "Projects" }).waitFor();
    expect(await focused()).toBe(text);
  };
  /** Picks an entry of the focused card's menu by its first letters. */
  const pick = async (letters: string): Promise<void> => {
    await press("Shift+F10");
    await page.locator("[role=menu][aria-label$=actions]:focus-within").waitFor();
    // The string is spread into single keys: "du" and "de" need their second letter to tell
    // Duplicate from Delete.
    await press(...letters, "Enter");
  };

  await page.getByRole("heading", { name: "No Projects" }).waitFor();
  await create("Trips");
  // Two stops on, Enter takes a choice in the dialog. Two stops back, the last Enter comes from
  // the name field again.
  await create("Notes", "Tab", "Tab", "Enter", "Shift+Tab", "Shift+Tab");
  expect(await cards()).toEqual(["Trips", "Notes"]);

  // The focus is still on "Notes". What is typed replaces that name and loses its outer spaces,
  // and since "Trips" is taken it becomes "Trips 2".
  await pick("r");
  await name.waitFor();
  await page.keyboard.type(" Trips ");
  await press("Enter");
  await expect.poll(cards).toEqual(["Trips", "Trips 2"]);
  await pick("s");
  // The star moves the card to the front and the focus goes with it, so the next pick copies
  // "Trips 2" and not "Trips".
  await expect.poll(cards).toEqual(["Trips 2 ★", "Trips"]);
  await pick("du");
  await name.waitFor();
  await press("Enter");
  await expect.poll(cards).toEqual(["Trips 2 ★", "Trips", "Trips 2 copy"]);

  // The focus has stayed on the original, not on its copy: "Trips 2" is what the last list lacks.
  await pick("de");
  await question.waitFor();
  // It opens on "Cancel".
  await press("Enter");
  // Until the dialog is gone, Shift+F10 wouldn't reach the card.
  await page.getByRole("alertdialog").waitFor({ state: "detached" });
  await pick("de");
  await question.waitFor();
  await press("Tab", "Enter");
  await expect.poll(cards).toEqual(["Trips", "Trips 2 copy"]);
  // The focused card is gone, and the focus has to move to one that remains, or the keyboard would
  // have lost its place.
  expect(await focused()).toBe("Trips");
});

test("the keys of the window's own dialogs work on every screen", async () => {
  application = await startApplication();
  const { page } = application;
  await page.getByRole("button", { name: "New Project" }).first().waitFor();
  for (const [keys, name] of [
    ["Control+n", "New Project"],
    ["Control+,", "Settings"],
    ["F1", "Zentarro Help"],
  ] as const) {
    await page.keyboard.press(keys);
    await page.getByRole("dialog", { name }).waitFor();
    await page.keyboard.press("Escape");
    await page.getByRole("dialog", { name }).waitFor({ state: "hidden" });
  }

  // Asked for while it lies under another, a dialog comes to the front as it was left.
  const name = page.getByRole("textbox", { name: "Project name" }).and(page.locator(":focus"));
  await page.keyboard.press("Control+n");
  await name.fill("Trips");
  await page.keyboard.press("Control+,");
  await page.getByRole("dialog", { name: "Settings" }).waitFor();
  await page.keyboard.press("Control+n");
  await name.waitFor();
  expect(await name.inputValue()).toBe("Trips");
  // Playwright clicks only what nothing else covers, so the click on "About" also proves that the
  // settings are in front again.
  await page.keyboard.press("Control+,");
  await page.getByRole("button", { name: "About" }).click();
});

test("a copy that fails is told where one looks, also at the end of a long list", async () => {
  application = await startApplication();
  const { page, userFolder } = application;
  // This runs in the page, where `host` is, and can't see the variables of the test. It makes 39
  // numbered projects and then "Last".
  const id = await page.evaluate(async () => {
    const empty = '{"r":[]}';
    for (let number = 1; number < 40; number++) await host.createProject(`Trip ${number}`, empty);
    return (await host.createProject("Last", empty)).id;
  });
  await rm(path.join(userFolder, "data/projects", id), { recursive: true });
  await page.evaluate(() => window.dispatchEvent(new Event("focus")));
  await page.getByRole("button", { name: /^Last/ }).click({ button: "right" });
  await page.getByRole("menuitem", { name: "Duplicate…" }).click();
  await page.getByRole("button", { name: "Duplicate", exact: true }).click();
  const alert = page.getByRole("alert");
  await alert.getByText("Couldn't change the project").waitFor();
  // The box is measured from the top of the viewport. The click on "Last" has scrolled to it, so a
  // message left at the top of a long page would have a negative y.
  const { y } = (await alert.boundingBox())!;
  expect(y).toBeGreaterThan(0);
});
