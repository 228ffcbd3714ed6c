/*
 * Runs backups of real folders on the disk and reads the finished archives back to compare names,
 * order, compression and contents. Before each test a fresh data tree is built in `data`, which
 * lies inside `folder`. Most archives go to `folder` too, beside the data, so that listing it
 * afterwards shows whether a partial file was left behind. Tests that need links or mounts skip
 * themselves where the system has none.
 */
import { randomUUID } from "node:crypto";
import { mkdir, readdir, readFile, rename, rm, stat, writeFile } from "node:fs/promises";
import path from "node:path";
import { text } from "node:stream/consumers";
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { openPromise } from "yauzl";
import { isWine } from "#test/isWine.ts";
import { linkFolder } from "#test/linkFolder.ts";
import { listAsOneDrive } from "#test/listAsOneDrive.ts";
import { canMount, mount } from "#test/mount.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { writeFileAtomic } from "../files/writeFileAtomic.ts";
import { createBackup, suggestedBackupName } from "./createBackup.ts";

let folder: string;
let data: string;
beforeEach(async () => {
  folder = await temporaryFolder();
  data = path.join(folder, "data");
  await mkdir(path.join(data, "projects/A/resources"), { recursive: true });
  await mkdir(path.join(data, "projects/B/resources"), { recursive: true });
  await writeFile(path.join(data, "projects.json"), "{}".padEnd(10_000));
  // The "é" takes two bytes in UTF-8, so these 7 characters are 8 bytes, and a wrong encoding
  // would show.
  await writeFile(path.join(data, "projects/A/project.json"), '{"é":1}');
  // The upper-case ending must still count as a picture, which is stored and not deflated. Project
  // B gets no file, so its `resources` stays an empty folder.
  await writeFile(path.join(data, "projects/A/resources/Photo.PNG"), "picture".repeat(100));
});

/** Each entry's name with how it is stored, and what it holds. */
async function unzipped(archive: string): Promise<Record<string, readonly [string, string]>> {
  const zip = await openPromise(archive);
  const entries: Record<string, readonly [string, string]> = {};
  for await (const entry of zip.eachEntry()) {
    // In a zip archive, method 8 is Deflate and 0 means stored.
    const isDeflated = entry.compressionMethod === 8;
    const content = await text(await zip.openReadStreamPromise(entry));
    // Keys keep the order in which they are added, so `Object.keys` gives the archive's own order.
    entries[entry.fileName] = [isDeflated ? "deflated" : "stored", content];
  }
  return entries;
}

test("a backup holds every file and empty folder, but no link and no half-written file", async ({
  skip,
}) => {
  skip(isWine, "folders can't be linked");
  await linkFolder(await temporaryFolder(), path.join(data, "link"));
  // Temporary files are dropped before a folder is judged empty, so `projects/B/resources/` still
  // gets its own entry.
  const halfWritten = `.project.json.${randomUUID()}.tmp`;
  await writeFile(path.join(data, "projects/B/resources", halfWritten), "{");
  // Saved inside the folder, over an older backup.
  const archive = path.join(data, "backup.zip");
  await writeFile(archive, "old");
  onTestFinished(listAsOneDrive());
  await createBackup(data, archive);
  // The older backup is an entry like any other, with its old content, because it is replaced only
  // after everything has been read. `projects/B/` is missing because only a folder without entries
  // is named itself.
  expect(await unzipped(archive)).toEqual({
    "backup.zip": ["deflated", "old"],
    "projects.json": ["deflated", "{}".padEnd(10_000)],
    "projects/A/project.json": ["deflated", '{"é":1}'],
    "projects/A/resources/Photo.PNG": ["stored", "picture".repeat(100)],
    "projects/B/resources/": ["stored", ""],
  });
  expect((await readdir(data)).toSorted()).toEqual([
    "backup.zip",
    "link",
    "projects",
    "projects.json",
  ]);
});

test("a backup holds projects and resources that are links, but nothing else from there", async ({
  skip,
}) => {
  skip(isWine, "folders can't be linked");
  const [shared, pictures] = [await temporaryFolder(), await temporaryFolder()];
  await mkdir(path.join(shared, ".ssh"));
  // `config.json` has an ending that is taken from behind a link, yet must stay out:
  // `projects/C/.ssh` is no project folder, so it is never entered.
  for (const name of ["project.json", "translations.xcstrings", "id_rsa", ".ssh/config.json"]) {
    await writeFile(path.join(shared, name), "{}");
  }
  for (const name of ["a.png", "Brand.otf", "letter.pdf"]) {
    await writeFile(path.join(pictures, name), "");
  }
  // Two links in a row: `projects/C` leads to `shared`, whose `resources` leads on to `pictures`.
  await linkFolder(pictures, path.join(shared, "resources"));
  await linkFolder(shared, path.join(data, "projects/C"));
  const archive = path.join(folder, "backup.zip");
  await createBackup(data, archive);
  const names = Object.keys(await unzipped(archive)).filter((name) => name.includes("/C/"));
  // Sorting goes by character codes, so "Brand.otf" comes before "a.png".
  expect(names.toSorted()).toEqual([
    "projects/C/project.json",
    "projects/C/resources/Brand.otf",
    "projects/C/resources/a.png",
    "projects/C/translations.xcstrings",
  ]);
  // The link now leads nowhere. That must fail the backup, not pass for a project that has
  // vanished.
  await rm(shared, { recursive: true });
  await expect(createBackup(data, archive)).rejects.toThrow("C\" can't be read");
});

test("a document is read before the translations and pictures that a save may add to", async () => {
  const project = path.join(data, "projects/A");
  await writeFile(path.join(project, "translations.xcstrings"), "{}");
  const archive = path.join(folder, "backup.zip");
  await createBackup(data, archive);
  // The order matters here. By name alone, `resources` would come before `translations.xcstrings`,
  // but a folder's files precede its subfolders.
  expect(Object.keys(await unzipped(archive))).toEqual([
    "projects.json",
    "projects/A/project.json",
    "projects/A/translations.xcstrings",
    "projects/A/resources/Photo.PNG",
    "projects/B/resources/",
  ]);
});

test("saves and deletions go on during a backup, which leaves out what has vanished", async () => {
  const files = Array.from({ length: 200 }, (_, index) => path.join(data, `${index}.json`));
  // 200 files of 300,000 bytes make 60 MB, enough to keep the backup busy while files change.
  await Promise.all(files.map((file) => writeFile(file, "old".repeat(100_000))));
  const archive = path.join(folder, "backup.zip");
  // Not awaited yet, since the changes below must happen while it runs.
  const backup = createBackup(data, archive);
  const written = async (): Promise<number> => {
    const partial = (await readdir(folder)).find((name) => name.endsWith(".partial"));
    return partial === undefined ? 0 : (await stat(path.join(folder, partial))).size;
  };
  // Once the first bytes are written, the folder has been listed.
  await expect.poll(written).toBeGreaterThan(0);
  // Files are read in the order of their names as text, where "100.json" follows "10.json", so
  // deleted and saved ones are mixed throughout.
  const [deleted, saved] = [files.slice(0, 100), files.slice(100)];
  await Promise.all(deleted.map((file) => rm(file)));
  await Promise.all(saved.map((file) => writeFileAtomic(file, "new".repeat(100_000))));
  await backup;
  const entries = Object.entries(await unzipped(archive)).filter(([name]) => /^\d/.test(name));
  // All 100 saved files must be there. Of the 100 deleted ones, those read in time may be there
  // too, but at least one must be missing.
  expect(entries.length).toBeGreaterThanOrEqual(saved.length);
  expect(entries.length).toBeLessThan(files.length);
  // Either version will do, but it has to be whole: no mixture and no shortened file.
  for (const [, [, content]] of entries) expect(content).toMatch(/^((old){100000}|(new){100000})$/);
});

test("a backup that fails leaves the old archive and nothing beside it", async () => {
  const archive = path.join(folder, "backup.zip");
  await writeFile(archive, "old");
  await expect(createBackup(path.join(data, "projects.json"), archive)).rejects.toThrow("ENOTDIR");
  // A missing top folder is an error, whereas a subfolder that vanishes is left out.
  await expect(createBackup(path.join(folder, "unplugged"), archive)).rejects.toThrow("ENOENT");
  expect(await readFile(archive, "utf8")).toBe("old");
  expect(await readdir(folder)).toEqual(["backup.zip", "data"]);
  // Here the data can be read, but the partial file can't be created.
  await expect(createBackup(data, path.join(folder, "no/b.zip"))).rejects.toThrow("ENOENT");
});

test("a backup fails and names a file that is there but can't be read now", async ({ skip }) => {
  const archive = path.join(folder, "backup.zip");
  const document = path.join(data, "projects/A/project.json");
  // The name that macOS gives the placeholder of a file that is only in iCloud. The error must
  // name the document itself.
  const placeholder = path.join(data, "projects/A/.project.json.icloud");
  await rename(document, placeholder);
  const refusal = `"${document}" is in iCloud and not on this computer`;
  await expect(createBackup(data, archive)).rejects.toThrow(refusal);
  // The mount below needs an existing file to cover.
  await rename(placeholder, document);
  skip(!canMount, "no file opens and then can't be read here");
  // At its beginning, the memory of a process has nothing to read.
  await mount("--bind", `/proc/${process.pid}/mem`, document);
  // Opening succeeds and only reading fails, so the error comes from the stream.
  await expect(createBackup(data, archive)).rejects.toThrow(`"${document}" can't be read: EIO`);
  expect(await readdir(folder)).toEqual(["data"]);
});

test("the proposed name carries the local date", () => {
  // Months count from zero, so 2 is March. The date is made and read in local time, which gives
  // the same name in every time zone.
  expect(suggestedBackupName(new Date(2025, 2, 5))).toBe("zentarro-backup-2025-03-05.zip");
});
