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

/**
 * Runs a program to its end; its exit code.
 *
 * @param {string} program
 * @param {readonly string[]} values
 * @param {import("node:child_process").SpawnSyncOptions} [options]
 */
export function run(program, values, options) {
  return spawnSync(program, values, { stdio: "inherit", ...options }).status ?? 1;
}

/**
 * Runs the command of an installed package. Node.js gets its file: a search by name fails in folders
 * such as "R&D" on Windows, and elsewhere in those with a colon.
 *
 * @param {string} name
 * @param {readonly string[]} values
 * @param {NodeJS.ProcessEnv} [env]
 */
export function runPackage(name, values, env) {
  const folder = path.join("node_modules", name);
  const { bin } = JSON.parse(readFileSync(path.join(folder, "package.json"), "utf8"));
  const file = path.join(folder, typeof bin === "string" ? bin : bin[name]);
  return run(process.execPath, [file, ...values], { env });
}

/** Sees to a browser, and installs the locked packages unless they are there. */
export function prepare() {
  const hasBrowser = findBrowser() !== undefined || installsBrowser();
  stopUnless(hasBrowser, "No browser found: install Chrome, Edge or Chromium.");
  if (hasLockedPackages()) return;
  console.log("Installing packages…");
  // Node.js knows npm by name only, and on Windows only a shell finds it. What builds the application is
  // needed in every environment.
  const hasInstalled = run("npm ci --include=dev --loglevel=error", [], { shell: true }) === 0;
  stopUnless(hasInstalled, "The packages can't be installed.");
}

/** Builds the application if anything has changed since the last time; false when that fails. */
export function build() {
  const stamp = "dist/.built";
  const sources = ["src", "resources", "vite.config.ts", "package-lock.json"];
  const builtAt = lastChange(stamp);
  if (sources.every((name) => lastChange(name) < builtAt)) return true;
  // Vite takes what follows these for a part of an address.
  stopUnless(
    !/[#?]/.test(folder),
    `Zentarro can't be built in a folder with "#" or "?": ${folder}`,
  );
  console.log("Building…");
  const start = new Date();
  // Nothing old is left to run if the build fails.
  rmSync("dist", { recursive: true, force: true });
  // A test run names itself here, and would leave a page behind that is half as fast.
  const env = { ...process.env, NODE_ENV: "production" };
  if (runPackage("vite", ["build", "--app", "--logLevel=warn"], env) !== 0) return false;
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

/**
 * Whether each package of the lock file is installed in its version, and for this machine: the folder
 * may have come from another one, or be used from two systems.
 */
function hasLockedPackages() {
  const locked = packagesOf("package-lock.json");
  const installed = packagesOf("node_modules/.package-lock.json");
  return Object.entries(locked).every(([name, { version, optional }]) => {
    const found = installed[name];
    // Packages for other machines stay away.
    if (!found) return name === "" || optional === true;
    const { os = [process.platform], cpu = [process.arch] } = found;
    return found.version === version && os.includes(process.platform) && cpu.includes(process.arch);
  });
}

/**
 * @typedef {{ version?: string; optional?: boolean; os?: string[]; cpu?: string[] }} LockedPackage
 *
 * @param {string} file
 * @returns {Record<string, LockedPackage>}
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
  run("apt-get", ["update", "-qq"]);
  // Without its sandbox, only the one who installed it could start it.
  run("apt-get", ["install", "-qq", "--yes", "chromium", "chromium-sandbox"]);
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
