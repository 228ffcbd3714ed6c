/** Loaded into the application's host by tests: each file takes SLOW_WRITES milliseconds to be replaced. */
import promises from "node:fs/promises";
import { syncBuiltinESMExports } from "node:module";
import { setTimeout } from "node:timers/promises";

const { rename } = promises;
promises.rename = async (from, to) => {
  await setTimeout(Number(process.env["SLOW_WRITES"]));
  await rename(from, to);
};
syncBuiltinESMExports();
