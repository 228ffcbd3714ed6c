/*
 * Exercises the staged files on a real disk, since links, modes and folder times are part of what
 * is promised. Each test gets its own root, `files` and open session from `beforeEach`, and looks
 * both at what the methods answer and at what is left in the folders. The last test needs none of
 * these: it checks the clean-up of old runs in a folder of its own.
 */
import { mkdir, readdir, stat, utimes, writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, expect, test } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { createScreenshotFiles, type ScreenshotFiles } from "./createScreenshotFiles.ts";
import { removeOldRuns } from "./screenshotStagingDirectory.ts";

const GONE = "The rendered screenshot is no longer available.";
const bytes = Buffer.from("a picture");

let root: string;
let files: ScreenshotFiles;
let session: string;
beforeEach(async () => {
  root = await temporaryFolder();
  // The thumbnail maker is a fake that answers with text, so no picture has to be decoded.
  files = createScreenshotFiles(root, async (file, edge) => Buffer.from(`${edge} ${file}`));
  session = await files.beginSession();
});

test("a copy outlives its original, whose session ends", async () => {
  const file = await files.storeBytes(session, bytes);
  const other = await files.beginSession();
  const copy = await files.clone(other, file);
  // Size and checksum are taken over from the source's entry; the id alone is new.
  expect(copy).toEqual({ ...file, id: copy.id });
  await files.discardSession(session);
  expect(await readdir(root)).toEqual([other]);
  // `verify` and `preview` look the entry up themselves and answer mildly when it is gone. The
  // calls below go through `entryOf`, which throws.
  expect(await files.verify(file)).toBe(false);
  expect(await files.preview(file, 240)).toBeUndefined();
  await expect(files.read(file)).rejects.toThrow(GONE);
  await expect(files.clone(other, file)).rejects.toThrow(GONE);
  await expect(files.readRange(file, 0, 1)).rejects.toThrow(GONE);
  await expect(files.storeBytes(session, bytes)).rejects.toMatchObject({
    failure: { kind: "file", message: "The screenshot session is no longer available." },
  });
  // The clone is a link or a copy, so its bytes stay when the original's path is removed.
  expect(await files.read(copy)).toEqual(bytes);
  await files.discard(copy);
  // The second call finds no entry and must do nothing, not fail.
  await files.discard(copy);
  expect(await readdir(path.join(root, other))).toEqual([]);
});

// The file has 9 bytes. From 5, a length of 100 is cut to 9 - 5 = 4; from 20, 9 - 20 = -11 is
// raised to 0, so the part is empty and no error.
test.each([
  [0, 4, "a pi"],
  [5, 100, "ture"],
  [9, 5, ""],
  [20, 5, ""],
])("the part from %d, %d long, is %j", async (offset, length, part) => {
  const file = await files.storeBytes(session, bytes);
  expect(Buffer.from(await files.readRange(file, offset, length)).toString()).toBe(part);
});

test("a file that changed on disk is noticed", async () => {
  const file = await files.storeBytes(session, bytes);
  expect(await files.verify(file)).toBe(true);
  await writeFile(path.join(root, session, `${file.id}.png`), "another");
  expect(await files.verify(file)).toBe(false);
  // The checksum comes from the entry, not from the disk, so it stays the one of the bytes first
  // written.
  expect(files.md5(file)).toBe(file.md5);
});

test("the demo's copy looks the same and is another file", async () => {
  const file = await files.storeBytes(session, bytes);
  const copy = await files.demoRemovedCopy(session, file);
  expect(copy.fileSize).toBe(file.fileSize + 1);
  expect(copy.md5).not.toBe(file.md5);
});

test.skipIf(process.platform === "win32")("nobody but their owner reads them", async () => {
  // Neither `Cache` nor `run` exists yet, so `beginSession` has to make both, and the mode must
  // hold for them as well as for the session's folder.
  const deep = path.join(root, "Cache", "run");
  const deeper = createScreenshotFiles(deep, async () => undefined);
  const staged = await deeper.beginSession();
  await deeper.clone(staged, await deeper.storeBytes(staged, bytes));
  // The mask drops the bits for the file's type and keeps the permissions.
  const modeOf = async (place: string) => (await stat(place)).mode & 0o777;
  for (const folder of [path.dirname(deep), deep, path.join(deep, staged)]) {
    expect(await modeOf(folder), folder).toBe(0o700);
  }
  for (const name of await readdir(path.join(deep, staged))) {
    expect(await modeOf(path.join(deep, staged, name))).toBe(0o600);
  }
});

test("a disk that refuses is told as a failure", async () => {
  const file = path.join(root, "file");
  await writeFile(file, "");
  const inFile = createScreenshotFiles(file, async () => undefined);
  // The root is a plain file, so no folder can be made below it. The disk's own error comes
  // through here.
  await expect(inFile.beginSession()).rejects.toThrow("ENOTDIR");
  await files.storeBytes(session, bytes);
  const writes = files.storeBytes(session, bytes);
  // Not awaited before: the session's id is removed at once, while the write is still under way.
  // Either the write fails or the second `requireSession` in `add` does, and both give a failure
  // of kind "file".
  const gone = files.discardSession(session);
  await expect(writes).rejects.toMatchObject({ failure: { kind: "file" } });
  await gone;
});

test("runs of more than a day ago are cleaned up, and nothing else", async () => {
  const staging = await temporaryFolder();
  const day = 24 * 60 * 60;
  const now = Date.now() / 1000;
  for (const [name, age] of [
    ["old", day + 60],
    ["young", day - 60],
  ] as const) {
    const folder = path.join(staging, name);
    // The inner folder comes first, as making it would set the outer folder's time anew after
    // `utimes`.
    await mkdir(path.join(folder, "session"), { recursive: true });
    await utimes(folder, now - age, now - age);
  }
  await writeFile(path.join(staging, "file"), "");
  // Older than any limit, but a file and not a run's folder, so it has to stay.
  await utimes(path.join(staging, "file"), 0, 0);
  // `utimes` takes seconds, and this takes milliseconds.
  await removeOldRuns(staging, now * 1000);
  expect((await readdir(staging)).toSorted()).toEqual(["file", "young"]);
  // A staging folder that doesn't exist yet must not make the clean-up reject.
  await removeOldRuns(path.join(staging, "missing"), now * 1000);
});
