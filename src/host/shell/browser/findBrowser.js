/**
 * Plain JavaScript without packages: the start script looks for a browser before anything is
 * installed.
 */
import { accessSync, constants, realpathSync } from "node:fs";
import path from "node:path";

/** Commands on Linux, in the order in which they are tried. */
const COMMANDS = [
  "google-chrome-stable",
  "google-chrome",
  "microsoft-edge-stable",
  "microsoft-edge",
  "chromium",
  "chromium-browser",
];

const MAC_PROGRAMS = ["Google Chrome", "Microsoft Edge", "Chromium"];

const WINDOWS_PROGRAMS = [
  "Google\\Chrome\\Application\\chrome.exe",
  "Microsoft\\Edge\\Application\\msedge.exe",
  "Chromium\\Application\\chrome.exe",
];

/** The browser that shows the window, when there is one. */
export function findBrowser() {
  return findBrowsers()[0];
}

/**
 * The browsers that can show the window: the one that `ZENTARRO_BROWSER` names, else each Chrome, Edge
 * and Chromium that is installed.
 *
 * @param {NodeJS.ProcessEnv} environment
 * @param {NodeJS.Platform} platform
 * @returns {readonly string[]}
 */
export function findBrowsers(environment = process.env, platform = process.platform) {
  const named = environment["ZENTARRO_BROWSER"];
  if (named) return [named];
  const installed = candidates(environment, platform).filter(isProgram);
  // One program may have several names, and its folder too.
  const files = installed.map((program) => realpathSync(program));
  return installed.filter((_, index) => files.indexOf(files[index] ?? "") === index);
}

/**
 * @param {NodeJS.ProcessEnv} environment
 * @param {NodeJS.Platform} platform
 */
function candidates(environment, platform) {
  if (platform === "darwin") {
    return ["/Applications", `${environment["HOME"]}/Applications`].flatMap((folder) =>
      MAC_PROGRAMS.map((name) => `${folder}/${name}.app/Contents/MacOS/${name}`),
    );
  }
  if (platform === "win32") {
    const folders = ["ProgramFiles", "ProgramFiles(x86)", "LOCALAPPDATA"].flatMap(
      (name) => environment[name] ?? [],
    );
    return WINDOWS_PROGRAMS.flatMap((name) => folders.map((folder) => `${folder}\\${name}`));
  }
  // Ubuntu's Chromium is a snap; what it has elsewhere only leads there.
  const folders = [...(environment["PATH"] ?? "").split(":").filter(Boolean), "/snap/bin"];
  return COMMANDS.flatMap((name) => folders.map((folder) => path.join(folder, name)));
}

/** @param {string} file */
function isProgram(file) {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
