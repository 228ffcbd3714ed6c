/*
 * Runs the application as if on macOS, on a system where shell scripts can stand in for the
 * programs it calls. Before each test a new folder gets a script for the system's settings and one
 * for the browser, and the application is started with that folder first in its PATH. The browser
 * script writes what it is asked to open into a file there, which the tests poll. The tests then
 * check which keys, clicks and links the application keeps, changes or passes on.
 */
import { readFile, writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, afterEach, expect, test } from "vitest";
import { findBrowser } from "#host/shell/browser/findBrowser.js";
import { temporaryFolder } from "../temporaryFolder.ts";
import { type RunningApplication, startApplication } from "./startApplication.ts";

/** Lets the application believe that it runs on macOS. */
const AS_MAC = `Object.defineProperty(process, "platform", { value: "darwin" })`;

let application: RunningApplication;
let folder: string;
/** What was asked of macOS and of the user's own browser. */
const asked = (): Promise<string> => readFile(path.join(folder, "asked"), "utf8").catch(() => "");

// Each test gets its own folder and application, so neither the page's listeners nor the file of
// requests carries over.
beforeEach(async () => {
  folder = await temporaryFolder();
  // Writes an executable script and returns its path. Its name matters where the application finds
  // it through PATH.
  const program = async (name: string, script: string): Promise<string> => {
    const file = path.join(folder, name);
    await writeFile(file, `#!/bin/sh\n${script}\n`, { mode: 0o755 });
    return file;
  };
  // German comes first in this list, which is why the menus below are looked up by German names.
  await program("defaults", `printf '(\\n    "de-DE",\\n    "en-US"\\n)\\n'`);
  // One script plays two parts. With several arguments it becomes the real browser that shows the
  // application's window, and exec never returns to the echo. With a single argument, a link, it
  // only notes that link.
  const browser = `[ $# -gt 1 ] && exec "${findBrowser()}" "$@"; echo "browser $1" >> "${folder}/asked"`;
  application = await startApplication({
    environment: {
      PATH: `${folder}:${process.env["PATH"]}`,
      ZENTARRO_BROWSER: await program("browser", browser),
      NODE_OPTIONS: `--import=data:text/javascript,${encodeURIComponent(AS_MAC)}`,
    },
  });
});
afterEach(() => application.dispose());

// Its programs are stood in for by scripts.
const hasScripts = process.platform !== "win32";

test.runIf(hasScripts)("the system gets its keys, in the user's language", async () => {
  const { page } = application;
  await page.getByRole("menuitem", { name: "Ansicht" }).click();
  const item = page.getByRole("menuitem", { name: /Vollbild/ });
  expect(await item.locator("kbd").textContent()).toBe("⌃⌘F");
  await page.keyboard.press("Escape");
  await page.keyboard.press("Escape");
  await page.evaluate(() => {
    window.heard = [];
    window.addEventListener("keydown", (event) => {
      // The check waits until all listeners have had the event, since a later one may still
      // prevent it.
      setTimeout(() => {
        if (!event.defaultPrevented) window.heard.push(event.code);
      });
    });
  });
  // The application takes these two itself, so they must be missing from what is left.
  const own = ["Meta+p", "F11"];
  const ofSystem = {
    "Meta+h": "KeyH",
    "Alt+Meta+h": "KeyH",
    "Meta+m": "KeyM",
    "Meta+w": "KeyW",
    "Control+Meta+f": "KeyF",
    "Control+Meta+Space": "Space",
    "Control+Meta+q": "KeyQ",
    "Shift+Meta+q": "KeyQ",
  };
  for (const key of [...own, ...Object.keys(ofSystem)]) await page.keyboard.press(key);
  const modifiers = /^(Meta|Alt|Control|Shift)/;
  // Holding a modifier is a keydown of its own: Control+Meta+f also brings ControlLeft and
  // MetaLeft, and only KeyF is to be compared.
  const left = (await page.evaluate(() => window.heard)).filter((code) => !modifiers.test(code));
  expect(left).toEqual(Object.values(ofSystem));
});

test.runIf(hasScripts)("presses arrive as the application knows them", async () => {
  const { page } = application;
  await page.evaluate(() => {
    window.heard = [];
    window.addEventListener("keydown", ({ key, ctrlKey, altKey }) => {
      if (ctrlKey && altKey) window.heard.push(`Ctrl+Alt+${key}`);
    });
    window.addEventListener("pointerdown", ({ button, ctrlKey }) => {
      window.heard.push(`${ctrlKey ? "Ctrl+" : ""}button ${button}`);
    });
  });
  // Option makes this letter an accent.
  const keys = { type: "rawKeyDown", key: "Dead", code: "KeyI", modifiers: 1 + 4 } as const;
  // Sent through the DevTools protocol, since a press by Playwright would carry the plain letter
  // instead of the dead key. The modifiers are the protocol's bits for Alt (1) and Meta (4), and
  // the page is to hear them as Ctrl+Alt with the letter of the physical key.
  await (await page.context().newCDPSession(page)).send("Input.dispatchKeyEvent", keys);
  // A click with Meta arrives as one with Ctrl, and a click with Control as the right button
  // without Ctrl.
  for (const key of ["Meta", "Control"]) {
    await page.keyboard.down(key);
    await page.mouse.click(5, 300);
    await page.keyboard.up(key);
  }
  expect(await page.evaluate(() => window.heard)).toEqual([
    "Ctrl+Alt+i",
    "Ctrl+button 0",
    "button 2",
  ]);
});

test.runIf(hasScripts)("a link that lands here goes on to the user's own browser", async () => {
  const { page } = application;
  const session = await page.context().newCDPSession(page);
  const url = "https://elsewhere.example/a?b=c&d";
  // The new page is created from outside the application's page, so no click handler there can
  // catch the link first.
  await session.send("Target.createTarget", { url });
  await expect.poll(asked).toBe(`browser ${url}\n`);
  // The page that the link opened is closed again, and only the application's own is left.
  await expect.poll(() => page.context().pages().length).toBe(1);
});

test.runIf(hasScripts)("the application ends with its window", async () => {
  await application.closeWindow();
  expect(await application.ended).toBe(0);
});
