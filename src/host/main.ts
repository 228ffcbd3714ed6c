/** The application's start: the host's services first, then the window that calls them. */
import { readFileSync } from "node:fs";
import path from "node:path";
import { createWindow } from "./createWindow.ts";
import { handleProjectScheme } from "./handleProjectScheme.ts";
import { sendNotice } from "./handleServices.ts";
import { registerHostHandlers } from "./handlers/registerHostHandlers.ts";
import { installAppMenu } from "./installAppMenu.ts";
import { t } from "./hostLanguage.ts";
import { revealDataDirectory } from "./library/revealDataDirectory.ts";
import { takeDataFolder } from "./library/takeDataFolder.ts";
import { createMcp } from "./mcp/createMcp.ts";
import { endKeyringQuestions, systemCipher } from "./secrets/systemCipher.ts";
import type { BuildFacts, DesktopShell } from "./shell/DesktopShell.ts";
import { secureFetch } from "./secureFetch.ts";
import { startDesktopShell } from "./shell/startDesktopShell.ts";
import { createUpdates } from "./updates/createUpdates.ts";
import { updatesItself } from "./updates/updatesItself.ts";

/** The sources and the built host lie equally deep below the application's own folder. */
const application = path.resolve(import.meta.dirname, "../..");
/** Set in development runs: the address of a server that has the page. */
const pageUrl = process.env["ZENTARRO_PAGE_URL"];

const { version } = JSON.parse(readFileSync(path.join(application, "package.json"), "utf8")) as {
  readonly version: string;
};
const build: BuildFacts = {
  version,
  isInstalled: pageUrl === undefined,
  isMicrosoftStore: process.platform === "win32" && application.includes("\\WindowsApps\\"),
  resources: path.join(application, "resources"),
};

const shell = await startDesktopShell({
  build,
  programs: path.join(application, "dist"),
  pageUrl,
  translate: t,
});
if (shell && (await takeDataFolder(shell))) await start(shell);
else shell?.quit();

async function start(shell: DesktopShell): Promise<void> {
  shell.on("secondStart", () => {
    shell.windows[0]?.focus();
  });

  handleProjectScheme(shell);
  const updates = updatesItself(build) ? createUpdates(shell) : undefined;
  const menu = installAppMenu(shell, {
    send: (command) => {
      const [window] = shell.windows;
      if (window) sendNotice(window, "onMenuCommand", command);
    },
    revealDataDirectory: () => void revealDataDirectory(shell),
    checkForUpdates: updates && (() => void updates.checkForUpdates()),
  });
  const mcp = createMcp(shell);
  shell.on("quit", endKeyringQuestions);
  const stores = { fetch: secureFetch, cipher: systemCipher };
  registerHostHandlers(shell, { menu, mcp, updates, stores });

  createWindow(shell);
  // From now on there may be unsaved work, which a failure that nobody waits for must not end.
  process.on("uncaughtException", (error) => {
    console.error("A failure that nobody waited for", error);
  });
  await Promise.all([mcp.load(), updates?.start()]);
}
