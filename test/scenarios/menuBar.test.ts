/*
 * Tests the menu bar against a page that records what it hears. One application serves all tests:
 * after it has started, the page's content is replaced by a plain field and an editable element,
 * and focus changes, keys, history events and menu commands all go into one list in the window. A
 * test first calls focus, which also empties that list, then acts and compares what was heard.
 * Since the page is shared, a test has to leave the menus closed and the language as it was.
 */
import type { Page } from "playwright";
import { afterAll, beforeAll, expect, test } from "vitest";
import { type RunningApplication, startApplication } from "./startApplication.ts";

let application: RunningApplication;
let page: Page;
beforeAll(async () => {
  application = await startApplication();
  ({ page } = application);
});
afterAll(() => application.dispose());

/**
 * The declaration is global, so macos.test.ts uses the same list without an import.
 */
declare global {
  interface Window {
    heard: string[];
  }
}

/** A field and an editor of the page, which tell what they hear of the focus and the keys. */
beforeAll(async () => {
  // The application hands the editing commands back for whichever field has the focus.
  await page.getByRole("button", { name: "New Project" }).first().waitFor();
  await page.evaluate(() => {
    window.heard = [];
    document.body.innerHTML = `<input id="field" value="one two">
      <div id="editor" contenteditable>three</div>`;
    // Keys are noted with their name, as in "keydown Alt", and focus events by type alone.
    const hear = (event: Event): void => {
      window.heard.push(event.type + (event instanceof KeyboardEvent ? ` ${event.key}` : ""));
    };
    // Unlike focus and blur, focusin and focusout bubble, so the body hears them for both
    // elements.
    for (const type of ["focusin", "focusout", "keydown"]) {
      document.body.addEventListener(type, hear);
    }
    const editor = document.getElementById("editor");
    // Plays an editor with its own history: it stops the browser's undo and only notes that it was
    // asked.
    editor?.addEventListener("beforeinput", (event) => {
      if (!event.inputType.startsWith("history")) return;
      event.preventDefault();
      window.heard.push(event.inputType);
    });
    // Commands go into the same list as the events, so a test also sees which came first.
    host.onMenuCommand((command) => {
      window.heard.push(command);
    });
  });
});

const heard = (): Promise<readonly string[]> => page.evaluate(() => window.heard);

async function focus(id: string): Promise<void> {
  await page.locator(`#${id}`).focus();
  // Emptied after focusing, so that the focusin this causes isn't counted.
  await page.evaluate(() => {
    window.heard = [];
  });
}

test("menus open with Alt and arrows, and the page's field notices nothing of it", async () => {
  await focus("field");
  await page.keyboard.press("Alt+e");
  expect(await page.getByRole("menu", { name: "Edit" }).isVisible()).toBe(true);
  // Left and right cancel each other out, so Edit is open again when the next keys choose from it.
  await page.keyboard.press("ArrowLeft");
  await page.keyboard.press("ArrowRight");
  await page.keyboard.press("s");
  await page.keyboard.press("Enter");
  await expect.poll(() => page.evaluate(() => getSelection()?.toString())).toBe("one two");
  // After Alt itself the page hears no key, and no focusout either, although the menu was in use.
  expect(await heard()).toEqual(["keydown Alt", "selectAll"]);
  expect(await page.evaluate(() => document.activeElement?.id)).toBe("field");
});

test("Undo reaches an editor that keeps its own history", async () => {
  await focus("editor");
  await page.getByRole("menuitem", { name: "Edit" }).click();
  await page.getByRole("menuitem", { name: "Undo" }).click();
  // The command is announced first, and only then does the editor get its undo.
  await expect.poll(heard).toEqual(["undo", "historyUndo"]);
});

test("shortcuts work on a keyboard that types another script", async () => {
  await focus("field");
  const session = await page.context().newCDPSession(page);
  // Sends a key and its place on the keyboard separately, which a press by Playwright can't do for
  // a Cyrillic layout. The protocol's modifier bits are 1 for Alt and 2 for Control.
  const press = async (modifier: "Alt" | "Control", key: string, code: string): Promise<void> => {
    const modifiers = modifier === "Alt" ? 1 : 2;
    await session.send("Input.dispatchKeyEvent", { type: "rawKeyDown", modifiers, key, code });
  };
  await press("Control", "Ж", "Semicolon");
  await press("Control", "я", "KeyZ");
  // Only the key in the place of a Latin letter is translated: "я" on KeyZ arrives as "z", while
  // "Ж" on Semicolon stays as it is.
  expect(await heard()).toEqual(["keydown Ж", "keydown z"]);
  await press("Alt", "м", "KeyV");
  expect(await page.getByRole("menu", { name: "View" }).isVisible()).toBe(true);
  await page.keyboard.press("Tab");
});

test("Alt reaches the bar when nothing else was done meanwhile, and a letter then its menu", async () => {
  const isOpen = (): Promise<boolean> =>
    page.locator("desktop-shell[data-open]").count().then(Boolean);
  // Here Alt goes down and up during a drag, and its release mustn't open the bar.
  await page.mouse.move(300, 400);
  await page.mouse.down();
  await page.keyboard.down("Alt");
  await page.mouse.move(320, 400);
  await page.keyboard.up("Alt");
  await page.mouse.up();
  expect(await isOpen()).toBe(false);

  await page.keyboard.press("Alt");
  expect(await isOpen()).toBe(true);
  await page.keyboard.press("h");
  expect(await page.getByRole("menu", { name: "Help" }).isVisible()).toBe(true);
  // The same key that opened the bar closes it, even from within a menu.
  await page.keyboard.press("Alt");
  expect(await isOpen()).toBe(false);
});

test("menus that share a letter open one after the other", async () => {
  await page.evaluate(() => host.loadInterfaceLanguage("es"));
  // Both Spanish names begin with A. Repeating the shortcut moves on to the other menu, and the
  // third time comes back to the first.
  for (const name of ["Archivo", "Ayuda", "Archivo"]) {
    await page.keyboard.press("Alt+a");
    expect(await page.getByRole("menu").getAttribute("aria-label")).toBe(name);
  }
  await page.keyboard.press("Escape");
  // Later tests look for English names, so they must not begin before the bar is English again.
  await page.evaluate(() => host.loadInterfaceLanguage("en"));
  await page.getByRole("menuitem", { name: "File" }).waitFor();
});

test("Escape closes a menu, and the page has its keys again", async () => {
  await focus("field");
  const click = () => page.getByRole("menuitem", { name: "File" }).click();
  // The last click follows so soon that it could be the second of a double-click.
  for (const open of [() => page.keyboard.press("Alt+f"), click, click]) {
    await open();
    expect(await page.getByRole("menu").count()).toBe(1);
    await page.keyboard.press("Escape");
    expect(await page.getByRole("menu").count()).toBe(0);
    expect(await page.locator("desktop-shell[data-open]").count()).toBe(0);
    // Focus may come back a moment after the menu has gone, so this waits instead of checking
    // once.
    await page.locator("#field:focus").waitFor();
  }
});

test("registered keys choose their item from anywhere; other keys go to the page", async () => {
  await focus("field");
  await page.keyboard.press("Control+d");
  await page.keyboard.press("Control+n");
  // The dialog that opens then takes the focus.
  await expect
    .poll(async () => (await heard()).filter((entry) => !entry.startsWith("focus")))
    .toEqual(["keydown Control", "keydown d", "keydown Control", "newProject"]);
});
