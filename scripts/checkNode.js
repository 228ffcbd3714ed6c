/**
 * Imported before all else that a start needs: an older Node.js would stop at one of the other modules,
 * with a riddle in place of a sentence. So it is written for any Node.js that knows modules.
 */

/** The least minor version of each major one. Others of these ages lack what the packages are built on. */
const LEAST = { 20: 19, 22: 12 };

const { node } = process.versions;
const [major = 0, minor = 0] = node.split(".").map(Number);
const least = LEAST[/** @type {20 | 22} */ (major)] ?? (major > 22 ? 0 : Infinity);
if (minor < least) {
  console.error(`Zentarro needs Node.js 22.12 or later (or 20.19 of version 20); this is ${node}.`);
  process.exit(1);
}
