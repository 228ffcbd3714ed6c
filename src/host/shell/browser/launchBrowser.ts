import type { ChildProcess } from "node:child_process";
import { homedir } from "node:os";
import path from "node:path";
import type { Readable, Writable } from "node:stream";
import { spawnProgram } from "../systems/runProgram.ts";
import { takeLockOver } from "./takeLockOver.ts";

export interface BrowserOptions {
  readonly program: string;
  readonly address: string;
  readonly profileFolder: string;
  readonly machineId: string;
  readonly width: number;
  readonly height: number;
  /** Runs the window unseen, where there is no display. */
  readonly isHeadless: boolean;
  /** Aborted when nobody waits for the window any more. */
  readonly signal: AbortSignal;
}

export interface BrowserProcess {
  readonly program: string;
  readonly toBrowser: Writable;
  readonly fromBrowser: Readable;
  /** Ends with the browser's last words. */
  readonly ended: Promise<string>;
  kill(): void;
}

// A browser that only shows one page: no services, no updates, no bars, no slower background.
const QUIET = [
  "--no-first-run",
  "--no-default-browser-check",
  "--disable-sync",
  "--disable-background-networking",
  "--disable-component-update",
  "--disable-default-apps",
  "--disable-extensions",
  "--disable-client-side-phishing-detection",
  "--disable-domain-reliability",
  "--disable-breakpad",
  "--metrics-recording-only",
  "--no-service-autorun",
  "--password-store=basic",
  "--use-mock-keychain",
  "--disable-session-crashed-bubble",
  "--hide-crash-restore-bubble",
  "--noerrdialogs",
  // On Windows, a browser started with other rights starts itself anew, and the pipe is lost.
  "--do-not-de-elevate",
  "--edge-skip-compat-layer-relaunch",
  "--disable-backgrounding-occluded-windows",
  "--disable-renderer-backgrounding",
  "--disable-background-timer-throttling",
  "--disable-features=Translate,MediaRouter,OptimizationHints,AutofillServerCommunication," +
    "CertificateTransparencyComponentUpdater,GlobalMediaControls",
];

const LAST_WORDS = 1000;

/** Fails when the program can't be started. */
export async function launchBrowser(options: BrowserOptions): Promise<BrowserProcess> {
  const profileFolder = profileFolderOf(options);
  await takeLockOver(profileFolder, options.machineId);
  const child = await spawnProgram(options.program, argumentsFor(options, profileFolder), {
    stdio: ["ignore", "ignore", "pipe", "pipe", "pipe"],
    // In a group of its own, it doesn't hear Ctrl+C in the terminal: the host ends it after saving.
    detached: process.platform !== "win32",
    signal: options.signal,
    killSignal: "SIGKILL",
  });
  return {
    program: options.program,
    toBrowser: child.stdio[3] as Writable,
    fromBrowser: child.stdio[4] as Readable,
    ended: endOf(child),
    kill: () => child.kill("SIGKILL"),
  };
}

function argumentsFor(options: BrowserOptions, profileFolder: string): readonly string[] {
  const isRoot = process.getuid?.() === 0;
  return [
    `--app=${options.address}`,
    `--user-data-dir=${profileFolder}`,
    "--remote-debugging-pipe",
    `--window-size=${options.width},${options.height}`,
    "--class=Zentarro",
    ...QUIET,
    ...(options.isHeadless ? ["--headless=new"] : []),
    // 3D models are drawn also where there is no graphics card.
    "--enable-unsafe-swiftshader",
    // The browser's sandbox refuses to run as root; the second switch silences its warning.
    ...(isRoot ? ["--no-sandbox", "--test-type"] : []),
  ];
}

/** A browser from a snap may write only to its snap's folder, and to none that is hidden. */
function profileFolderOf({ program, profileFolder }: BrowserOptions): string {
  const [, snap] = /^\/snap\/bin\/([^/]+)$/.exec(program) ?? [];
  return snap ? path.join(homedir(), "snap", snap, "common", profileFolder) : profileFolder;
}

async function endOf(child: ChildProcess): Promise<string> {
  let words = "";
  child.stderr?.setEncoding("utf8").on("data", (text: string) => {
    words = (words + text).slice(-LAST_WORDS);
  });
  // When it is told to end before there is a window; the end itself follows.
  child.on("error", () => undefined);
  return await new Promise((resolve) => {
    child.once("exit", () => {
      resolve(words);
    });
  });
}
