/** The folder of the projects while other programs work in it: sync clients, archives, colleagues. */
import { execFileSync } from "node:child_process";
import {
  copyFile,
  mkdir,
  mkdtemp,
  readdir,
  readFile,
  rename,
  rm,
  writeFile,
} from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import type { Page } from "playwright";
import { afterEach, beforeEach, expect, test } from "vitest";
import { openPromise } from "yauzl";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { createProject } from "#host/library/projects.ts";
import { makeDocument, makeRow, makeShape } from "../documents.ts";
import { isWine } from "../isWine.ts";
import { linkFolder } from "../linkFolder.ts";
import { dropFile, writeCapture } from "./captures.ts";
import { type RunningApplication, startApplication } from "./startApplication.ts";

const FONTS = path.resolve(import.meta.dirname, "../../resources/templates/shared/fonts");

const BLANK = DocumentEncoder.projectJson(makeDocument([makeRow()]));

let application: RunningApplication;
/**
 * Holds all that a test makes, the user folder included, so removing it clears everything.
 */
let elsewhere: string;
let userFolder: string;
/**
 * Only a path at first: the folder appears with the first project, made by a test or by the
 * application.
 */
let projects: string;

beforeEach(async () => {
  elsewhere = await mkdtemp(path.join(tmpdir(), "zentarro-elsewhere-"));
  userFolder = path.join(elsewhere, "user");
  projects = path.join(userFolder, "data", "projects");
});
afterEach(async () => {
  await application.dispose();
  // The application has to end first, as it works in this folder. The retries are for files that
  // stay locked for a moment after that, as on Windows.
  await rm(elsewhere, { recursive: true, maxRetries: 10 });
});

/** The host's folders are listed as those of OneDrive, and its clock is an hour ahead: no file is new. */
const IN_ONE_DRIVE = `
  import { listAsOneDrive } from ${JSON.stringify(new URL("../listAsOneDrive.ts", import.meta.url))};
  listAsOneDrive();
  const { now } = Date;
  Date.now = () => now() + 3_600_000;
`;

async function start(): Promise<Page> {
  // Escaping leaves no space or line break at which NODE_OPTIONS would split the module. A module
  // from a data URL can import by absolute URL but not by relative path, and tsx comes first
  // because what it imports is TypeScript.
  const preload = `data:text/javascript,${encodeURIComponent(IN_ONE_DRIVE)}`;
  const environment = { NODE_OPTIONS: `--import=tsx --import=${preload}` };
  application = await startApplication({ userFolder, environment });
  return application.page;
}

/** The folder of the only project. */
async function projectFolder(): Promise<string> {
  // Right only while there is a single project: it takes the first entry, whichever that is.
  // Without any entry `path.join` throws.
  return path.join(projects, (await readdir(projects))[0]!);
}

/** What its pictures and fonts hold, by their names. */
async function resources(): Promise<Readonly<Record<string, Buffer>>> {
  const folder = path.join(await projectFolder(), "resources");
  // Hidden ones are still being written.
  const names = (await readdir(folder)).filter((name) => !name.startsWith("."));
  const files = names.map(async (name) => [name, await readFile(path.join(folder, name))] as const);
  return Object.fromEntries(await Promise.all(files));
}

async function createWithCapture(page: Page): Promise<void> {
  await page.getByRole("button", { name: "New Project" }).first().click();
  await page.getByRole("textbox", { name: "Project name" }).fill("Trips");
  await page.getByRole("button", { name: /^Blank/ }).click();
  await page.getByRole("button", { name: /^Create/ }).click();
  // The second canvas of the row, where `showsCapture` looks for the picture later.
  const screenshot = page.locator("[data-row-id]").first().locator("canvas").nth(1);
  await dropFile(page, await writeCapture(page, elsewhere), screenshot);
  const savedText = async () => readFile(path.join(await projectFolder(), "project.json"), "utf8");
  // The application names the file itself, so the name is learned from the folder first and then
  // looked for in the saved document. Returning earlier could leave a test with a picture that no
  // document on disk mentions yet.
  await expect.poll(async () => Object.keys(await resources())).toHaveLength(1);
  await expect.poll(savedText).toContain(Object.keys(await resources())[0]);
}

/** Waits for its red on the second phone, beside the text that may stand there. */
async function showsCapture(page: Page): Promise<void> {
  const screenshot = page.locator("[data-row-id]").first().locator("canvas").nth(1);
  const colour = () =>
    screenshot.evaluate((canvas: HTMLCanvasElement) => {
      const { width, height } = canvas.getBoundingClientRect();
      const context = new OffscreenCanvas(1, 1).getContext("2d")!;
      // Shifts the canvas so that the point at half its width and a quarter of its height falls on
      // the only pixel of the context. With 300 by 600 CSS pixels at a ratio of 2, the shift is
      // 300 both ways, on a canvas of 600 by 1200.
      context.drawImage(canvas, (-width / 2) * devicePixelRatio, (-height / 4) * devicePixelRatio);
      return [...context.getImageData(0, 0, 1, 1).data];
    });
  await expect.poll(colour).toEqual([255, 0, 0, 255]);
}

/** The archive that the user asks for. */
async function backUp(page: Page): Promise<string> {
  // The path is absolute and lies outside the user folder, so a test can see whether an archive
  // was left. Nothing here waits for the backup to end: callers wait for the message they expect,
  // of success or of failure.
  const archive = path.join(elsewhere, "backup.zip");
  await page.keyboard.press("Control+,");
  await page.getByRole("button", { name: "Create Backup…" }).click();
  await page.getByRole("textbox", { name: "Name" }).fill(archive);
  await page.getByRole("button", { name: "Save" }).click();
  return archive;
}

/**
 * An edit makes the application save, and callers use it to have a change in the folder noticed.
 */
async function insertText(page: Page): Promise<void> {
  await page.locator("[data-row-id]").first().getByRole("heading").click();
  await page.getByRole("button", { name: "Insert" }).click();
  await page.getByRole("menuitem", { name: "Text" }).click();
}

// Unlike `test.each`, `test.for` also hands over the test's context, from which `skip` comes.
test.for(["deleted", "renamed"])(
  "a project that is %s elsewhere can be kept with its pictures and fonts",
  async (way, { skip }) => {
    skip(isWine, "no file can be dropped");
    const page = await start();
    await createWithCapture(page);
    const folder = await projectFolder();
    const [font] = (await readdir(FONTS)).filter((name) => name.endsWith(".ttf"));
    await page.getByRole("button", { name: "Projects" }).click();
    // Copied while the project is closed, so the application meets the font when it opens the
    // project again.
    await copyFile(path.join(FONTS, font!), path.join(folder, "resources", font!));
    await page.getByRole("button", { name: /^Trips/ }).click();
    await showsCapture(page);
    // Read while the folder still exists, as the measure for what the new project has to hold.
    const before = await resources();

    // Both ways leave the projects' folder empty: the renamed one moves out of it. So
    // `projectFolder` finds the new project afterwards.
    if (way === "deleted") await rm(folder, { recursive: true });
    else await rename(folder, path.join(elsewhere, "renamed"));
    await insertText(page);
    await page.keyboard.press("Enter");
    // Thirty characters at 100 milliseconds each take about three seconds, time enough for the
    // loss to be noticed during the typing. The question about it must not take the focus, or part
    // of the text would be missing below.
    await page.keyboard.type("A text that nothing interrupts", { delay: 100 });
    await page.getByRole("button", { name: "Keep as New Project" }).click();
    await page.getByRole("heading", { name: "Trips 2" }).waitFor();
    await showsCapture(page);
    expect(await projectFolder()).not.toBe(folder);
    const kept = await readFile(path.join(await projectFolder(), "project.json"), "utf8");
    expect(kept).toContain("A text that nothing interrupts");
    // Names and bytes both have to match, so the pictures and fonts can't come from the folder
    // that is gone.
    expect(await resources()).toEqual(before);
  },
);

test("links, pipes and reparse points in the projects' folder cost nobody anything", async ({
  skip,
}) => {
  skip(process.platform === "win32", "there are no pipes among files");
  const data = path.dirname(projects);
  const [linked, piped] = [
    await createProject(data, "Linked", BLANK),
    await createProject(data, "Piped", BLANK),
  ];
  const folder = path.join(projects, linked.id);
  const [album, keys] = [path.join(elsewhere, "album"), path.join(elsewhere, "keys")];
  await mkdir(keys);
  await writeFile(path.join(keys, "id_rsa"), "key");
  // A link to a folder that is no part of a project. The copy below must not take it along.
  await linkFolder(keys, path.join(folder, ".ssh"));
  await rename(path.join(folder, "resources"), album);
  // The project's own pictures lie behind a link too, and this one has to be followed.
  await linkFolder(album, path.join(folder, "resources"));
  // Sorted as text, with "10.png" before "2.png", to match the sorted listings below.
  const pictures = Array.from({ length: 32 }, (_, index) => `${index}.png`).toSorted();
  for (const picture of pictures) await writeFile(path.join(album, picture), picture);
  const pipe = path.join(projects, piped.id, "project.json");
  await rm(pipe);
  // Opening a pipe to read waits until somebody writes to it, and here nobody does. A host that
  // opened it like a file would hang instead of telling the user.
  execFileSync("mkfifo", [pipe]);

  const page = await start();
  await page.getByRole("button", { name: /^Piped/ }).click();
  await page.getByText(/^Couldn't open the project: .* is no file$/).waitFor();
  await page.getByRole("button", { name: "Projects" }).click();
  const card = page.getByRole("button", { name: /^Linked/ });
  await card.click();
  await page.locator("[data-row-id]").first().waitFor();
  await page.getByRole("button", { name: "Projects" }).click();
  // Opening and leaving the project must remove nothing from the folder behind the link.
  expect((await readdir(album)).toSorted()).toEqual(pictures);

  await card.click({ button: "right" });
  await page.getByRole("menuitem", { name: "Duplicate…" }).click();
  await page.getByRole("button", { name: "Duplicate" }).click();
  await page.getByRole("button", { name: /^Linked copy/ }).waitFor();
  const ids = [linked.id, piped.id];
  // The copy's id isn't known beforehand, so it is the one folder that neither project owns.
  const [copy] = (await readdir(projects)).filter((id) => !ids.includes(id));
  expect((await readdir(path.join(projects, copy!))).toSorted()).toEqual([
    "project.json",
    "resources",
  ]);
  // All 32 pictures have come through the link, while `.ssh` is missing from the listing above.
  expect((await readdir(path.join(projects, copy!, "resources"))).toSorted()).toEqual(pictures);

  const archive = await backUp(page);
  await page.getByText("Backup saved successfully.").waitFor();
  const entries = [];
  for await (const { fileName } of (await openPromise(archive)).eachEntry()) entries.push(fileName);
  expect(entries).toContain(`projects/${copy}/resources/31.png`);
});

test("a document that iCloud has taken off this computer is asked for, and in no backup missing", async () => {
  const { id } = await createProject(path.dirname(projects), "Trips", BLANK);
  const folder = path.join(projects, id);
  // iCloud leaves a hidden file of this form in place of one that it has taken off the computer.
  await rename(path.join(folder, "project.json"), path.join(folder, ".project.json.icloud"));
  // Without this list the host has only the folders to go by.
  await rm(path.join(projects, "..", "projects.json"));
  const page = await start();
  const reason = `"${path.join(folder, "project.json")}" is in iCloud and not on this computer`;
  // Its name is in the document.
  await page.getByRole("button", { name: id }).click();
  await page.getByText(`Couldn't open the project: ${reason}`).waitFor();
  await backUp(page);
  await page.getByText(`Backup failed: ${reason}`).waitFor();
  // A failed backup must leave no archive behind, not even a part of one.
  expect(await readdir(elsewhere)).toEqual(["user"]);
});

test("a version that a sync client brings while the user works keeps its capture", async () => {
  await createProject(path.dirname(projects), "Trips", BLANK);
  const page = await start();
  await page.getByRole("button", { name: /^Trips/ }).click();
  await page.locator("[data-row-id]").first().waitFor();
  const folder = await projectFolder();
  const shapes = [makeShape({ type: "image", imageFileName: "brought.png" })];
  // The picture arrives before the document that names it. Its content is no image, and it has to
  // be kept all the same.
  await writeFile(path.join(folder, "resources", "brought.png"), "capture");
  const brought = DocumentEncoder.projectJson(makeDocument([makeRow({ shapes })]));
  await writeFile(path.join(folder, "project.json"), brought);
  // Now the user's edit meets a document that has changed on disk since it was opened.
  await insertText(page);
  await page.getByText(/^Another program changed this project/).waitFor();
  // Leaving, opening and leaving again gives any clearing of unused pictures its chance before the
  // folder is read.
  await page.getByRole("button", { name: "Projects" }).click();
  await page.getByRole("button", { name: /^Trips/ }).click();
  await page.locator("[data-row-id]").first().waitFor();
  await page.getByRole("button", { name: "Projects" }).click();
  await page.getByRole("heading", { name: "Projects" }).waitFor();
  expect(Object.keys(await resources())).toEqual(["brought.png"]);
});
