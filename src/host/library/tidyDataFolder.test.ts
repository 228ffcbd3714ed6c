/*
 * Puts an old temporary file, a fresh one and an old ordinary file into two folders of a project,
 * and checks that tidying removes the first alone.
 */
import { mkdir, readdir, utimes, writeFile } from "node:fs/promises";
import path from "node:path";
import { expect, test } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { projectResourcesDirectory, translationMemoryPath } from "./dataFolder.ts";
import { removeLeftovers } from "./tidyDataFolder.ts";

test("leftovers of killed saves go, but not what is being written", async () => {
  const root = await temporaryFolder();
  const old = ".a.png.00000000-0000-4000-8000-000000000001.tmp";
  const current = ".b.png.00000000-0000-4000-8000-000000000002.tmp";
  const folders = [
    projectResourcesDirectory(root, "ID"),
    path.dirname(translationMemoryPath(root, "ID")),
  ];
  for (const folder of folders) {
    await mkdir(folder, { recursive: true });
    for (const name of [old, current, "c.png"]) await writeFile(path.join(folder, name), name);
    // Sets the time to one second after the epoch, far beyond the minute of grace. The ordinary
    // file gets the same age, so that only its name can save it.
    await utimes(path.join(folder, old), 1, 1);
    await utimes(path.join(folder, "c.png"), 1, 1);
  }
  await removeLeftovers(root);
  for (const folder of folders) {
    expect((await readdir(folder)).toSorted()).toEqual([current, "c.png"]);
  }
});
