/*
 * Exercises the export handlers from the page's side, through the host of a scripted window, and
 * checks the files that really appear in a temporary folder. Each test gets a new folder, shell
 * and window. Answers to folder dialogs are queued in the shell beforehand, and what the shell was
 * asked to do is read from its deeds.
 */
import { mkdir, readdir, readFile, rm, writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, describe, expect, test } from "vitest";
import { pngImage } from "#test/drawing/pngImage.ts";
import { ScriptedShell, type ScriptedWindow } from "#test/ScriptedShell.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import type { Host } from "#shared/Host.ts";
import { registerExportHandlers } from "./registerExportHandlers.ts";

let folder: string;
let parent: string;
let shell: ScriptedShell;
let window: ScriptedWindow;
let host: Host;
beforeEach(async () => {
  folder = await temporaryFolder();
  // Exports go into a subfolder of their own, so that a test can expect it to be empty without
  // meeting other files of the shell's folder.
  parent = path.join(folder, "exports");
  await mkdir(parent);
  shell = new ScriptedShell(folder);
  registerExportHandlers(shell);
  window = shell.openWindow();
  ({ host } = window);
});

/**
 * The bytes are plain text and no real picture, which lets a test compare the written file as a
 * string.
 */
const jpeg = (text: string) => ({ format: "jpeg", bytes: Buffer.from(text) }) as const;
const png = await pngImage([1, 2, 3, 255]);

/** Begins an export in the folder that the user picks. */
async function begin(name = "Shots") {
  // Must be queued before the export begins: no folder is remembered in a new shell, so
  // beginExport asks for one.
  shell.answers.push(parent);
  return (await host.beginExport(name))!;
}

test("an export is written under every path and shown when it is done", async () => {
  const { exportId, folder: root } = await begin();
  await host.writeExportFile(exportId, ["en/01.png", "fr/01.png"], png);
  await host.writeExportFile(exportId, ["02.jpeg"], jpeg("two"));
  await host.finishExport(exportId, true);
  const written = await readFile(path.join(root, "en/01.png"));
  expect(written).toEqual(Buffer.from(png.bytes));
  expect(await readFile(path.join(root, "fr/01.png"))).toEqual(written);
  expect(await readFile(path.join(root, "02.jpeg"), "utf8")).toBe("two");
  expect(shell.deeds.at(-1)).toEqual(["openFolder", root]);
  // Finishing ends the export's id, so a late write is refused.
  await expect(host.writeExportFile(exportId, ["3.png"], png)).rejects.toThrow("Unknown export");
});

test("a taken name gets a number, and a finished export can stay hidden", async () => {
  // A plain file takes a name just as a folder does. With "Shots" and "Shots (2)" gone, the next
  // free name is "Shots (3)".
  await writeFile(path.join(parent, "Shots"), "");
  await mkdir(path.join(parent, "Shots (2)"));
  const { exportId, folder: root } = await begin();
  expect(root).toBe(path.join(parent, "Shots (3)"));
  await host.finishExport(exportId, true, false);
  // The dialog is the only deed, so no folder was opened.
  expect(shell.deeds.map(([deed]) => deed)).toEqual(["chooseFolder"]);
});

// "CON" is a device name on Windows, and " Shots" begins with a space. The empty parent shows that
// the refusal comes before a folder is made.
test.each(["", "..", "a/b", "CON", " Shots"])("the folder name %j is refused", async (name) => {
  await expect(begin(name)).rejects.toThrow("Invalid export folder name");
  expect(await readdir(parent)).toEqual([]);
});

// The good path stands first in the list, so its absence afterwards shows that all paths are
// checked before the first write.
test.each(["../x.png", "a//b.png", "CON.png", "/x.png", ""])(
  "one bad path, %j, keeps the whole picture from being written",
  async (bad) => {
    const { exportId, folder: root } = await begin();
    await expect(host.writeExportFile(exportId, ["good.png", bad], png)).rejects.toThrow(
      `Invalid export path: ${bad}`,
    );
    expect(await readdir(root)).toEqual([]);
  },
);

// "." stands for the export's whole folder. "during" means that another write follows the
// deletion, "after" that the deletion comes once the writes are over.
test.each([
  ["the folder", "during", "."],
  ["the folder", "after", "."],
  ["a part of it", "during", "en"],
])("an export fails when %s is deleted %s its writes", async (_, when, part) => {
  const { exportId, folder: root } = await begin();
  await host.writeExportFile(exportId, ["en/01.png"], png);
  if (when === "after") await host.writeExportFile(exportId, ["en/02.png"], png);
  await rm(path.join(root, part), { recursive: true });
  const isGone = "The exported files were deleted or moved meanwhile.";
  if (when === "during") {
    const writing = host.writeExportFile(exportId, ["en/02.png"], png);
    // With the whole folder gone, the write itself fails. With only "en" gone it succeeds, and the
    // loss of en/01.png comes to light when the export is finished.
    if (part === ".") await expect(writing).rejects.toThrow(isGone);
    else await writing;
  }
  await expect(host.finishExport(exportId, true)).rejects.toThrow(isGone);
  // Its page may go before it can take the rest away.
  window.close();
  // Nothing can be awaited for the clean-up after a closed page, so the folder is polled.
  await expect.poll(() => readdir(parent)).toEqual([]);
});

describe("nothing is left of an export", () => {
  // Big enough that the write is meant to be still running when the export is cancelled.
  const large = { ...png, bytes: new Uint8Array(16_000_000) };

  test("that is cancelled in the middle of a write", async () => {
    const { exportId } = await begin();
    // So many folders aren't there yet when the export is removed.
    const deep = `${"a/".repeat(100)}01.png`;
    const writing = host.writeExportFile(exportId, [deep, "02.png"], large);
    // The write isn't awaited before this. It must still end without an error, and leave nothing
    // behind.
    await host.finishExport(exportId, false);
    await writing;
    expect(await readdir(parent)).toEqual([]);
  });

  test("of which one file failed, once the others have ended", async () => {
    const { exportId, folder: root } = await begin();
    // A folder in the place of the file makes this one write fail with EISDIR, while the 100
    // others can succeed.
    await mkdir(path.join(root, "taken.png"));
    const paths = Array.from({ length: 100 }, (_, index) => `${index}/x.png`);
    await expect(
      host.writeExportFile(exportId, ["taken.png", ...paths], jpeg("x")),
    ).rejects.toThrow("EISDIR");
    const written = await readdir(root, { recursive: true });
    // All 100 files are there as soon as the call has rejected, so it waited for the other writes.
    // Otherwise a straggler could appear after the clean-up.
    expect(written.filter((name) => name.endsWith("x.png"))).toHaveLength(paths.length);
    await host.finishExport(exportId, false);
    expect(await readdir(parent)).toEqual([]);
  });

  test.each([
    ["closes", () => window.close()],
    ["crashes", () => window.crash()],
    ["loads anew", () => window.reload()],
  ])("whose page %s", async (_, go) => {
    const { exportId } = await begin();
    await host.writeExportFile(exportId, ["01.png"], png);
    go();
    await expect.poll(() => readdir(parent)).toEqual([]);
  });
});

test("what others put into the folder outlives a cancelled export", async () => {
  const { exportId, folder: root } = await begin();
  await host.writeExportFile(exportId, ["en/01.png", "fr/01.png"], png);
  await writeFile(path.join(root, "en", "notes.txt"), "notes");
  await host.finishExport(exportId, false);
  // Only "en" stays, because it holds the foreign file; both pictures and the emptied "fr" are
  // gone.
  expect(await readdir(root, { recursive: true })).toEqual(["en", path.join("en", "notes.txt")]);
});

test("the remembered folder is used while it exists", async () => {
  expect(await host.exportFolder()).toBe("");
  // The first chooser call takes undefined, a cancelled dialog, and the second takes the folder.
  shell.answers.push(undefined, parent);
  expect(await host.chooseExportFolder()).toBeNull();
  expect(await host.chooseExportFolder()).toBe(parent);
  // No answer is queued here, as the remembered folder makes the dialog needless.
  expect((await host.beginExport("A"))?.folder).toBe(path.join(parent, "A"));
  await rm(parent, { recursive: true });
  shell.answers.push(undefined);
  expect(await host.beginExport("A")).toBeNull();
  // A deleted folder stays remembered until it is cleared, though exports no longer use it.
  expect(await host.exportFolder()).toBe(parent);
  await host.clearExportFolder();
  expect(await host.exportFolder()).toBe("");
});
