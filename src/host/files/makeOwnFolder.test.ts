/*
 * Checks the permissions that a folder ends up with, given those it had before; Windows is left
 * out, where the code sets none.
 */
import { chmod, mkdir, stat } from "node:fs/promises";
import path from "node:path";
import { expect, test, vi } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { makeOwnFolder } from "./makeOwnFolder.ts";

test.skipIf(process.platform === "win32").each([
  ["a new one", undefined, 0o700],
  ["one that others could read", 0o755, 0o700],
  ["but not one that is there for everybody", 0o777, 0o777],
])("a folder is closed to others: %s", async (_, before, after) => {
  vi.spyOn(console, "warn").mockReturnValue();
  const folder = path.join(await temporaryFolder(), "Zentarro");
  if (before !== undefined) {
    await mkdir(folder);
    // A mode given to `mkdir` would be cut by the umask; this one holds exactly.
    await chmod(folder, before);
  }
  await makeOwnFolder(folder);
  expect((await stat(folder)).mode & 0o777).toBe(after);
});
