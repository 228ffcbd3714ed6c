/**
 * What every run needs before it starts. Only Node's own modules are used here: on a fresh machine
 * there is nothing else yet.
 */
import "./checkNode.js";
import { spawnSync } from "node:child_process";
import { readdirSync, readFileSync, rmSync, statSync, utimesSync, writeFileSync } from "node:fs";
import path from "node:path";
import { findBrowser } from "../src/host/shell/browser/findBrowser.js";

const folder = path.resolve(import.meta.dirname, "..");
process.chdir(folder);
// The installed packages' commands are found by their names.
process.env["PATH"] = `${path.resolve("node_modules/.bin")}${path.delimiter}${process.env["PATH"]}`;

/**
 * Runs a command to its end; its exit code.
 *
 * @param {string} command
 * @param {...string} values
 */
export function run(command, ...values) {
  return runIn(process.env, command, values);
}

/**
 * @param {NodeJS.ProcessEnv} env
 * @param {string} command
 * @param {readonly string[]} values
 */
function runIn(env, command, values) {
  /** @type {import("node:child_process").SpawnSyncOptions} */
  const options = { stdio: "inherit", env };
  if (process.platform !== "win32") return spawnSync(command, values, options).status ?? 1;
  // Only its shell finds npm's commands there.
  const line = [command, ...values].map(shellWord).join(" ");
  return spawnSync(line, { ...options, shell: true }).status ?? 1;
}

/**
 * A plain name stays without quotes: in them, npm's command would look for itself in the current
 * folder.
 *
 * @param {string} text
 */
function shellWord(text) {
  return /^[\w./=-]+$/.test(text) ? text : `"${text}"`;
}

/** Sees to a browser, and installs the locked packages unless they are there. */
export function prepare() {
  const hasBrowser = findBrowser() !== undefined || installsBrowser();
  stopUnless(hasBrowser, "No browser found: install Chrome, Edge or Chromium.");
  if (hasLockedPackages()) return;
  console.log("Installing packages…");
  stopUnless(run("npm", "ci", "--loglevel=error") === 0, "The packages can't be installed.");
}

/** Builds the application if anything has changed since the last time; false when that fails. */
export function build() {
  const stamp = "dist/.built";
  const sources = ["src", "resources", "vite.config.ts", "package-lock.json"];
  const builtAt = lastChange(stamp);
  if (sources.every((name) => lastChange(name) < builtAt)) return true;
  console.log("Building…");
  const start = new Date();
  // Nothing old is left to run if the build fails.
  rmSync("dist", { recursive: true, force: true });
  // A test run names itself here, and would leave a page behind that is half as fast.
  const env = { ...process.env, NODE_ENV: "production" };
  if (runIn(env, "vite", ["build", "--app", "--logLevel=warn"]) !== 0) return false;
  writeFileSync(stamp, "");
  // What changed while it was built counts as changed since.
  utimesSync(stamp, start, start);
  return true;
}

/**
 * @param {boolean} isFine
 * @param {string} problem
 */
function stopUnless(isFine, problem) {
  if (isFine) return;
  console.error(problem);
  process.exit(1);
}

/** Whether each package of the lock file is installed in its version. */
function hasLockedPackages() {
  const locked = packagesOf("package-lock.json");
  const installed = packagesOf("node_modules/.package-lock.json");
  return Object.entries(locked).every(([name, { version, optional }]) => {
    const found = installed[name];
    // Packages for other systems stay away.
    return name === "" || (found ? found.version === version : optional === true);
  });
}

/**
 * @param {string} file
 * @returns {Record<string, { version?: string; optional?: boolean }>}
 */
function packagesOf(file) {
  try {
    return JSON.parse(readFileSync(file, "utf8")).packages;
  } catch {
    return {};
  }
}

/** On Debian and its like, a user who may install programs gets the system's Chromium. */
function installsBrowser() {
  if (process.platform !== "linux" || process.getuid?.() !== 0) return false;
  console.log("Installing Chromium…");
  process.env["DEBIAN_FRONTEND"] = "noninteractive";
  run("apt-get", "update", "-qq");
  // Without its sandbox, only the one who installed it could start it.
  run("apt-get", "install", "-qq", "--yes", "chromium", "chromium-sandbox");
  return findBrowser() !== undefined;
}

/**
 * When a file, or anything in a folder, last changed. A file that went changed its folder.
 *
 * @param {string} name
 * @returns {number}
 */
function lastChange(name) {
  const facts = statSync(name, { throwIfNoEntry: false });
  if (!facts?.isDirectory()) return facts?.mtimeMs ?? 0;
  const inside = readdirSync(name).map((entry) => lastChange(path.join(name, entry)));
  return Math.max(facts.mtimeMs, ...inside);
}
