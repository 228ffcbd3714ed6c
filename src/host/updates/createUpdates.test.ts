/*
 * Drives the whole update path, from the feed request to the started installer, against a local
 * HTTP server and a scripted shell. Before each test a new key pair signs a feed for 1.10.0 while
 * the shell claims to run 1.9.3, so an update is there unless the test changes that. Tests alter
 * `feed` or `served`, queue the button positions to be chosen in `shell.answers`, and then read
 * what happened from `shell.deeds` and the files in the folder.
 */
import { generateKeyPairSync, type KeyObject } from "node:crypto";
import { once } from "node:events";
import { mkdir, readFile, writeFile } from "node:fs/promises";
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import path from "node:path";
import { beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import { signUpdate } from "../../../scripts/sign-update.ts";
import { ScriptedShell } from "#test/ScriptedShell.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import type { MessageBox } from "../shell/DesktopShell.ts";
import type { UpdateFeed } from "./createFeedSource.ts";
import type { UpdateService } from "./createUpdateService.ts";
import { createUpdates } from "./createUpdates.ts";

const HOUR_MS = 3_600_000;

let folder: string;
let shell: ScriptedShell;
let updates: UpdateService;
let feed: UpdateFeed;
let privateKey: KeyObject;
/** What the server answers by path: the feed, and the installer that the feed names. */
let served: Record<string, string | Buffer>;
let server: Server;
let port: number;

/** An installer that only writes down how it was started. */
const installer = (name: string): string =>
  `#!/bin/sh\necho "$@" > "${path.join(folder, name)}.tmp"\n` +
  `mv "${path.join(folder, name)}.tmp" "${path.join(folder, name)}"\n`;

beforeEach(async () => {
  folder = await temporaryFolder();
  const keys = generateKeyPairSync("ed25519");
  ({ privateKey } = keys);
  const publicKey = keys.publicKey.export({ type: "spki", format: "pem" });
  // The shell's resources are this folder, where `createUpdates` looks for the key under this
  // name.
  await writeFile(path.join(folder, "update-key.pem"), publicKey);
  await writeFile(path.join(folder, "setup"), installer("installed"));
  feed = signUpdate("1.10.0", path.join(folder, "setup"), privateKey);
  // The same bytes as the signed file. A test that replaces them breaks the match with the feed.
  served = { "/setup": installer("installed") };

  server = createServer((request, response) => {
    const address = request.url ?? "";
    // Looked up at each request, so a test can still change the feed after the server has started.
    // An entry in `served` wins over the feed.
    const body = served[address] ?? (address === "/feed.json" ? JSON.stringify(feed) : undefined);
    response.statusCode = body === undefined ? 404 : 200;
    response.end(body);
  }).listen(0, "127.0.0.1");
  onTestFinished(() => void server.close());
  // Port 0 lets the system choose a free port, which is known only once the server listens.
  await once(server, "listening");
  ({ port } = server.address() as AddressInfo);

  shell = new ScriptedShell(path.join(folder, "user"), { version: "1.9.3", resources: folder });
  updates = createUpdates(shell, `http://127.0.0.1:${port}/feed.json`);
  onTestFinished(() => {
    updates.stop();
  });
});

/** The main lines of the message boxes shown so far. */
const messages = (): string[] =>
  shell.deeds.flatMap(([deed, box]) =>
    deed === "showMessage" ? [(box as MessageBox).message] : [],
  );

/** What the installer was started with. */
const installed = (): Promise<string> => readFile(path.join(folder, "installed"), "utf8");

const AVAILABLE = "A new version of Zentarro is available!";
const READY = "A new version of Zentarro is ready to install!";

/** There, only a program made for it can be an installer. */
const hasScripts = process.platform !== "win32";

describe("a check that the user asks for", () => {
  test.runIf(hasScripts)("offers, downloads and installs a signed update", async () => {
    // Changed after signing, and the update is still accepted: the signature doesn't cover the
    // notes.
    feed = { ...feed, releaseNotes: "<ul><li>Faster &amp; calmer</li><LI>&lt;b&gt;</li></ul>" };
    shell.openWindow();
    // Install Update, then Install and Relaunch.
    shell.answers.push(0, 0);
    await updates.checkForUpdates();
    const [box] = shell.deeds.flatMap(([deed, shown]) => (deed === "showMessage" ? [shown] : []));
    expect(box).toMatchObject({
      title: "Software Update",
      detail:
        "Zentarro 1.10.0 is now available—you have 1.9.3. Would you like to download it now?" +
        "\n\n• Faster & calmer\n• <b>",
      buttons: ["Install Update", "Remind Me Later", "Skip This Version"],
    });
    expect(messages()).toEqual([AVAILABLE, READY]);
    const progress = shell.deeds
      .filter(([deed]) => deed === "setProgress")
      .map(([, value]) => value);
    // The service itself reports the 0 and the closing undefined. How many steps lie between them
    // depends on how the download arrives, so only the ends are compared.
    expect([progress[0], ...progress.slice(-2)]).toEqual([0, 1, undefined]);
    // Quitting starts the installer without waiting for it, so its file appears some time later.
    await expect.poll(installed).toBe("/S /relaunch\n");
  });

  test.runIf(hasScripts)(
    "installs on quit when the user prefers that, without a new start",
    async () => {
      // Install Update, then Install on Quit in both offers. The second check finds the download
      // ready and goes straight to that offer.
      shell.answers.push(0, 1, 1);
      await updates.checkForUpdates();
      await updates.checkForUpdates();
      expect(messages()).toEqual([AVAILABLE, READY, READY]);
      shell.quit();
      await expect.poll(installed).toBe("/S\n");
    },
  );

  // Each row has a name, the tampering, the boxes expected and the reason in the last one. The
  // exchanged installer is noticed only after its download, so the offer still comes first; the
  // other two already fail in the check.
  test.each([
    [
      "an installer that was exchanged",
      () => (served["/setup"] = installer("evil")),
      [AVAILABLE, "Update Error!"],
      "The downloaded update is damaged",
    ],
    [
      "another key's signature",
      () => {
        const stranger = generateKeyPairSync("ed25519").privateKey;
        // Signed correctly, but not with the key whose public half lies in update-key.pem.
        feed = signUpdate("1.10.0", path.join(folder, "setup"), stranger);
      },
      ["Update Error!"],
      "The update isn't signed by its publisher",
    ],
    [
      "an old installer under a new version",
      () => (feed = { ...feed, version: "1.11.0" }),
      ["Update Error!"],
      "The update isn't signed by its publisher",
    ],
  ])("refuses %s", async (_, tamper, shown, reason) => {
    tamper();
    shell.answers.push(0, 0);
    await updates.checkForUpdates();
    expect(messages()).toEqual(shown);
    const detail = `An error occurred while checking for updates.\n\n${reason}`;
    expect(shell.deeds.at(-1)?.[1]).toMatchObject({ detail });
    shell.quit();
    await expect(readFile(path.join(folder, "evil"))).rejects.toThrow("ENOENT");
  });

  test("tells in words why there is no answer to be had", async () => {
    const reasonFor = async (): Promise<unknown> => {
      shell.answers.push(0);
      await updates.checkForUpdates();
      const [, box] = shell.deeds.at(-1)!;
      // The detail is a general sentence, a blank line and the reason; this takes the reason.
      return (box as MessageBox).detail?.split("\n\n")[1];
    };
    // A hotel's page, say.
    served["/feed.json"] = "<!doctype html>";
    expect(await reasonFor()).toBe("The update feed can't be read");
    server.close();
    // `close` only refuses new connections. One kept open from the first request could otherwise
    // still answer.
    server.closeAllConnections();
    expect(await reasonFor()).toBe(`The connection to 127.0.0.1:${port} failed.`);
  });

  test("doesn't run an installer that was exchanged after its download", async () => {
    // Install Update, then Install on Quit, which leaves time to exchange the file before the
    // shell ends.
    shell.answers.push(0, 1);
    await updates.checkForUpdates();
    const downloaded = path.join(folder, "user", "Cache", "updates", "setup");
    expect(await readFile(downloaded, "utf8")).toBe(installer("installed"));
    await writeFile(downloaded, installer("evil"));
    const report = vi.spyOn(console, "error").mockReturnValue();
    onTestFinished(() => report.mockRestore());
    shell.quit();
    const reason = new Error("The downloaded update is damaged");
    // The installation fails after `quit` has returned, and with no box to show, the log is the
    // only sign of it.
    await expect
      .poll(() => report)
      .toHaveBeenCalledWith("The update could not be installed", reason);
  });

  test("says so when the newest version runs, and shows its history", async () => {
    feed = signUpdate("1.9.3", path.join(folder, "setup"), privateKey);
    // Version History, the second button.
    shell.answers.push(1);
    await updates.checkForUpdates();
    expect(messages()).toEqual(["You're up to date!"]);
    expect(shell.deeds.at(-1)?.[0]).toBe("openUrl");
  });
});

describe("the daily check", () => {
  const settingsFile = (): string => path.join(folder, "user", "updates.json");

  async function start(settings: object): Promise<void> {
    await mkdir(path.join(folder, "user"), { recursive: true });
    await writeFile(settingsFile(), JSON.stringify(settings));
    // Remind Me Later, for the offer if one comes. Where none is expected, the answer stays
    // unused.
    shell.answers.push(1);
    // Ends before the check does, since `checkWhenDue` doesn't wait for it. The tests therefore
    // poll or pause.
    await updates.start();
  }

  test.each([
    ["the first start", {}],
    ["25 hours", { lastCheckAt: Date.now() - 25 * HOUR_MS }],
    ["a clock set back", { lastCheckAt: Date.now() + HOUR_MS }],
  ])("is due after %s", async (_, settings) => {
    await start({ ...settings, other: 1 });
    await expect.poll(messages).toEqual([AVAILABLE]);
    // The time is stored before the offer is shown, so the file is complete once the box is there.
    const stored = JSON.parse(await readFile(settingsFile(), "utf8"));
    // A precision of -4 allows a difference below 5,000 ms, far less than the hour or more by
    // which the old times are off. The unknown key must survive the rewrite.
    expect(stored).toEqual({ other: 1, lastCheckAt: expect.closeTo(Date.now(), -4) });
  });

  test.each([
    ["23 hours", { lastCheckAt: Date.now() - 23 * HOUR_MS }],
    ["it was turned off", { automaticChecks: false }],
    ["the version was skipped", { skippedVersion: "1.10.0" }],
  ])("shows nothing after %s", async (_, settings) => {
    await start(settings);
    // There is nothing to poll for when nothing should happen, so this gives a check time to end.
    await new Promise((resolve) => setTimeout(resolve, 100));
    expect(messages()).toEqual([]);
  });

  test("runs at once when it is turned on again", async () => {
    await start({ automaticChecks: false });
    expect(updates.settings()).toEqual({ available: true, automaticChecks: false });
    await updates.setAutomaticChecks(true);
    await expect.poll(messages).toEqual([AVAILABLE]);
  });

  test("doesn't ask on top of an answer that it still waits for", async () => {
    // `setTimeout` stays real because the pause below needs it. The faking must come before
    // `start`, which creates the interval.
    vi.useFakeTimers({ toFake: ["setInterval", "Date"] });
    onTestFinished(() => void vi.useRealTimers());
    // A box that is never answered keeps the phase at checking.
    shell.answers.push(new Promise(() => undefined));
    await updates.start();
    await expect.poll(messages).toEqual([AVAILABLE]);
    // Runs the hourly looks until more than a day has passed, so a second check is due and only
    // the phase holds it back.
    vi.advanceTimersByTime(25 * HOUR_MS);
    await new Promise((resolve) => setTimeout(resolve, 100));
    expect(messages()).toEqual([AVAILABLE]);
  });

  test("fails in silence", async () => {
    feed = { ...feed, signature: "" };
    await start({});
    await new Promise((resolve) => setTimeout(resolve, 100));
    expect(messages()).toEqual([]);
    // No `lastCheckAt` was stored, so the failed check doesn't use up the day.
    expect(JSON.parse(await readFile(settingsFile(), "utf8"))).toEqual({});
  });
});
