/*
 * Runs the project operations of the library against real files and checks what they leave behind:
 * the entries of the index, and the folders and documents on disk. Many tests first damage, move
 * or remove files directly, as another program would, then call an operation and look at what it
 * restores or refuses. The tests share `root`, which gets a new path before each of them, so no
 * projects carry over. Reading is not neutral here: `readIndex` finds unlisted projects and
 * rebuilds a damaged index, so tests of the stored bytes read the file itself.
 */
import { writeFileSync } from "node:fs";
import { chmod, mkdir, readdir, readFile, rename, rm, stat, writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, describe, expect, test, vi } from "vitest";
import { makeDocument, makeRow, makeShape } from "#test/documents.ts";
import { isWine } from "#test/isWine.ts";
import { linkFolder } from "#test/linkFolder.ts";
import { canMount, mountSmallDisk } from "#test/mount.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { Project } from "#domain/project/Project.ts";
import { CatalogMemory } from "#domain/localization/translations/CatalogMemory.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import { readJson } from "../files/readJson.ts";
import {
  projectDataPath,
  projectDirectory,
  projectIndexPath,
  projectResourcesDirectory,
  translationMemoryPath,
} from "./dataFolder.ts";
import { readDocument } from "./documentFile.ts";
import { readIndex, readProjectIndexFile, updateIndex } from "./projectIndexFile.ts";
import {
  addProject,
  createProject,
  deleteProject,
  duplicateProject,
  keepProject,
  renameProject,
  setProjectStarred,
  setStoreLink,
} from "./projects.ts";
import { listProjectResources, writeProjectResource } from "./resources.ts";
import { writeMemory } from "./translations/memoryFile.ts";

/**
 * Well-formed, but no test creates a project with it, so it reaches the lookup and fails there.
 */
const ORPHAN = "00000000-0000-4000-8000-000000000000";
const blank = DocumentEncoder.projectJson(makeDocument([makeRow({ shapes: [makeShape()] })]));

let root: string;
beforeEach(async () => {
  // Two levels below the temporary folder, so the first write has to make the missing folders too.
  root = path.join(await temporaryFolder(), "new/data");
});

/**
 * Leaves out deleted projects and keeps the order of the index. On a damaged index this very read
 * starts the rebuild, and fails if that fails.
 */
const names = async (): Promise<string[]> =>
  ProjectIndex.visibleProjects(await readIndex(root)).map((project) => project.name);

/**
 * The bytes as stored: it repairs nothing, and fails with ENOENT where there is no index.
 */
const indexText = (): Promise<string> => readFile(projectIndexPath(root), "utf8");

test("projects created at once get names of their own", async () => {
  // None waits for the one before, so each name must be chosen inside the serial index update.
  // Chosen earlier, both blanks would become "Project" and both others "App".
  await Promise.all(["", "  ", "App", "App"].map((name) => createProject(root, name, blank)));
  expect(await names()).toEqual(["Project", "Project 2", "App", "App 2"]);
  const [project] = (await readIndex(root)).projects;
  const document = await readDocument(projectDataPath(root, project!.id));
  expect(document.name).toBe("Project");
  // Precision 0 accepts a difference below 0.5, so the two times need not agree in their
  // fractions.
  expect(document.modifiedAt).toBeCloseTo(project!.modifiedAt, 0);
});

test("a creation that fails leaves nothing behind", async () => {
  await expect(createProject(root, "A", '{"r":1}')).rejects.toThrow(
    "ProjectData.r: expected array",
  );
  // Fails later than the case above: the project's folder is already partly filled when the error
  // comes, so there is something to clear away.
  const failing = addProject(
    root,
    () => "A",
    async (entry) => {
      await mkdir(projectResourcesDirectory(root, entry.id), { recursive: true });
      throw new Error("No space");
    },
  );
  await expect(failing).rejects.toThrow("No space");
  expect(await readdir(path.join(root, "projects"))).toEqual([]);
  expect((await readIndex(root)).projects).toEqual([]);
});

// The first text isn't JSON; the second parses, but its `projects` is no list. Both take the same
// path: four waits of 50 ms, in case a write is under way, then the rebuild on the fifth failure.
test.each(["{", '{"projects":3}'])(
  "the damaged index %s is kept aside and built anew from the projects' folders",
  async (damaged) => {
    vi.spyOn(console, "warn").mockImplementation(() => undefined);
    const { id } = await createProject(root, "A", blank);
    await writeFile(projectIndexPath(root), damaged);
    // Sets off the rebuild: A must be found in its folder before B is added, or the new index
    // would hold B alone.
    await createProject(root, "B", blank);
    expect((await readIndex(root)).projects).toMatchObject([{ id, name: "A" }, { name: "B" }]);
    const [aside] = (await readdir(root)).filter((name) => name.startsWith("projects.damaged "));
    expect(await readFile(path.join(root, aside!), "utf8")).toBe(damaged);
  },
);

test("a missing index is built anew from the projects' folders, before anything is added", async () => {
  const { id } = await createProject(root, "A", blank);
  const gone = await createProject(root, "B", blank);
  // Takes B's folder away as well. With the index gone its tombstone is lost too, so only the
  // missing folder keeps B from coming back.
  await deleteProject(root, gone.id);
  await rm(projectIndexPath(root));
  await createProject(root, "C", blank);
  expect((await readIndex(root)).projects).toMatchObject([{ id, name: "A" }, { name: "C" }]);
});

test("what iCloud has taken off this computer is no empty library", async () => {
  await createProject(root, "A", blank);
  const gone = await createProject(root, "B", blank);
  // Imitates the placeholder that iCloud leaves: "project.json" becomes ".project.json.icloud" in
  // the same folder.
  const evict = (file: string): Promise<void> =>
    rename(file, path.join(path.dirname(file), `.${path.basename(file)}.icloud`));
  const document = projectDataPath(root, gone.id);
  await evict(document);
  await rm(projectIndexPath(root));
  const listed = async (): Promise<string[]> => {
    const index = ProjectIndex.fromFile(await readProjectIndexFile(root));
    return index.projects.map(({ name }) => name).toSorted();
  };
  // B's document is there but can't be read, so its folder's name, the id, stands in for its name.
  // Both sides are sorted because a random id may come before or after "A".
  expect(await listed()).toEqual(["A", gone.id].toSorted());
  await setProjectStarred(root, gone.id, true);
  await rename(path.join(path.dirname(document), ".project.json.icloud"), document);
  // A name equal to the id marks an entry as unread, so the document is tried again. The entry is
  // updated, not replaced, which is why the star set meanwhile survives.
  expect(await listed()).toEqual(["A", "B"]);
  expect(ProjectIndex.liveProject(await readIndex(root), gone.id)?.isStarred).toBe(true);

  await evict(projectIndexPath(root));
  // An index in the cloud is intact, so it is neither retried nor rebuilt: a new one beside it
  // would compete with it when it returns.
  const refusal = 'projects.json" is in iCloud and not on this computer';
  await expect(readProjectIndexFile(root)).rejects.toThrow(refusal);
  await expect(createProject(root, "C", blank)).rejects.toThrow(refusal);
  expect(await readdir(root)).toEqual([".projects.json.icloud", "projects"]);
  expect(await readdir(path.join(root, "projects"))).toHaveLength(2);
});

test("a damaged entry costs its own project no more than its star, and the others nothing", async () => {
  const { id } = await createProject(root, "A", blank);
  const other = await createProject(root, "B", blank);
  const gone = await createProject(root, "C", blank);
  await setProjectStarred(root, other.id, true);
  await deleteProject(root, gone.id);
  const damaged = (await indexText()).replace('"name":"A"', '"name":null');
  await writeFile(projectIndexPath(root), damaged);
  const stored = await readProjectIndexFile(root);
  // A comes last because its damaged entry doesn't count as listed: it is found by its folder and
  // added at the end. C stays deleted.
  expect(ProjectIndex.visibleProjects(ProjectIndex.fromFile(stored))).toMatchObject([
    { id: other.id, name: "B", isStarred: true },
    { id, name: "A", isStarred: false },
  ]);
  // The damaged entry stays in the file, so each read looks for unlisted projects again. With A
  // listed by now nothing is added, and the index isn't written.
  expect(await readProjectIndexFile(root)).toEqual(stored);
  expect(await indexText()).toContain('"name":null');
});

test("on a full disk a damaged index doesn't pass for an empty library", async ({ skip }) => {
  skip(!canMount, "a small disk can't be mounted here");
  vi.spyOn(console, "warn").mockImplementation(() => undefined);
  await mountSmallDisk(root, 256);
  await createProject(root, "A", blank);
  await writeFile(projectIndexPath(root), "{");
  const filler = path.join(root, "filler");
  // Only the full disk matters, so the error of the write that fills it is dropped.
  await writeFile(filler, Buffer.alloc(300_000)).catch(() => undefined);
  // The rebuild needs room for the copy kept aside and for the new index. It fails before the
  // damaged file is replaced, so the next read can try again once there is space.
  await expect(names()).rejects.toThrow("ENOSPC");
  await rm(filler);
  expect(await names()).toEqual(["A"]);
});

test("a library on a drive that is gone is no empty one", async ({ skip }) => {
  skip(isWine, "folders can't be linked");
  const drive = await temporaryFolder();
  const linked = path.join(await temporaryFolder(), "data");
  await linkFolder(drive, linked);
  expect(await readIndex(linked)).toEqual(ProjectIndex.empty());
  // The link itself remains and can still be read, but leads nowhere. That tells a missing drive
  // from a library that has no index yet.
  await rm(drive, { recursive: true });
  const refusal = `The folder of the projects is gone: ${linked}`;
  await expect(readIndex(linked)).rejects.toThrow(refusal);
  await expect(createProject(linked, "A", blank)).rejects.toThrow(refusal);
});

describe("a duplicate", () => {
  test("takes the whole folder, with the ids inside the document", async () => {
    const source = await createProject(root, "Onboarding", blank);
    await writeFile(path.join(projectResourcesDirectory(root, source.id), "a.png"), "a");
    await writeFile(path.join(projectDirectory(root, source.id), "notes.txt"), "n");
    const copy = await duplicateProject(root, source.id, "");
    await duplicateProject(root, source.id, " ");
    expect(await names()).toEqual(["Onboarding", "Onboarding copy", "Onboarding copy 2"]);
    const folder = projectDirectory(root, copy.id);
    expect(await readdir(folder)).toEqual(["notes.txt", "project.json", "resources"]);
    expect(await readdir(path.join(folder, "resources"))).toEqual(["a.png"]);
    const [old, copied] = await Promise.all(
      [source, copy].map(({ id }) => readJson(projectDataPath(root, id))),
    );
    // Apart from `n` and `m` the documents must be equal, so ids inside are not made anew.
    expect(copied).toEqual({ ...(old as object), n: "Onboarding copy", m: expect.any(Number) });
  });

  test("shares no file with a project whose folder lies elsewhere", async ({ skip }) => {
    skip(isWine, "folders can't be linked");
    const source = await createProject(root, "Linked", blank);
    const folder = projectDirectory(root, source.id);
    await rename(folder, path.join(root, "elsewhere"));
    await linkFolder(path.join(root, "elsewhere"), folder);
    const copy = await duplicateProject(root, source.id, "Copy");
    // Were the copy a link to the same folder, deleting it could take the source's document along.
    await deleteProject(root, copy.id);
    expect((await readDocument(projectDataPath(root, source.id))).name).toBe("Linked");
  });

  test("of a folder that is write-protected and lacks a listed file can be written to", async ({
    skip,
  }) => {
    skip(isWine, "folders can't be linked");
    const source = await createProject(root, "Protected", blank);
    const resources = projectResourcesDirectory(root, source.id);
    // Stands for a file that goes between the listing and its copy.
    await linkFolder(path.join(root, "nowhere"), path.join(resources, "gone.png"));
    await chmod(resources, 0o555);
    const copy = await duplicateProject(root, source.id, "Copy");
    const copied = projectResourcesDirectory(root, copy.id);
    expect(await readdir(copied)).toEqual([]);
    // 0o200 is the owner's write bit. The source folder has 0o555, so a mode copied along with it
    // would leave the duplicate closed to new pictures.
    expect((await stat(copied)).mode & 0o200).toBe(0o200);
    await chmod(resources, 0o755);
  });

  test("of a picture that iCloud has taken off this computer is refused", async () => {
    const source = await createProject(root, "A", blank);
    const resources = projectResourcesDirectory(root, source.id);
    await writeFile(path.join(resources, ".a.png.icloud"), "");
    // Copying just what is here would give a duplicate that silently lacks the picture.
    await expect(duplicateProject(root, source.id, "")).rejects.toThrow('a.png" is in iCloud');
    expect(await names()).toEqual(["A"]);
  });

  test("of a project that isn't there is refused", async () => {
    await expect(duplicateProject(root, ORPHAN, "A")).rejects.toThrow("No such project");
  });
});

test("what still lies in the folder of a project that was deleted elsewhere is kept with the work", async () => {
  const { id } = await createProject(root, "App", blank);
  await writeFile(path.join(projectResourcesDirectory(root, id), "a.png"), "a");
  // Changes the index alone, so the folder and "a.png" stay, as when the deletion came from
  // elsewhere.
  await updateIndex(root, (index) => ProjectIndex.markingDeleted(index, id));
  const work = DocumentEncoder.projectJson(makeDocument([makeRow({ label: "On screen" })]));
  const kept = await keepProject(root, id, "App", work, ["Inter.ttf", "Inter 2.ttf"]);
  expect(kept).toMatchObject({ name: "App" });
  // Written in the opposite order to the names given to `keepProject`, yet listed below in the
  // order of those names.
  for (const font of ["Inter 2.ttf", "Inter.ttf"]) {
    await writeProjectResource(root, kept.id, font, Buffer.from(font));
  }
  const resources = ["a.png", "Inter.ttf", "Inter 2.ttf"];
  expect(await listProjectResources(root, kept.id)).toEqual(resources);
  const document = await readDocument(projectDataPath(root, kept.id));
  expect(document.rows).toMatchObject([{ label: "On screen" }]);
});

test("renaming keeps names apart, and does nothing for blanks", async () => {
  const { id } = await createProject(root, "A", blank);
  await createProject(root, "B", blank);
  // A blank and the project's own name change nothing, "B" is taken and becomes "B 2", and "B 2"
  // is then its own name, so it must not become "B 3".
  for (const name of [" ", "A", "B", "B 2"]) await renameProject(root, id, name);
  expect(await names()).toEqual(["B 2", "B"]);
});

test("a star changes the project's time, a store link doesn't", async () => {
  const { id, modifiedAt } = await createProject(root, "A", blank);
  await setStoreLink(root, id, "googlePlayPackageName", "app.a");
  await setStoreLink(root, id, "ascAppId", "123");
  await setStoreLink(root, id, "googlePlayPackageName", null);
  // It has no star yet, so this changes nothing and must leave the time alone.
  await setProjectStarred(root, id, false);
  expect((await readIndex(root)).projects[0]).toEqual({
    id,
    name: "A",
    modifiedAt,
    isDeleted: false,
    ascAppId: "123",
    isStarred: false,
  });
  // Lets the clock move on, since the comparison below is strict.
  await new Promise((resolve) => setTimeout(resolve, 2));
  await setProjectStarred(root, id, true);
  expect((await readIndex(root)).projects[0]?.modifiedAt).toBeGreaterThan(modifiedAt);
});

test("a deleted project leaves a tombstone, and its files go", async () => {
  const { id } = await createProject(root, "A", blank);
  await writeMemory(root, id, CatalogMemory.NONE);
  await deleteProject(root, id);
  expect(await readdir(path.dirname(translationMemoryPath(root, id)))).toEqual([]);
  const [tombstone] = (await readIndex(root)).projects;
  expect(tombstone).toMatchObject({ id, isDeleted: true, deletedAt: tombstone?.modifiedAt });
  expect(await readdir(path.join(root, "projects"))).toEqual([]);
});

test("a project that a sync client brings during an edit of the index stays", async () => {
  await createProject(root, "Mine", blank);
  const brought = ProjectIndex.adding(await readIndex(root), Project.make("Brought"));
  let isBrought = false;
  await updateIndex(root, (index) => {
    // Replaces the file between the read and the write of this update. It must be synchronous, as
    // `edit` is, and happen only once: the update runs `edit` again on the replaced index, so an
    // edit has to bear being repeated.
    if (!isBrought) writeFileSync(projectIndexPath(root), ProjectIndex.json(brought));
    isBrought = true;
    return ProjectIndex.adding(index, Project.make("New"));
  });
  expect(await names()).toEqual(["Mine", "Brought", "New"]);
});

test("an edit of an unknown project writes nothing", async () => {
  await createProject(root, "A", blank);
  await rm(projectIndexPath(root));
  // The edit returns the very index it was given, so nothing is stored, not even A, which was
  // found by its folder on the way.
  await renameProject(root, ORPHAN, "B");
  await expect(indexText()).rejects.toThrow("ENOENT");
});
