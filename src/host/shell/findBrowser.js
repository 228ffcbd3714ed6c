/**
 * Plain JavaScript without packages: the start script looks for a browser before anything is
 * installed.
 */
import { accessSync, constants } from "node:fs";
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

/**
 * The browser that shows the window: the one that `ZENTARRO_BROWSER` names, else Chrome, Edge or
 * Chromium.
 *
 * @param {NodeJS.ProcessEnv} environment
 * @param {NodeJS.Platform} platform
 * @returns {string | undefined}
 */
export function findBrowser(environment = process.env, platform = process.platform) {
  return environment["ZENTARRO_BROWSER"] || candidates(environment, platform).find(isProgram);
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
  const folders = (environment["PATH"] ?? "").split(":").filter(Boolean);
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
