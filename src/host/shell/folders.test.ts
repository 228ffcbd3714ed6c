/*
 * Lists a real folder with a hidden folder, a working link and a broken one.
 */
import { mkdir, writeFile } from "node:fs/promises";
import path from "node:path";
import { expect, test } from "vitest";
import { isWine } from "#test/isWine.ts";
import { linkFolder } from "#test/linkFolder.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { listFolder } from "./folders.ts";

test("a link to a folder is one, and a broken link no more than a file", async ({ skip }) => {
  skip(isWine, "folders can't be linked");
  const folder = await temporaryFolder();
  await mkdir(path.join(folder, "Shots 10"));
  await mkdir(path.join(folder, ".hidden"));
  await linkFolder(path.join(folder, "Shots 10"), path.join(folder, "Shots 2"));
  await linkFolder(path.join(folder, "gone"), path.join(folder, "broken"));
  await writeFile(path.join(folder, "a.png"), "");
  // The folder is asked for by its bare name, so it is found only by way of the second argument.
  // "Shots 2" comes before "Shots 10" because numbers are compared as such.
  expect(await listFolder(path.basename(folder), path.dirname(folder))).toMatchObject({
    folder,
    folders: ["Shots 2", "Shots 10"],
    files: ["a.png", "broken"],
  });
});
