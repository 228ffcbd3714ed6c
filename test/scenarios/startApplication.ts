import { type ChildProcess, spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtemp, readFile, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { setTimeout } from "node:timers/promises";
import { type Browser, chromium, type Page } from "playwright";
import { signInToStores, type StandInStores } from "./signInToStores.ts";

const HOST = path.resolve(import.meta.dirname, "../../dist/host/main.js");
const LET_TEST_IN = new URL("letTestIn.js", import.meta.url).href;
const STAND_INS = new URL("leadToStandIns.ts", import.meta.url).href;

export interface RunningApplication {
  readonly page: Page;
  readonly userFolder: string;
  readonly process: ChildProcess;
  /** Its exit code, once it has ended. */
  readonly ended: Promise<number | null>;
  /** Asks the window to close, as its own button does. */
  closeWindow(): Promise<void>;
  /** Ends it whatever it is doing, and removes its folder unless that was given. */
  dispose(): Promise<void>;
}

export interface StartOptions {
  /** The per-user folder of an earlier run. */
  readonly userFolder?: string;
  readonly environment?: NodeJS.ProcessEnv;
  /** Stand-ins for the stores, in which the user is signed in. */
  readonly stores?: StandInStores;
}

/** Starts the built application, its window unseen, with a per-user folder of its own. */
export async function startApplication(options: StartOptions = {}): Promise<RunningApplication> {
  const userFolder =
    options.userFolder ?? (await mkdtemp(path.join(tmpdir(), "zentarro-application-")));
  const portFile = path.join(userFolder, "Window", "Profile", "DevToolsActivePort");
  // An earlier run may have left it, as it was killed.
  await rm(portFile, { force: true });
  const { stores } = options;
  if (stores) await signInToStores(userFolder, stores);
  const host = spawn(process.execPath, ["--import", LET_TEST_IN, HOST], {
    stdio: ["ignore", "ignore", "inherit"],
    env: {
      ...process.env,
      ZENTARRO_SKIP_ONBOARDING: "1",
      STAND_IN_STORES: JSON.stringify({
        appStoreConnect: stores?.appStoreConnect?.url,
        googlePlay: stores?.googlePlay?.url,
      }),
      // Programs that the host starts have them, too: one asks the keyring.
      ...(stores && { NODE_OPTIONS: `--import tsx --import ${STAND_INS}` }),
      ...options.environment,
      ZENTARRO_USER_DIR: userFolder,
      ZENTARRO_HEADLESS: "1",
    },
  });
  // A test run that is stopped leaves no application behind.
  const end = (): boolean => host.kill("SIGKILL");
  process.once("exit", end);
  host.once("exit", () => process.off("exit", end));
  const ended = once(host, "exit").then(([code]) => code as number | null);
  const browser = await connect(portFile, host);
  const page = browser.contexts()[0]?.pages()[0];
  if (!page) throw new Error("The application shows no window");
  // Short enough to name what never came before the test's own time is up.
  page.setDefaultTimeout(120_000);
  // The host answers the browser's question before the page goes; without a listener the test would.
  page.on("dialog", () => undefined);
  await page.getByRole("menubar").waitFor();
  await page.locator("[data-app-ready]").waitFor({ state: "attached" });
  return {
    page,
    userFolder,
    process: host,
    ended,
    closeWindow: () => page.close({ runBeforeUnload: true }),
    dispose: async () => {
      // The application ends with its browser, which then leaves no file behind.
      const session = await browser.newBrowserCDPSession().catch(() => undefined);
      await session?.send("Browser.close").catch(() => undefined);
      await Promise.race([ended, setTimeout(5000, undefined, { ref: false })]);
      host.kill("SIGKILL");
      await ended;
      if (!options.userFolder)
        await rm(userFolder, { recursive: true, force: true, maxRetries: 10 });
    },
  };
}

/** A busy machine takes as long as it takes: only the host's end tells that there will be no browser. */
async function connect(portFile: string, host: ChildProcess): Promise<Browser> {
  while (host.exitCode === null && host.signalCode === null) {
    const [port] = (await readFile(portFile, "utf8").catch(() => "")).split("\n");
    if (port) return await chromium.connectOverCDP(`http://127.0.0.1:${port}`, { timeout: 0 });
    await setTimeout(50);
  }
  throw new Error(`The application ended at its start, with code ${host.exitCode}`);
}
