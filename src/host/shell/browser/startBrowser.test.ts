/*
 * Runs `startBrowser` against small shell scripts that play the browser, and checks which of them
 * ends up showing the window and what is printed about the others. A script writes words to
 * descriptor 4; they arrive as data of `fromBrowser`, where the callback in `start` takes
 * "offered" as obeying and "shown" as success. The folder and the list of shown browsers are new
 * for each test, while the listeners for page requests are shared. Tests about waiting hold the
 * clock and move it on themselves when a script has reached a certain point.
 */
import { writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { Listeners } from "../Listeners.ts";
import type { BrowserProcess } from "./launchBrowser.ts";
import { startBrowser } from "./startBrowser.ts";

let folder: string;
let shown: string[];
const server = new Listeners<"pageAsked">();
const said = (): string => vi.mocked(console.error).mock.calls.join("\n");

beforeEach(async () => {
  folder = await temporaryFolder();
  shown = [];
  vi.spyOn(console, "error").mockImplementation(() => undefined);
  return () => vi.restoreAllMocks();
});

/** A browser whose program does this; one that works offers its page through the pipe, and shows it. */
async function browser(name: string, does: string): Promise<string> {
  const file = path.join(folder, name);
  await writeFile(file, `#!/bin/sh\n${does}\n`, { mode: 0o755 });
  return file;
}
/**
 * `exec` puts the sleep in the shell's place, so that ending the process leaves no child of it
 * behind.
 */
const works = (): Promise<string> => browser("works", "printf shown >&4; exec sleep 60");

async function start(
  browsers: readonly string[],
  heard: (process: BrowserProcess, text?: string) => void = () => undefined,
): Promise<void> {
  // `startBrowser` kills only browsers with a problem. The one that succeeds runs on until the
  // test is over and the signal aborts.
  const opening = new AbortController();
  onTestFinished(() => {
    opening.abort();
  });
  const options = {
    browsers,
    address: "",
    profileFolder: path.join(folder, "Profile"),
    machineId: "",
    width: 1,
    height: 1,
    isHeadless: true,
    signal: opening.signal,
    onPageAsked: (listener: () => void) => server.on("pageAsked", listener),
  };
  await startBrowser(options, async (process, obeys) => {
    // This first call has no text: it lets a test act on a browser that never writes anything.
    heard(process);
    await new Promise<void>((resolve) => {
      process.fromBrowser.on("data", (text: Buffer) => {
        if (text.toString() === "offered") obeys();
        heard(process, text.toString());
        if (text.toString() === "shown") resolve();
      });
    });
    shown.push(path.basename(process.program));
  });
}

/** The time that passes is the test's. */
function holdTime(): void {
  // Only these two are held. `setImmediate` and the pipes go on in real time, so the scripts'
  // output still arrives.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
}

// Windows takes no script for a program.
describe.skipIf(process.platform === "win32")("a browser", () => {
  test.each([
    ["RemoteDebuggingAllowed", "exec sleep 60", undefined],
    ["DeveloperToolsAvailability", "printf '{}' >&4; exec sleep 60", "{}"],
  ])(
    "that the policy %s keeps from being steered gives way to the next",
    async (policy, does, sign) => {
      // `sign` is what the script has written when time moves on. With "{}" the browser counts as
      // answering, and this decides which policy the message names.
      holdTime();
      const forbidden = await browser("forbidden", does);
      await start([forbidden, await works()], (process, text) => {
        if (process.program !== forbidden || text !== sign) return;
        setImmediate(() => {
          server.emit("pageAsked");
          vi.advanceTimersByTime(20_000);
        });
      });
      expect(shown).toEqual(["works"]);
      expect(said()).toContain(`"${forbidden}" doesn't let Zentarro show its window.`);
      expect(said()).toContain(`policy ${policy} `);
    },
  );

  test("that is slow gets the time it needs, before it asks for the page and after it offers it", async () => {
    holdTime();
    const mark = path.join(folder, "mark");
    const wait = `while [ ! -e "${mark}" ]; do sleep 0.01; done`;
    const slow = await browser(
      "slow",
      `${wait}; rm "${mark}"; printf offered >&4; ${wait}; printf shown >&4; exec sleep 60`,
    );
    await start([slow, await works()], (_, text) => {
      if (text === "shown") return;
      setImmediate(() => {
        if (text === "offered") server.emit("pageAsked");
        // One millisecond short of the limit, twice: 119,998 ms pass in all, but the text between
        // them starts the minute again. The second wait also outlasts the 20 seconds for obeying,
        // which do nothing once "offered" has come.
        vi.advanceTimersByTime(59_999);
        void writeFile(mark, "");
      });
    });
    expect(shown).toEqual(["slow"]);
    expect(said()).toBe("");
  });

  test.each([
    ["before it asks for the page", "exec sleep 60", undefined],
    ["after it offers it", "printf offered >&4; exec sleep 60", "offered"],
  ])("that hangs %s gives way to the next after a minute", async (_, does, sign) => {
    holdTime();
    const hung = await browser("hung", does);
    await start([hung, await works()], (process, text) => {
      if (process.program !== hung || text !== sign) return;
      setImmediate(() => vi.advanceTimersByTime(60_000));
    });
    expect(shown).toEqual(["works"]);
    expect(said()).toBe(`"${hung}" gave no sign of life for a minute`);
  });

  test("that starts itself anew, and so ends without a window, gets one more try", async () => {
    const mark = path.join(folder, "mark");
    // The first run finds no mark, leaves one and ends. The second, after a real second of
    // waiting, finds it and shows the window, so "works" is never started.
    const does = `[ -e "${mark}" ] && printf shown >&4 && exec sleep 60; touch "${mark}"`;
    await start([await browser("anew", does), await works()]);
    expect(shown).toEqual(["anew"]);
  });

  test("that can't show the window is told with its reason, and the application ends", async () => {
    const missing = path.join(folder, "missing");
    const broken = await browser("broken", "echo No display >&2");
    await expect(start([missing, broken])).rejects.toThrow("No browser shows the window.");
    // "broken" runs twice since it ended by itself, but only the problem of its last run is
    // printed.
    expect(said()).toMatch(/missing" can't be started: .*ENOENT\n.*broken" ended .*\nNo display$/);
  });
});
