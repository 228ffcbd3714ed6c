/*
 * Checks how the entries of a real temporary folder are told apart, and how reading and writing
 * treat an evicted file. The placeholders are plain empty files named as iCloud names them, so the
 * tests need no iCloud.
 */
import { mkdir, writeFile } from "node:fs/promises";
import path from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { isWine } from "#test/isWine.ts";
import { linkFolder } from "#test/linkFolder.ts";
import { listAsOneDrive } from "#test/listAsOneDrive.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { folderEntries } from "./folderEntries.ts";
import { readPlainFile } from "./readPlainFile.ts";
import { writeFileAtomic } from "./writeFileAtomic.ts";

test("each name of a folder is known for what it is, also in OneDrive", async ({ skip }) => {
  skip(isWine, "folders can't be linked");
  const folder = await temporaryFolder();
  await writeFile(path.join(folder, "file"), "");
  await mkdir(path.join(folder, "folder"));
  await linkFolder(path.join(folder, "folder"), path.join(folder, "link"));
  // Its target doesn't exist, but `lstat` looks at the link itself, so it is listed and not taken
  // for vanished.
  await linkFolder(path.join(folder, "nowhere"), path.join(folder, "loose link"));
  await writeFile(path.join(folder, ".evicted.png.icloud"), "");
  onTestFinished(listAsOneDrive());
  const entries = (await folderEntries(folder)).map(({ name, kind }) => [name, kind]);
  // Compared as an object, since `readdir` promises no order.
  expect(Object.fromEntries(entries)).toEqual({
    file: "file",
    folder: "folder",
    link: "link",
    "loose link": "link",
    "evicted.png": "evicted",
  });
});

test("a file that iCloud has taken off this computer is neither missing nor written over", async () => {
  const folder = await temporaryFolder();
  const file = path.join(folder, "project.json");
  await writeFile(path.join(folder, ".project.json.icloud"), "");
  const refusal = `"${file}" is in iCloud and not on this computer`;
  await expect(readPlainFile(file)).rejects.toThrow(refusal);
  await expect(writeFileAtomic(file, "new")).rejects.toThrow(refusal);
  // The write is refused before its temporary file is made, so the placeholder is still the only
  // entry, listed under the file's own name.
  expect(await folderEntries(folder)).toEqual([{ name: "project.json", kind: "evicted" }]);
});
