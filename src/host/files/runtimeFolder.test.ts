/*
 * Offers a folder through XDG_RUNTIME_DIR and checks whether it is taken, which here depends on
 * the write bits of group and others.
 */
import { chmod, mkdir, stat } from "node:fs/promises";
import path from "node:path";
import { expect, onTestFinished, test, vi } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { runtimeFolder } from "./runtimeFolder.ts";

test.runIf(process.platform === "linux").each([
  ["is the user's own", 0o700, true],
  ["others can write into", 0o777, false],
])("a runtime folder that %s", async (_, mode, isTaken) => {
  const folder = path.join(await temporaryFolder(), "runtime");
  await mkdir(folder);
  await chmod(folder, mode);
  vi.stubEnv("XDG_RUNTIME_DIR", folder);
  onTestFinished(() => void vi.unstubAllEnvs());
  const found = await runtimeFolder();
  expect(found === folder).toBe(isTaken);
  // A folder found in place of the offered one must pass this too.
  expect((await stat(found)).mode & 0o022).toBe(0);
});
