/** Runs the measurements, all or those whose names are given: `npm run bench -- drawing`. */
import { readdirSync } from "node:fs";
import { build, prepare, runPackage } from "./prepare.js";

prepare();
build();
const wanted = process.argv.slice(2);
const names = readdirSync("bench")
  .filter((file) => file.endsWith(".bench.ts"))
  .filter((file) => wanted.length === 0 || wanted.some((name) => file.startsWith(name)));
const failed = names.filter((name) => runPackage("tsx", [`bench/${name}`]) !== 0);
if (failed.length > 0) {
  console.error(`Over their limits: ${failed.join(", ")}`);
  process.exitCode = 1;
}
