/** Loaded into the application's host by tests: its disk takes no pictures while the file FULL_DISK is there. */
import { existsSync } from "node:fs";
import promises from "node:fs/promises";
import { syncBuiltinESMExports } from "node:module";

const { rename } = promises;
promises.rename = async (from, to) => {
  const isPicture = String(to).endsWith(".png");
  if (isPicture && existsSync(String(process.env["FULL_DISK"]))) {
    throw new Error("ENOSPC: no space left on device, write");
  }
  await rename(from, to);
};
syncBuiltinESMExports();
