/*
 * Checks with real links and files when `takeLockOver` renames a lock's machine and when it leaves
 * the lock alone.
 */
import { mkdir, readlink, symlink } from "node:fs/promises";
import { hostname } from "node:os";
import path from "node:path";
import { expect, test, vi } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { takeLockOver } from "./takeLockOver.ts";

// On Windows, the browser's lock names no machine.
test.skipIf(process.platform === "win32")(
  "a browser's lock follows its own machine to another name, and stays another machine's",
  async () => {
    const profile = path.join(await temporaryFolder(), "Profile");
    const lock = path.join(profile, "SingletonLock");
    await mkdir(profile);
    // There is no lock yet, so this call only notes the machine. The later ones are compared with
    // that note.
    await takeLockOver(profile, "this machine");
    await symlink("former-name-1234", lock);
    // These calls return before they write a note, so "this machine" still counts as the last one
    // below.
    for (const machine of ["another machine", ""]) {
      await takeLockOver(profile, machine);
      expect(await readlink(lock)).toBe("former-name-1234");
    }
    await takeLockOver(profile, "this machine");
    expect(await readlink(lock)).toBe(`${hostname()}-1234`);
  },
);

test("no start fails for a note of its machine that can't be written, as on a full disk", async () => {
  const folder = await temporaryFolder();
  // A folder in the note's place makes both reading and writing it fail.
  await mkdir(path.join(folder, "machine"));
  const warn = vi.spyOn(console, "warn").mockImplementation(() => undefined);
  await takeLockOver(path.join(folder, "Profile"), "this machine");
  expect(warn).toHaveBeenCalledOnce();
});
