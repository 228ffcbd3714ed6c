/** A project's folder, or what lies in it, may be a link that a colleague, an archive or a sync tool made. */
import { execFileSync } from "node:child_process";
import { mkdir, readdir, readFile, rename, rm, symlink, utimes, writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, describe, expect, test, vi } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { buildFont } from "#test/fonts/buildFont.ts";
import { inAnHour } from "#test/inAnHour.ts";
import { isWine } from "#test/isWine.ts";
import { linkFolder } from "#test/linkFolder.ts";
import { savingPage } from "#test/savingPage.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import {
  projectDataPath,
  projectDirectory,
  projectResourcesDirectory,
  translationCatalogPath,
} from "./dataFolder.ts";
import { discardProjectFonts, pruneProjectFonts } from "./fonts.ts";
import { readProjectText } from "./projectDocument.ts";
import { readProjectIndexFile } from "./projectIndexFile.ts";
import { createProject, deleteProject, duplicateProject } from "./projects.ts";
import { copyProjectResources, pruneProjectImages } from "./resources.ts";
import { removeLeftovers } from "./tidyDataFolder.ts";

const blank = DocumentEncoder.projectJson(makeDocument([makeRow()]));
const title = makeShape({ id: "title", type: "text", text: "Hello" });
/**
 * Has a German text, so that saving it has a translation to put into the catalog.
 */
const translated = makeDocument(
  [makeRow({ shapes: [title] })],
  makeLocaleState(["en", "de"], { de: { title: { text: "Hallo" } } }),
);
const LEFTOVER = ".a.png.00000000-0000-4000-8000-000000000001.tmp";

let root: string;
let id: string;
let elsewhere: string;
// The skip comes first, so nothing is made where links can't be. `elsewhere` is only a path for
// now: `moveAndLink` renames a folder to it, which needs the place to be free.
beforeEach(async ({ skip }) => {
  skip(isWine, "folders can't be linked");
  root = await temporaryFolder();
  ({ id } = await createProject(root, "App", blank));
  elsewhere = path.join(await temporaryFolder(), "elsewhere");
});

/**
 * The old path still leads to the same files, but they now lie outside of the data folder.
 */
async function moveAndLink(folder: string): Promise<void> {
  await rename(folder, elsewhere);
  await linkFolder(elsewhere, folder);
}

/**
 * Functions, because `id` and `root` are set only before each test. The font pruning gets `root`
 * as its templates folder, which is never read while `reclaimShared` is false.
 */
const cleanUps: Readonly<Record<string, () => Promise<unknown>>> = {
  "of pictures": () => pruneProjectImages(root, id, ["a.png"], []),
  "of fonts": () => pruneProjectFonts(root, root, id, ["Inter.ttf"], [], false),
  "of useless fonts": () => discardProjectFonts(root, id, ["Inter.ttf"]),
  "after kills": () => removeLeftovers(root),
  "of the whole project": () => deleteProject(root, id),
};

describe.each(["project's folder", "resources"])("where the %s is a link", (linked) => {
  test.each(Object.keys(cleanUps))("a clean-up %s deletes nothing there", async (cleanUp) => {
    const resources = projectResourcesDirectory(root, id);
    await writeFile(path.join(resources, "a.png"), "a");
    await writeFile(path.join(resources, "Inter.ttf"), buildFont({ family: "Inter" }));
    await writeFile(path.join(resources, LEFTOVER), "a");
    // One second after the epoch, so that the leftover is old by its own date too.
    await utimes(path.join(resources, LEFTOVER), 1, 1);
    await moveAndLink(linked === "resources" ? resources : projectDirectory(root, id));
    inAnHour();
    await cleanUps[cleanUp]!();
    // If "resources" itself was moved, its files lie directly in `elsewhere`; if the whole project
    // was, they lie one folder deeper.
    const there = linked === "resources" ? elsewhere : path.join(elsewhere, "resources");
    expect((await readdir(there)).toSorted()).toEqual([LEFTOVER, "Inter.ttf", "a.png"]);
  });
});

test("pictures that another project uses by a link outlive their own", async () => {
  const user = await createProject(root, "Linked", blank);
  const [resources, link] = [id, user.id].map((owner) => projectResourcesDirectory(root, owner));
  // A new project has a "resources" folder of its own, which must make room for the link.
  await rm(link!, { recursive: true });
  await linkFolder(resources!, link!);
  await writeFile(path.join(link!, "a.png"), "a");
  inAnHour();
  // Nothing in the first project names the picture, yet it stays: both folders resolve to one real
  // path, which is what `areSharedResources` compares.
  expect(await pruneProjectImages(root, id, ["a.png"], [])).toEqual([]);
  await deleteProject(root, id);
  expect(await readdir(link!)).toEqual(["a.png"]);
  // Deleting takes the document and the rest but leaves the shared "resources", or the other
  // project's link would lead nowhere.
  expect(await readdir(projectDirectory(root, id))).toEqual(["resources"]);
  await deleteProject(root, user.id);
  // The second project holds only the link, so deleting it must not reach through to the pictures,
  // even though their own project is gone by now.
  expect(await readdir(resources!)).toEqual(["a.png"]);
});

// The counterpart to the tests above: a link above the projects must not be mistaken for one
// inside them, or such a data folder would never be cleaned up.
test("a data folder that is a link is cleaned up like any other", async () => {
  const linked = path.join(await temporaryFolder(), "data");
  await linkFolder(root, linked);
  await writeFile(path.join(projectResourcesDirectory(root, id), "a.png"), "a");
  inAnHour();
  expect(await pruneProjectImages(linked, id, ["a.png"], [])).toEqual(["a.png"]);
});

test("a duplicate takes nothing from outside of the project but linked pictures and fonts", async () => {
  const project = projectDirectory(root, id);
  const secrets = await temporaryFolder();
  await writeFile(path.join(secrets, "id_rsa"), "key");
  await writeFile(path.join(secrets, "a.png"), "a");
  await writeFile(path.join(secrets, "Inter.ttf"), "i");
  await moveAndLink(projectResourcesDirectory(root, id));
  // Gives the linked "resources" the same three names, so that "id_rsa" has to be left out there
  // by its extension.
  for (const name of await readdir(secrets)) {
    await writeFile(path.join(elsewhere, name), name);
  }
  await linkFolder(secrets, path.join(project, ".ssh"));
  // Followed, this link would make the copy descend into itself without end.
  await linkFolder(project, path.join(project, "itself"));
  await mkdir(path.join(project, "sketches"));
  await writeFile(path.join(project, "sketches", "draft.txt"), "draft");
  if (process.platform !== "win32") {
    // The first link leads out of the project and must be missing from the copy. The second is
    // relative and stays inside, so its text must be readable there.
    await symlink(path.join(secrets, "id_rsa"), path.join(project, "notes.txt"));
    await symlink("sketches/draft.txt", path.join(project, "draft.txt"));
  }
  const copy = projectDirectory(root, (await duplicateProject(root, id, "Copy")).id);
  const copied = (await readdir(copy, { recursive: true })).toSorted();
  // "draft.txt" is left out of the comparison because Windows doesn't get it; it is checked below.
  // "notes.txt", ".ssh" and "itself" would show up here if they were copied.
  expect(copied.filter((name) => name !== "draft.txt")).toEqual(
    [
      "project.json",
      "resources",
      path.join("resources", "Inter.ttf"),
      path.join("resources", "a.png"),
      "sketches",
      path.join("sketches", "draft.txt"),
    ].toSorted(),
  );
  if (process.platform !== "win32") {
    expect(await readFile(path.join(copy, "draft.txt"), "utf8")).toBe("draft");
  }
});

test.skipIf(process.platform === "win32")(
  "a duplicated shape gets a copy of a linked picture, but of nothing that only passes for one",
  async () => {
    vi.spyOn(console, "warn").mockImplementation(() => undefined);
    const resources = projectResourcesDirectory(root, id);
    await mkdir(elsewhere);
    // Makes "logo.png.png" and "id_rsa.png": both links are named like pictures, but only the
    // first leads to a file that is. The name has to be judged after the link is resolved.
    for (const name of ["logo.png", "id_rsa"]) {
      await writeFile(path.join(elsewhere, name), name);
      await symlink(path.join(elsewhere, name), path.join(resources, `${name}.png`));
    }
    const copies = ["logo.png", "id_rsa"].map((name) => ({
      from: `${name}.png`,
      to: `copy of ${name}.png`,
    }));
    expect(await copyProjectResources(root, id, copies)).toEqual(["copy of logo.png.png"]);
  },
);

describe.skipIf(process.platform === "win32")("a file that never ends", () => {
  // Opening a pipe for reading waits for a writer, and "/dev/zero" gives bytes without end, so a
  // plain read of either would never finish.
  const put: Readonly<Record<string, (file: string) => Promise<void>>> = {
    "a pipe": async (file) => void execFileSync("mkfifo", [file]),
    "a link to a device": (file) => symlink("/dev/zero", file),
  };

  test.each(Object.keys(put))("holds nothing up: %s", async (kind) => {
    vi.spyOn(console, "warn").mockImplementation(() => undefined);
    const file = projectDataPath(root, id);
    const catalog = translationCatalogPath(root, id);
    // Works only because a blank project has no catalog yet: neither a pipe nor a link can be made
    // at a path in use.
    await put[kind]!(catalog);
    const save = await savingPage(root, id);
    const { notice } = await save(translated);
    expect(notice).toContain("translations.unreadable");
    // The save has put a real file in the place of the pipe or link; otherwise this read would
    // itself hang.
    expect(await readFile(catalog, "utf8")).toContain('"de"');

    // Made while all is still readable, so that the index has a sound project to list at the end.
    await createProject(root, "Other", blank);
    await rm(file);
    await put[kind]!(file);
    await expect(readProjectText(root, id)).rejects.toThrow(`"${file}" is no file`);
    await expect(duplicateProject(root, id, "Copy")).rejects.toThrow(`"${file}" is no file`);
    // Without the document nobody can tell which pictures it names, so pruning has to reject
    // rather than take them for unused.
    await expect(pruneProjectImages(root, id, ["a.png"], [])).rejects.toThrow("is no file");
    await rm(path.join(root, "projects.json"));
    // With the index gone, it is worked out again from the folders. `toMatchObject` also compares
    // an array's length, so this shows that the unreadable project is left out and doesn't stop
    // the others.
    expect(await readProjectIndexFile(root)).toMatchObject({ projects: [{ name: "Other" }] });
  });
});
