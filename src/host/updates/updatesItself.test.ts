/*
 * Checks the decision against a real temporary folder, because `updatesItself` looks on the disk
 * for a src folder beside the resources.
 */
import { mkdir } from "node:fs/promises";
import path from "node:path";
import { expect, test } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { updatesItself } from "./updatesItself.ts";

test("only an installed build looks for updates, a start from the sources never does", async () => {
  const folder = await temporaryFolder();
  const resources = path.join(folder, "resources");
  const build = { version: "1.0", isInstalled: true, isMicrosoftStore: false, resources };
  expect(updatesItself(build, "win32")).toBe(true);
  expect(updatesItself(build, "linux")).toBe(false);
  expect(updatesItself({ ...build, isMicrosoftStore: true }, "win32")).toBe(false);
  // Made last: from here on the build that passed above counts as started from its sources.
  await mkdir(path.join(folder, "src"));
  expect(updatesItself(build, "win32")).toBe(false);
});
