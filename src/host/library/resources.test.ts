/*
 * Runs the listing, writing, copying and pruning of resources against real files in a temporary
 * folder. Each test starts with a new root in which nothing is made yet, so it also sees which
 * folders the code makes by itself. The pruning tests put documents and their other versions
 * beside the pictures, then compare what was returned with what is left on the disk. They call
 * `inAnHour` before they expect a picture to go, because a file just written is held back.
 */
import { execFileSync } from "node:child_process";
import { mkdir, readdir, readFile, rm, writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import { listAsOneDrive } from "#test/listAsOneDrive.ts";
import { canMount, mountSmallDisk } from "#test/mount.ts";
import { inAnHour } from "#test/inAnHour.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { projectDataPath, projectDirectory, projectResourcesDirectory } from "./dataFolder.ts";
import {
  copyProjectResources,
  listProjectResources,
  pruneProjectImages,
  writeProjectResource,
} from "./resources.ts";

const ID = "0F4D4C4E-0000-4000-8000-00000000000A";

let root: string;
let folder: string;
beforeEach(async () => {
  root = await temporaryFolder();
  folder = projectResourcesDirectory(root, ID);
});

/**
 * Each file holds its own name as its text, so a later read tells whose content lies under a name.
 */
async function fill(...names: readonly string[]): Promise<void> {
  await mkdir(folder, { recursive: true });
  await Promise.all(names.map((name) => writeFile(path.join(folder, name), name)));
}

test("only plain files are listed, and none without a folder", async () => {
  expect(await listProjectResources(root, ID)).toEqual([]);
  await fill("a.png", ".hidden");
  await mkdir(path.join(folder, "folder"));
  // `listAsOneDrive` takes effect at once; what it returns is called when the test ends.
  onTestFinished(listAsOneDrive());
  expect(await listProjectResources(root, ID)).toEqual(["a.png"]);
});

test("a resource is written or replaced, and copied where its source exists", async () => {
  // Only the project's folder is made here, so the first write has to add the resources folder
  // itself.
  await mkdir(projectDirectory(root, ID), { recursive: true });
  const warn = vi.spyOn(console, "warn").mockImplementation(() => undefined);
  await writeProjectResource(root, ID, "a b.png", Buffer.from("old"));
  await writeProjectResource(root, ID, "a b.png", Buffer.from("new"));
  const copies = [
    { from: "missing.png", to: "c.png" },
    { from: "a b.png", to: "b.png" },
  ];
  // The missing source costs only its own copy: "c.png" is left out of the result, while the copy
  // after it still succeeds.
  expect(await copyProjectResources(root, ID, copies)).toEqual(["b.png"]);
  expect(await readFile(path.join(folder, "b.png"), "utf8")).toBe("new");
  expect(warn.mock.calls.map(([line]) => line)).toEqual([
    "Resource missing.png could not be copied",
  ]);
});

test("a picture can be brought into another project", async () => {
  await fill("a.png");
  const other = "0F4D4C4E-0000-4000-8000-00000000000B";
  // This needs no `recursive`, as `fill` has already made the folder in which both project folders
  // lie.
  await mkdir(projectDirectory(root, other));
  const copies = [{ from: "a.png", to: "b.png" }];
  // The last argument names the project to copy from. Without it, source and target are the same
  // project.
  expect(await copyProjectResources(root, other, copies, ID)).toEqual(["b.png"]);
  expect(await listProjectResources(root, other)).toEqual(["b.png"]);
  expect(await listProjectResources(root, ID)).toEqual(["a.png"]);
});

test("on a full disk no picture is lost to the one that should replace it", async ({ skip }) => {
  skip(!canMount, "a small disk can't be mounted here");
  vi.spyOn(console, "warn").mockImplementation(() => undefined);
  await mountSmallDisk(folder, 256);
  await fill("old.png");
  // One file of 150,000 bytes fits on the disk, but not a second one, so both attempts below run
  // out of space.
  const large = Buffer.alloc(150_000);
  await writeFile(path.join(folder, "large.png"), large);
  const copies = [{ from: "large.png", to: "old.png" }];
  // A copy reports the full disk by leaving the name out, a write by throwing. After both, the old
  // picture is whole and no partly written file lies beside it.
  expect(await copyProjectResources(root, ID, copies)).toEqual([]);
  await expect(writeProjectResource(root, ID, "old.png", large)).rejects.toThrow("ENOSPC");
  expect(await readFile(path.join(folder, "old.png"), "utf8")).toBe("old.png");
  expect(await readdir(folder)).toEqual(["large.png", "old.png"]);
});

test.each(["CON.png", "_x.png", "x.png.", "../x.png", ".x.png", "a/b.png", "", 3])(
  "%j is no name to write or copy to",
  async (name) => {
    const copies = [{ from: "a.png", to: name }];
    const refusal = "Invalid resource name";
    await expect(writeProjectResource(root, ID, name, Buffer.of(1))).rejects.toThrow(refusal);
    await expect(copyProjectResources(root, ID, copies)).rejects.toThrow(refusal);
    // The root is still empty, so the name is checked before any folder is made.
    expect(await readdir(root)).toEqual([]);
  },
);

test.skipIf(process.platform === "win32")(
  "a named pipe among the pictures holds nothing up",
  async () => {
    await fill("a.png");
    execFileSync("mkfifo", [path.join(folder, "pipe.png")]);
    vi.spyOn(console, "warn").mockImplementation(() => undefined);
    // Opening a pipe that nobody writes to blocks. Eight such copies are more than the four
    // threads Node has for file work by default, so the copy of "a.png" would never get its turn
    // if the pipes were opened.
    const copies = Array.from({ length: 8 }, (_, index) => ({
      from: "pipe.png",
      to: `${index}.png`,
    }));
    const all = [...copies, { from: "a.png", to: "b.png" }];
    expect(await copyProjectResources(root, ID, all)).toEqual(["b.png"]);
  },
);

describe("pruning pictures", () => {
  const save = (text: string): Promise<void> => writeFile(projectDataPath(root, ID), text);

  test("removes only candidates that nothing names any more", async () => {
    await fill("Photo.PNG", "future.png", "undo.png", "old.png", "user.jpg", "other.png");
    // "photo.png" keeps "Photo.PNG" and "FUTURE.png" keeps "future.png", since case doesn't count
    // and names are found at any depth. "undo.png" is kept by the retained list, "user.jpg"
    // because it isn't reclaimable, and "other.png" because it is no candidate. The doubled
    // "old.png" is returned once.
    await save('{"r":[],"next":{"x":["photo.png","FUTURE.png"]}}');
    const candidates = ["Photo.PNG", "future.png", "undo.png", "old.png", "old.png", "user.jpg"];
    const prune = () => pruneProjectImages(root, ID, [...candidates, "gone.png"], ["UNDO.png"]);
    // A sync client may bring the document that names it only now.
    expect(await prune()).toEqual([]);
    inAnHour();
    expect(await prune()).toEqual(["old.png"]);
    expect((await readdir(folder)).toSorted()).toEqual([
      "Photo.PNG",
      "future.png",
      "other.png",
      "undo.png",
      "user.jpg",
    ]);
  });

  test.each([
    "project.other version 2026.json",
    "project (conflicted copy).json",
    "Before the redesign.json",
  ])("keeps the pictures of %s for as long as it lies there", async (version) => {
    await fill("capture.png");
    await save('{"r":[]}');
    const other = path.join(projectDirectory(root, ID), version);
    // Any name will do for a version: what counts is that the file holds rows. Once it is deleted,
    // the same call removes the picture.
    await writeFile(other, '{"r":[{"s":["capture.png"]}]}');
    inAnHour();
    expect(await pruneProjectImages(root, ID, ["capture.png"], [])).toEqual([]);
    await rm(other);
    expect(await pruneProjectImages(root, ID, ["capture.png"], [])).toEqual(["capture.png"]);
  });

  test.each([
    ["._project.json", "\0\x05\x16\x07"],
    ["project (1).json", ""],
    ["notes.json", "Ask Ann"],
    ["fonts.json", '["Bra'],
  ])("isn't held up by %s, which is no version of the document", async (name, text) => {
    await fill("old.png");
    await save('{"r":[]}');
    await writeFile(path.join(projectDirectory(root, ID), name), text);
    inAnHour();
    expect(await pruneProjectImages(root, ID, ["old.png"], [])).toEqual(["old.png"]);
  });

  test.each(["project (1).json", ".project (1).json.icloud"])(
    "removes nothing while a version is on its way as %s",
    async (name) => {
      await fill("a.png");
      await save('{"r":[]}');
      // The text breaks off inside a name that could be "a.png", so pruning has to fail instead of
      // taking the picture for unused. The error gives the plain file name for the placeholder,
      // too.
      await writeFile(path.join(projectDirectory(root, ID), name), '{"r":[{"s":["a.');
      inAnHour();
      await expect(pruneProjectImages(root, ID, ["a.png"], [])).rejects.toThrow("project (1).json");
      expect(await readdir(folder)).toEqual(["a.png"]);
    },
  );

  test("removes nothing while the saved document can't be read", async () => {
    await fill("a.png");
    // No document has been saved yet, so reading it fails. The second attempt finds one that is no
    // valid JSON.
    await expect(pruneProjectImages(root, ID, ["a.png"], [])).rejects.toThrow("ENOENT");
    await save("{");
    await expect(pruneProjectImages(root, ID, ["a.png"], [])).rejects.toThrow(/JSON/);
    expect(await readdir(folder)).toEqual(["a.png"]);
  });

  // Each row is spread into arguments: the first gives a list with a path in it, the second a list
  // one longer than the 100,000 allowed, the third the bare string "a.png", which is no list.
  test.each([[["../a.png"]], [Array(100_001).fill("a.png")], ["a.png"]])(
    "refuses a malformed list",
    async (names) => {
      const refusal = "Invalid image resource names";
      await expect(pruneProjectImages(root, ID, names, [])).rejects.toThrow(refusal);
      await expect(pruneProjectImages(root, ID, [], names)).rejects.toThrow(refusal);
    },
  );
});
