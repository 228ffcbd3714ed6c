/*
 * Drives the running application from outside and checks how its window, its page and the host
 * behind them behave together: closing, crashes, second starts, stored data, links and file
 * dialogs. Each test starts an application of its own, and the one held in the shared
 * `application` variable is disposed of after the test. Functions given to `page.evaluate` run
 * inside the page, where the global `host` is the way to the host process, so they can't use
 * variables of the test. A run is over when `ended` settles with the exit code, which the tests
 * expect to be 0.
 */
import { chmod, mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { once } from "node:events";
import { createServer } from "node:net";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterEach, expect, onTestFinished, test, vi } from "vitest";
import { isWine } from "../isWine.ts";
import { freePort } from "../freePort.ts";
import { temporaryFolder } from "../temporaryFolder.ts";
import { type RunningApplication, startApplication } from "./startApplication.ts";

/**
 * Holds one application at a time for the hook below. A test that keeps a further one running has
 * to dispose of it itself.
 */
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

test("whoever built it, the page that runs is the fast one", async () => {
  application = await startApplication();
  // The slow one, for development, notes in each element's record who made it.
  const button = application.page.getByRole("button", { name: "New Project" });
  const isSlow = await button.evaluate((element) => {
    const fields = Object.entries(element);
    // React keeps its record on the element under a key with a random ending, so the key is found
    // by its start. Without such a key, taking the result apart throws and the test fails.
    const [, record] = fields.find(([name]) => name.startsWith("__reactFiber"))!;
    // Development builds of React define this field even where its value is null, so what counts
    // is whether it exists.
    return "_debugOwner" in (record as object);
  });
  expect(isSlow).toBe(false);
});

test("changes that can't be saved hold the window until the user gives them up", async () => {
  application = await startApplication();
  const { page } = application;
  await page.evaluate(() => host.setCloseHandler(async () => false));
  await application.closeWindow();
  const box = page.getByRole("alertdialog", { name: "Your latest changes couldn't be saved." });
  await box.waitFor();
  expect(await box.getByRole("button").allTextContents()).toEqual(["Close Anyway", "Cancel"]);
  // Enter has to mean Cancel, although Close Anyway comes first: had it closed the application,
  // the second round below would find no window to close.
  await page.keyboard.press("Enter");
  await box.waitFor({ state: "detached" });

  await application.closeWindow();
  await box.getByRole("button", { name: "Close Anyway" }).click();
  expect(await application.ended).toBe(0);
});

/** Windows knows no signals: they end a program at once. */
const hasSignals = process.platform !== "win32";

test.runIf(hasSignals)("the page saves before the application ends with its terminal", async () => {
  application = await startApplication();
  const { page, userFolder } = application;
  await page.evaluate(() => {
    // The project is created before the handler answers true, so it reaches the file only if the
    // application waits for that answer.
    host.setCloseHandler(async () => {
      await host.createProject("Saved", '{"r":[]}');
      return true;
    });
  });
  // SIGHUP is what a process gets when its terminal goes away. Left unhandled, it would kill the
  // process, and there would be no exit code 0.
  application.process.kill("SIGHUP");
  expect(await application.ended).toBe(0);
  expect(await readFile(path.join(userFolder, "data", "projects.json"), "utf8")).toContain("Saved");
});

/** Lets the host fail, outside of all that anybody waits for, when it gets this signal. */
const FAULT = `process.on("SIGUSR2", () => { throw new Error("A fault"); })`;

test.runIf(hasSignals)(
  "the window stays, and still saves, after a failure that nobody waited for",
  async () => {
    // The data address loads FAULT as a module before the program's own code. It must be encoded,
    // because Node splits NODE_OPTIONS at spaces and gives double quotes a meaning.
    const NODE_OPTIONS = `--import=data:text/javascript,${encodeURIComponent(FAULT)}`;
    application = await startApplication({ environment: { NODE_OPTIONS } });
    // An error thrown in a signal handler is an uncaught exception, which by default ends a Node
    // process.
    application.process.kill("SIGUSR2");
    const name = await application.page.evaluate(async () => {
      // The host has taken the signal by the time that it answers the second.
      await host.appVersion();
      return (await host.createProject("Saved", '{"r":[]}')).name;
    });
    expect(name).toBe("Saved");
    await application.closeWindow();
    expect(await application.ended).toBe(0);
  },
);

test("a page that never answers closes after ten seconds", async () => {
  application = await startApplication();
  await application.page.evaluate(() => {
    // This promise never settles, so just the application's own time limit can end the wait.
    host.setCloseHandler(() => new Promise(() => undefined));
  });
  const start = performance.now();
  await application.closeWindow();
  expect(await application.ended).toBe(0);
  // The limit is ten seconds; a tenth of a second is left for timers and clocks that don't agree
  // exactly.
  expect(performance.now() - start).toBeGreaterThan(9900);
});

test("a page that crashes while it is asked closes at once", async () => {
  application = await startApplication();
  const { page } = application;
  await page.evaluate(() => {
    host.setCloseHandler(() => new Promise(() => undefined));
  });
  const start = performance.now();
  await application.closeWindow();
  const session = await page.context().newCDPSession(page);
  // The page dies before it can answer this command properly, so nothing awaits it, and the catch
  // keeps a late rejection from failing the run.
  session.send("Page.crash").catch(() => undefined);
  expect(await application.ended).toBe(0);
  // Only then would a page that never answers close.
  expect(performance.now() - start).toBeLessThan(10_000);
});

test("a second start ends at once, and the first goes on", async ({ skip }) => {
  skip(isWine, "a second start isn't noticed");
  application = await startApplication();
  // The same user folder makes this a second start of the same application. The expected rejection
  // becomes text here; if the start succeeded instead, the check below would get an application
  // and fail.
  const second = await startApplication({ userFolder: application.userFolder }).catch(String);
  expect(second).toContain("ended at its start, with code 0");
  expect(await application.page.evaluate(() => document.title)).toBe("Zentarro");
});

test("an agent's call that comes before the page waits for it, and runs once", async () => {
  const userFolder = await temporaryFolder();
  const settings = JSON.stringify({ enabled: true, token: "secret" });
  // The settings must lie in the user folder before the start, and the token in them is the one
  // that the calls below send.
  await writeFile(path.join(userFolder, "mcp.json"), settings);
  const port = await freePort();
  const environment = { ZENTARRO_MCP_PORT: String(port) };
  // Not awaited, so that the calls below begin while the application is still starting.
  const starting = startApplication({ userFolder, environment });
  const call = async (name: string, args = {}): Promise<unknown> => {
    const params = { name, arguments: args };
    const answer = await fetch(`http://127.0.0.1:${port}/mcp`, {
      method: "POST",
      headers: { Authorization: "Bearer secret" },
      body: JSON.stringify({ jsonrpc: "2.0", id: 1, method: "tools/call", params }),
    });
    // An answer without a result makes the next line throw, which `vi.waitFor` treats like a
    // refused connection: it tries again.
    const { result } = (await answer.json()) as { result: { structuredContent?: unknown } };
    return result.structuredContent;
  };
  // Until the port listens, `fetch` rejects and the call is repeated, for two minutes at most. The
  // first answer with a result ends the wait.
  const made = await vi.waitFor(() => call("create_project", { name: "Trips" }), 120_000);
  application = await starting;
  expect(made).toMatchObject({ name: "Trips" });
  // `toMatchObject` compares the lengths of arrays too, so a call that ran twice would show as a
  // second project and fail.
  expect(await call("list_projects")).toMatchObject({ projects: [{ name: "Trips" }] });
});

test("what the page stores is there at the next start, wherever that finds a free port", async () => {
  const first = await startApplication();
  // `application` will hold the second start, so the hook after each test wouldn't reach this one.
  onTestFinished(() => first.dispose());
  await first.page.evaluate(() => {
    // Umlauts, a space, # and % come out changed if the text is encoded or decoded once too often
    // on its way.
    localStorage.setItem("kept", "größe #1 %");
  });
  const { host, port } = new URL(first.page.url());
  await first.closeWindow();
  await first.ended;
  // Occupies the port that the first start had, which forces the second one to another. Browsers
  // keep localStorage by origin, and the port is part of it, so the value survives only if the
  // application carries it over.
  const stranger = createServer().listen(Number(port), "127.0.0.1");
  onTestFinished(() => void stranger.close());
  // `listen` returns before the port is taken; starting the application earlier would leave a race
  // for it.
  await once(stranger, "listening");
  application = await startApplication({ userFolder: first.userFolder });
  const { page } = application;
  expect(await page.evaluate(() => localStorage.getItem("kept"))).toBe("größe #1 %");
  expect(new URL(page.url()).host).not.toBe(host);
  expect(new URL(page.url()).hash).toBe("");
});

test.runIf(process.platform === "linux")(
  "the page stays where it is, and only secure links open, in the user's own browser",
  async () => {
    const folder = await mkdtemp(path.join(tmpdir(), "zentarro-links-"));
    const opened = path.join(folder, "opened");
    // Stands in for the desktop's program that opens addresses.
    await writeFile(path.join(folder, "xdg-open"), `#!/bin/sh\necho "$@" >> "${opened}"\n`);
    await chmod(path.join(folder, "xdg-open"), 0o755);
    // The folder comes first in PATH, so the script is found before a real xdg-open.
    application = await startApplication({
      environment: { PATH: `${folder}:${process.env["PATH"]}` },
    });
    const { page } = application;
    const address = page.url();
    await page.evaluate(() => {
      // The plain link must leave no trace, the secure one is handed over with its space as %20
      // and its & intact, and the change of `location` must not move the page.
      window.open("http://plain.example/");
      window.open("https://secure.example/a b?c&d");
      location.href = "/elsewhere";
    });
    // The script creates the file at its first call, so a failed read counts as empty until then.
    await expect
      .poll(() => readFile(opened, "utf8").catch(() => ""))
      .toBe("https://secure.example/a%20b?c&d\n");
    const shown = page.context().pages();
    expect(shown.map((entry) => entry.url())).toEqual([address]);
    await rm(folder, { recursive: true });
  },
);

test("a crashed page that is left for another comes back with its services", async () => {
  application = await startApplication();
  const { page } = application;
  const session = await page.context().newCDPSession(page);
  session.send("Page.crash").catch(() => undefined);
  // The listener is added in the same turn in which the crash is sent, so the event can't slip by;
  // an await in between could miss it.
  await page.waitForEvent("crash");
  // The link that the browser shows in its place does the same.
  session.send("Page.navigate", { url: "http://elsewhere.example/" }).catch(() => undefined);
  const askVersion = async (): Promise<unknown> => {
    const expression = "host.appVersion()";
    // Asks through the raw session, since Playwright's own page object no longer works after a
    // crash. An answer with a version proves that the application's page came back instead of the
    // foreign address.
    const { result } = await session.send("Runtime.evaluate", { expression, awaitPromise: true });
    return result.value;
  };
  await expect.poll(askVersion).toMatch(/^\d+\.\d+\.\d+$/);
});

test("what the page asked for outlives a lost connection to the host", async () => {
  application = await startApplication();
  const { page } = application;
  // This call stays open until the dialog is answered, so it is awaited only at the end. If the
  // lost connection made it fail, the catch would turn the error into text and the check for null
  // would show it.
  const waiting = page.evaluate(() => host.beginImageSave("icon").catch(String));
  await page.getByRole("dialog").waitFor();
  await page.evaluate(() => {
    // Whatever asks for the secret gets the line; nothing but a frame still can.
    const frame = document.createElement("iframe");
    document.body.append(frame);
    (
      frame.contentWindow as unknown as { askForBridgeSecret(text: string): void }
    ).askForBridgeSecret("");
  });
  // An answer here means that the page has won its connection back before the dialog is closed.
  expect(await page.evaluate(() => host.appVersion())).toMatch(/^\d/);
  await page.keyboard.press("Escape");
  expect(await waiting).toBeNull();
});

test("a file dialog opens where the last file was put, takes paths, and asks before it replaces one", async () => {
  application = await startApplication();
  const { page, userFolder } = application;
  const dialog = page.getByRole("dialog");
  const folder = dialog.getByRole("textbox", { name: "Folder" });
  const saving = page.evaluate(() => host.beginImageSave("icon"));
  await folder.fill(userFolder);
  await folder.press("Enter");
  await dialog.getByRole("option", { name: "Window" }).waitFor();
  // The empty space below the entries chooses nothing.
  await dialog.getByRole("listbox").dblclick({ position: { x: 40, y: 250 } });
  await dialog.getByRole("button", { name: "Save" }).click();
  await saving;
  await writeFile(path.join(userFolder, "cover.png"), "");
  const next = page.evaluate(() => host.beginImageSave("icon"));
  await expect.poll(() => folder.inputValue()).toBe(userFolder);
  // Typed without its ending, the name must still be recognized as the existing cover.png.
  await dialog.getByRole("textbox", { name: "Name" }).fill("cover");
  await page.keyboard.down("Enter");
  const question = page.getByRole("alertdialog", { name: /already exists/ });
  await question.waitFor();
  // It is still held, and doesn't answer.
  await page.keyboard.down("Enter");
  await page.keyboard.up("Enter");
  expect(await question.count()).toBe(1);
  // The first Escape dismisses the question, the second the dialog beneath it, which gives null.
  await page.keyboard.press("Escape");
  await page.keyboard.press("Escape");
  expect(await next).toBeNull();
  const last = page.evaluate(() => host.beginImageSave("icon"));
  await dialog.getByRole("textbox", { name: "Name" }).fill(path.join("Window", "..", "cover"));
  await page.keyboard.press("Enter");
  await page.getByRole("alertdialog", { name: /already exists/ }).waitFor();
  await page.keyboard.press("Escape");
  // A full path in the name field leads to another folder than the one shown, and that folder is
  // where the next dialog has to open.
  const elsewhere = path.join(userFolder, "Window", "cover");
  await dialog.getByRole("textbox", { name: "Name" }).fill(elsewhere);
  await page.keyboard.press("Enter");
  expect(await last).not.toBeNull();
  // Nobody answers this last dialog; the catch takes the error that comes when the application is
  // disposed of.
  void page.evaluate(() => host.beginImageSave("icon")).catch(() => undefined);
  await expect.poll(() => folder.inputValue()).toBe(path.dirname(elsewhere));
});
