/** Checks format, lint and types, and runs every test: `npm test`. */
import { mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { prepare, runPackage } from "./prepare.js";

const REPORT = ".cache/tests.json";

prepare();
rmSync(REPORT, { force: true });
mkdirSync(".cache", { recursive: true });

const checks = [
  check("The format differs from what `npm run format` writes.", "oxfmt", "--check"),
  // Types and the direction of imports are part of it.
  check("The linter objects.", "oxlint"),
];
const reporters = ["--reporter=default", "--reporter=json", `--outputFile.json=${REPORT}`];
const areTestsFine = runPackage("vitest", ["run", ...reporters]) === 0;

const { numPassedTests = 0, numFailedTests = 0 } = readReport();
// A test file that can't even start has no failed test to count.
const failedTests = areTestsFine ? 0 : Math.max(numFailedTests, 1);
const passed = numPassedTests + checks.filter(Boolean).length;
const failed = failedTests + checks.filter((isFine) => !isFine).length;
const counts = `${passed} passed, ${failed} failed`;
writeFileSync(".cache/counts", `${counts}\n`);
console.log(counts);
process.exitCode = failed === 0 ? 0 : 1;

/**
 * @param {string} problem
 * @param {string} command
 * @param {...string} values
 */
function check(problem, command, ...values) {
  const isFine = runPackage(command, values) === 0;
  if (!isFine) console.error(problem);
  return isFine;
}

/** @returns {{ numPassedTests?: number; numFailedTests?: number }} */
function readReport() {
  try {
    return JSON.parse(readFileSync(REPORT, "utf8"));
  } catch {
    return {};
  }
}
