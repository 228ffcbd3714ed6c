/*
 * Saves projects into real folders and reads the files back, to show what a save stores and what
 * it leaves alone when it fails. The label of the first row marks which save a document comes
 * from. Other programs are played by changing the index, the folders or the document directly
 * between saves, or during one. Harder failures are real as well: a child process is killed while
 * it saves, and mounts or permissions make the disk refuse.
 */
import { spawn } from "node:child_process";
import { readdirSync, writeFileSync } from "node:fs";
import { chmod, readdir, readFile, rename, rm, writeFile } from "node:fs/promises";
import path from "node:path";
import { createInterface } from "node:readline";
import { setImmediate } from "node:timers/promises";
import { beforeEach, describe, expect, test } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { canMount, isRoot, mount, mountSmallDisk } from "#test/mount.ts";
import { savingPage } from "#test/savingPage.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import {
  projectDataPath,
  projectDirectory,
  projectIndexPath,
  translationCatalogPath,
} from "./dataFolder.ts";
import { readDocument } from "./documentFile.ts";
import { readProjectText } from "./projectDocument.ts";
import { readIndex, updateIndex } from "./projectIndexFile.ts";
import { isProjectGone } from "./projectPresence.ts";
import { createProject } from "./projects.ts";
import { saveProject } from "./saveProject.ts";

let root: string;
beforeEach(async () => {
  root = await temporaryFolder();
});

const textOf = (document: ProjectData): string => DocumentEncoder.projectJson(document);
/**
 * A document whose only row carries the label, which the tests read back as `rows[0].label`.
 */
const labelled = (label: string): string => textOf(makeDocument([makeRow({ label })]));

test("a save stores the very text, in the order asked, and stamps the project", async () => {
  const { id, modifiedAt } = await createProject(root, "App", labelled("first"));
  // The extra key at the front and the line break at the end show that the text is stored as
  // given, not decoded and encoded anew.
  const last = `${labelled("third").replace("{", '{"zz":1, ')}\n`;
  // The second save starts without waiting for the first, yet its text has to be the one that
  // stays.
  await Promise.all([saveProject(root, id, labelled("second")), saveProject(root, id, last)]);
  expect(await readFile(projectDataPath(root, id), "utf8")).toBe(last);
  expect((await readIndex(root)).projects[0]?.modifiedAt).toBeGreaterThan(modifiedAt);
});

test("a save creates no index", async () => {
  const { id } = await createProject(root, "App", labelled("first"));
  await rm(projectIndexPath(root));
  await saveProject(root, id, labelled("second"));
  // Only the folder of the projects is left in the root: the save succeeds without the index and
  // doesn't write a new one.
  expect(await readdir(root)).toEqual(["projects"]);
});

describe("a project that another program takes away is neither saved nor brought back", () => {
  // The first two ways change only the index and leave the folder in place. The last two change
  // only the folder and leave the entry in the index. Either is enough for the project to count as
  // gone.
  const takeAway: Readonly<Record<string, (id: string) => Promise<void>>> = {
    "deleted on another computer": (id) =>
      updateIndex(root, (index) => ProjectIndex.markingDeleted(index, id)),
    "listed no more": (id) =>
      updateIndex(root, (index) => ({
        ...index,
        projects: index.projects.filter((project) => project.id !== id),
      })),
    "deleted with its folder": (id) => rm(projectDirectory(root, id), { recursive: true }),
    "with a renamed folder": (id) => {
      const folder = projectDirectory(root, id);
      return rename(folder, `${folder} (old)`);
    },
  };

  test.each(Object.keys(takeAway))("%s", async (way) => {
    const { id } = await createProject(root, "App", labelled("first"));
    await createProject(root, "Other", labelled("other"));
    await takeAway[way]!(id);
    // The full listing is taken after the project was taken away, so the comparison at the end
    // would show any folder or file that the refused save made.
    const before = await readdir(root, { recursive: true });
    const refusal = "Another program deleted, moved or renamed this project.";
    await expect(saveProject(root, id, labelled("second"))).rejects.toThrow(refusal);
    expect(await isProjectGone(root, id)).toBe(true);
    expect(await readdir(root, { recursive: true })).toEqual(before);
  });
});

test("a save fails when the drive with the projects is gone, and makes no folder there", async () => {
  const { id } = await createProject(root, "App", labelled("first"));
  // The folder of all projects goes while the index stays. That is told apart from the loss of a
  // single project and gets its own message.
  await rename(path.join(root, "projects"), path.join(root, "elsewhere"));
  await expect(saveProject(root, id, labelled("second"))).rejects.toThrow(
    `The folder of the projects is gone: ${root}`,
  );
  expect(await readdir(root)).toEqual(["elsewhere", "projects.json"]);
});

test("what another program wrote into the document meanwhile is kept beside it", async () => {
  const { id } = await createProject(root, "App", labelled("first"));
  await readProjectText(root, id);
  const file = projectDataPath(root, id);
  // The same text written anew, as sync clients do.
  const text = await readFile(file, "utf8");
  await rm(file);
  // The file is a new one with the same content. The save answers without a notice, so what counts
  // is the text, not the file's identity or time.
  await writeFile(file, text);
  expect(await saveProject(root, id, labelled("second"))).toEqual({});
  const theirs = labelled("theirs");
  await writeFile(file, theirs);
  const { notice = "" } = await saveProject(root, id, labelled("third"));
  // Takes the name of the kept file out of the notice. Without a notice the match is null and the
  // test fails here.
  const [, aside] = /kept in the project's folder as “(project\.other version .*\.json)”/.exec(
    notice,
  )!;
  expect(await readFile(path.join(projectDirectory(root, id), aside!), "utf8")).toBe(theirs);
  expect((await readDocument(file)).rows[0]?.label).toBe("third");
  // The third save made the document its own again, so the fourth finds nothing foreign and sets
  // nothing aside.
  expect(await saveProject(root, id, labelled("fourth"))).toEqual({});
});

test("what another program writes into the document during a save is kept, too", async () => {
  const { id } = await createProject(root, "App", labelled("first"));
  await readProjectText(root, id);
  const folder = projectDirectory(root, id);
  // A save first writes a hidden file of this name and then renames it over the document, so its
  // presence means that the save is under way and the document not yet replaced.
  const isWritten = () => readdirSync(folder).some((name) => name.startsWith(".project.json."));
  // So long that it takes a while to write.
  const save = saveProject(root, id, labelled("s".repeat(20_000_000)));
  // Each round gives the event loop a turn. Without that the save, which runs in this same
  // process, would never get on.
  while (!isWritten()) await setImmediate();
  const theirs = labelled("theirs");
  // Written synchronously, so no callback of the save can run between the sight of the hidden file
  // and this change.
  writeFileSync(projectDataPath(root, id), theirs);
  const { notice } = await save;
  const [aside] = (await readdir(folder)).filter((name) => name.includes("other version"));
  expect(notice).toContain(aside);
  expect(await readFile(path.join(folder, aside!), "utf8")).toBe(theirs);
  expect((await readDocument(projectDataPath(root, id))).rows[0]?.label).toHaveLength(20_000_000);
});

test.each([
  ["{", /JSON/],
  ["{}", "Refusing to save a project without rows"],
  ["[]", "Refusing to save a project without rows"],
  ['{"r":[{}]}', /ScreenshotRow/],
])("the text %s is refused and touches no file", async (projectJson, message) => {
  // No project "ID" exists, yet the errors are about the text: it is checked before the project is
  // looked for. "{}" and "[]" parse but have no rows, while the last text has a row that can't be
  // decoded.
  await expect(saveProject(root, "ID", projectJson)).rejects.toThrow(message);
  expect(await readdir(root)).toEqual([]);
});

test("killed in the middle of saves, every project opens with a whole, late document", async () => {
  // Created one after the other, so the index lists A before B, as the check after each kill
  // expects.
  const ids = [
    (await createProject(root, "A", labelled("0"))).id,
    (await createProject(root, "B", labelled("0"))).id,
  ];
  const script = path.resolve("test/fixtures/saveUntilKilled.ts");
  let saves = 0;
  // Each round adds at least its own number of ended saves, and 3 + 38 + 71 + 90 = 202, which
  // satisfies the 200 asked for at the end.
  for (const killAfter of [3, 38, 71, 90]) {
    // The child is a separate process, so that SIGKILL stops it at once, with no chance to finish
    // or tidy up. It prints a number for each save that has ended.
    const writer = spawn(process.execPath, ["--import", "tsx", script, root, ...ids]);
    let ended = 0;
    let endedAt = 0;
    for await (const line of createInterface({ input: writer.stdout })) {
      // The time since the previous line, thus the length of one save. With lines at 1000 and 1040
      // ms it is 40, `endedAt` moves on to 1040, and the kill comes within the next 40 ms.
      const lasted = performance.now() - endedAt;
      ended = Number(line);
      endedAt += lasted;
      // The kill comes at any moment of the save after this one.
      if (ended === killAfter) setTimeout(() => writer.kill("SIGKILL"), Math.random() * lasted);
    }
    saves += ended;
    for (const id of ids) {
      const document = await readDocument(projectDataPath(root, id));
      // The document may be newer than the last line read, since a further save can have replaced
      // it before the kill, but it may never be older.
      expect(Number(document.rows[0]?.label)).toBeGreaterThanOrEqual(ended);
      const catalog = await readFile(translationCatalogPath(root, id), "utf8");
      // A translator finds the words of the last save that ended, or newer ones.
      const file = TranslationCatalog.decode(catalog)!;
      const translated = Number(TranslationCatalog.translation(file, "title", "de"));
      expect(translated).toBeGreaterThanOrEqual(ended);
    }
    expect((await readIndex(root)).projects.map((project) => project.name)).toEqual(["A", "B"]);
  }
  expect(saves).toBeGreaterThanOrEqual(200);
}, 180_000);

describe("a disk that refuses", () => {
  const old = labelled("old");
  // Half a million characters are more than the small disk holds, so saving this there fails while
  // the hidden file is being written.
  const edited = textOf(
    makeDocument([makeRow({ label: "n".repeat(500_000) })], makeLocaleState(["en", "de"])),
  );

  const title = makeShape({ id: "title", type: "text", text: "Hello" });
  // The German text goes into the document and also into the translation file, so a save of it has
  // two files to replace.
  const german = (text: string): ProjectData =>
    makeDocument(
      [makeRow({ shapes: [title] })],
      makeLocaleState(["en", "de"], { de: { title: { text } } }),
    );

  /** The save fails with the sentence, and leaves the old document and no half-written file. */
  async function expectRefusal(folder: string, id: string, sentence: string): Promise<void> {
    await expect(saveProject(folder, id, edited)).rejects.toThrow(sentence);
    expect(await readFile(projectDataPath(folder, id), "utf8")).toBe(old);
    expect(await hiddenFiles(folder, id)).toEqual([]);
  }

  // The files that a save writes before renaming them start with a dot, so any that are left over
  // show up here.
  async function hiddenFiles(folder: string, id: string): Promise<string[]> {
    return (await readdir(projectDirectory(folder, id))).filter((name) => name.startsWith("."));
  }

  test("being full", async ({ skip }) => {
    skip(!canMount, "a small disk can't be mounted here");
    const disk = path.join(root, "disk");
    await mountSmallDisk(disk, 256);
    const { id } = await createProject(disk, "App", old);
    // `createProject` stamps the document with the project's name. Only a save puts the exact text
    // of `old` there, which the comparison after the refusal needs.
    await saveProject(disk, id, old);
    await expectRefusal(disk, id, "ENOSPC: no space left on device, write");
  });

  test("holding the document locked", async ({ skip }) => {
    skip(!canMount, "a file can't be held as a lock does here");
    const { id } = await createProject(root, "App", old);
    await saveProject(root, id, old);
    const file = projectDataPath(root, id);
    // A file mounted onto itself can still be read, but Linux refuses to rename another over it.
    // So the new text gets written and only the last step fails.
    await mount("--bind", file, file);
    await expect(saveProject(root, id, labelled("new"))).rejects.toThrow(
      "EBUSY: resource busy or locked, rename",
    );
    expect(await readFile(file, "utf8")).toBe(old);
    expect(await hiddenFiles(root, id)).toEqual([]);
  });

  test("holding the translations locked, while the document can be written", async ({ skip }) => {
    skip(!canMount, "a file can't be held as a lock does here");
    const { id } = await createProject(root, "App", old);
    const save = await savingPage(root, id);
    await save(german("Hallo"));
    const file = translationCatalogPath(root, id);
    const catalog = await readFile(file, "utf8");
    await mount("--bind", file, file);
    const edit = german("Tag");
    await expect(save(edit)).rejects.toThrow("EBUSY: resource busy or locked, rename");
    expect(await readFile(file, "utf8")).toBe(catalog);
    // The document is replaced before the translations. When the second step fails, the save
    // rejects, yet the new document is already stored beside the old translation file.
    expect(await readFile(projectDataPath(root, id), "utf8")).toBe(textOf(edit));
    expect(await hiddenFiles(root, id)).toEqual([]);
  });

  test("letting nobody write", async ({ skip }) => {
    skip(process.platform === "win32", "a folder can't be write-protected here");
    skip(isRoot && !canMount, "nothing keeps root from writing here");
    const { id } = await createProject(root, "App", old);
    await saveProject(root, id, old);
    const folder = projectDirectory(root, id);
    // Permission bits don't stop root, so for root the folder is mounted read-only instead, which
    // gives another error code.
    if (isRoot) {
      await mount("--bind", "-o", "ro", folder, folder);
      await expectRefusal(root, id, "EROFS: read-only file system, open");
      return;
    }
    await chmod(folder, 0o555);
    try {
      await expectRefusal(root, id, "EACCES: permission denied, open");
    } finally {
      // Restored even when the check fails, because files in a folder without write permission
      // can't be deleted when it is cleared away.
      await chmod(folder, 0o755);
    }
  });
});
