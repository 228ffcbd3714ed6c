/*
 * Checks the two steps of saving a picture: the page first begins a save, which asks for the
 * target, and then finishes it with the image under the id it was given. Real files show what ends
 * up on the disk, also when the save is abandoned or the disk is full.
 */
import { randomBytes } from "node:crypto";
import { readdir, readFile, writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, expect, test } from "vitest";
import { pngImage } from "#test/drawing/pngImage.ts";
import { canMount, mountSmallDisk } from "#test/mount.ts";
import { ScriptedShell, type ScriptedWindow } from "#test/ScriptedShell.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import type { Host } from "#shared/Host.ts";
import { registerImageSaveHandlers } from "./registerImageSaveHandlers.ts";

let folder: string;
let shell: ScriptedShell;
let window: ScriptedWindow;
let host: Host;
beforeEach(async () => {
  folder = await temporaryFolder();
  shell = new ScriptedShell(folder);
  registerImageSaveHandlers(shell);
  window = shell.openWindow();
  ({ host } = window);
});

const png = await pngImage([1, 2, 3, 255]);

test("a picture is saved where the user says, once", async () => {
  // The longest name that file systems allow.
  const target = path.join(folder, `${"図".repeat(83)}.png`);
  // The character takes three bytes in UTF-8, so the name has 83 × 3 + 4 = 253 bytes. Under a
  // usual limit of 255, a temporary file named by adding a longer ending to it couldn't be
  // created.
  shell.answers.push(target);
  const saveId = (await host.beginImageSave("a/b"))!;
  // The slash in the suggested name would mean a folder, so it is replaced.
  expect(shell.deeds[0]?.[1]).toMatchObject({ title: "Save as PNG…", fileName: "a_b.png" });
  await host.finishImageSave(saveId, png);
  expect(await readFile(target)).toEqual(Buffer.from(png.bytes));
  // The first call has used up the id.
  await expect(host.finishImageSave(saveId, png)).rejects.toThrow("Unknown save");
});

test("a picture that the disk has no room for leaves the one it should replace", async ({
  skip,
}) => {
  skip(!canMount, "a small disk can't be mounted here");
  const disk = path.join(folder, "disk");
  await mountSmallDisk(disk, 64);
  const target = path.join(disk, "hero.png");
  await writeFile(target, "old");
  shell.answers.push(target);
  const saveId = (await host.beginImageSave("hero"))!;
  // Random pixels hardly compress, so the PNG stays near its 200 × 200 × 4 = 160,000 bytes and
  // outgrows the small disk.
  const noise = await pngImage(randomBytes(200 * 200 * 4), 200, 200);
  await expect(host.finishImageSave(saveId, noise)).rejects.toThrow("ENOSPC");
  // The old content is still whole, so the target can't have been emptied before the new picture
  // was complete.
  expect(await readFile(target, "utf8")).toBe("old");
});

test("a save is given up without a picture, with another format, and with its page", async () => {
  const begin = async (): Promise<string> => {
    shell.answers.push(path.join(folder, "x.png"));
    // Nothing of this name is usable in a file name, which brings up the fallback "image.png".
    return (await host.beginImageSave("???"))!;
  };
  await host.finishImageSave(await begin());
  expect(shell.deeds[0]?.[1]).toMatchObject({ fileName: "image.png" });
  const other = await begin();
  const jpeg = { format: "jpeg", bytes: new Uint8Array([1]) } as const;
  await expect(host.finishImageSave(other, jpeg)).rejects.toThrow("Only PNG images can be saved");
  const orphan = await begin();
  window.reload();
  // Uses `window.host` afresh because `host` belongs to the page before the reload. The new page
  // doesn't inherit the save.
  await expect(window.host.finishImageSave(orphan, png)).rejects.toThrow("Unknown save");
  shell.answers.push(undefined);
  expect(await host.beginImageSave("x")).toBeNull();
  // Covers all the abandoned saves above: none has left a file, not even a temporary one.
  expect(await readdir(folder)).toEqual([]);
});
