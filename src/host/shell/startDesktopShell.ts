import { readFile, writeFile } from "node:fs/promises";
import type { Server } from "node:net";
import path from "node:path";
import { makeOwnFolder } from "../files/makeOwnFolder.ts";
import { BrowserDesktop } from "./BrowserDesktop.ts";
import { claimFolder } from "../files/claimFolder.ts";
import type { BuildFacts, DesktopShell } from "./DesktopShell.ts";
import { findBrowsers } from "./browser/findBrowser.js";
import { originAt, PageServer } from "./PageServer.ts";
import { systemOf } from "./systems/systemOf.ts";

export interface StartOptions {
  readonly build: BuildFacts;
  /** The built programs of page and shell. */
  readonly programs: string;
  /** A development server that has the page. */
  readonly pageUrl: string | undefined;
  translate(text: string, ...values: readonly string[]): string;
}

/** Undefined when the application runs already: then that run has been told of this start. */
export async function startDesktopShell(options: StartOptions): Promise<DesktopShell | undefined> {
  const { build, programs, pageUrl, translate } = options;
  const browsers = findBrowsers();
  if (browsers.length === 0) throw new Error("No browser found: install Chrome, Edge or Chromium");
  const system = systemOf(process.platform);
  const userFolder =
    process.env["ZENTARRO_USER_DIR"] ||
    path.join(system.settingsFolder, build.isInstalled ? "Zentarro" : "Zentarro Development");
  await makeOwnFolder(userFolder);

  const whyUnseen = reasonToHide();
  if (whyUnseen) console.log(`Zentarro runs unseen: ${whyUnseen}.`);

  let shell: BrowserDesktop | undefined;
  const place = await takePlace(userFolder, build.isInstalled, () => {
    shell?.tellSecondStart();
  });
  if (!place) return undefined;

  const formerPort = await readPort(place.folder);
  const server = await PageServer.start({
    port: formerPort,
    pageFolder: path.join(programs, "page"),
    pageUrl,
  });
  const { port } = server;
  if (port !== formerPort) await writeFile(portFile(place.folder), String(port));
  shell = new BrowserDesktop({
    build,
    userFolder,
    preferredLanguages: await system.preferredLanguages(),
    system,
    server,
    formerOrigin: formerPort && port !== formerPort ? originAt(formerPort) : undefined,
    browsers,
    profileFolder: path.join(place.folder, "Profile"),
    machineId: await system.machineId(),
    isHeadless: whyUnseen !== undefined,
    pageCode: await readFile(path.join(programs, "shell", "page.js"), "utf8"),
    translate,
    release: () => {
      server.close();
      place.claim.close();
    },
  });
  const { quit } = shell;
  // Asked a second time in the same way, the host ends at once. A terminal that closes sends SIGHUP.
  for (const signal of ["SIGINT", "SIGTERM", "SIGHUP"]) process.once(signal, quit);
  return shell;
}

interface Place {
  readonly folder: string;
  readonly claim: Server;
}

/** A folder for the window's browser. Runs of the developers may stand side by side. */
async function takePlace(
  userFolder: string,
  isInstalled: boolean,
  onOtherStart: () => void,
): Promise<Place | undefined> {
  for (let number = 1; ; number += 1) {
    const folder = path.join(userFolder, number === 1 ? "Window" : `Window ${number}`);
    const claim = await claimFolder(folder, onOtherStart);
    if (claim) return { folder, claim };
    if (isInstalled) return undefined;
  }
}

/** The port of the last run, at which the page has its settings; undefined before the first. */
async function readPort(folder: string): Promise<number | undefined> {
  const port = Number(await readFile(portFile(folder), "utf8").catch(() => ""));
  return Number.isInteger(port) && port > 1023 && port < 65_536 ? port : undefined;
}

function portFile(folder: string): string {
  return path.join(folder, "port");
}

function reasonToHide(): string | undefined {
  const { ZENTARRO_HEADLESS, DISPLAY, WAYLAND_DISPLAY } = process.env;
  if (ZENTARRO_HEADLESS) return "ZENTARRO_HEADLESS is set";
  const lacksDisplay = process.platform === "linux" && !DISPLAY && !WAYLAND_DISPLAY;
  return lacksDisplay ? "there is no display" : undefined;
}
