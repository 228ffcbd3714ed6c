/** Photos are on the canvas long before they are on the disk. */
import { mkdtemp, readdir, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import type { Page } from "playwright";
import { expect, onTestFinished, test } from "vitest";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ImageResources } from "#domain/document/ImageResources.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { createProject } from "#host/library/projects.ts";
import { makeDocument, makeRow } from "../documents.ts";
import { dropFile, writePhoto } from "./captures.ts";
import { startApplication } from "./startApplication.ts";

/**
 * Node's --import option takes a URL, which also works for Windows paths with a drive letter.
 */
const SLOW_WRITES = new URL("slowWrites.js", import.meta.url).href;
const FULL_DISK = new URL("fullDisk.js", import.meta.url).href;
/** After these times, in milliseconds, the application is killed. More of them: `PHOTO_KILLS=40`. */
const KILLS = Array.from(
  { length: Number(process.env["PHOTO_KILLS"] ?? 3) },
  (_, index) => (index * 450) % 2000,
);

/**
 * One screenshot for each kill, so that every run drops its photo on one of its own.
 */
const ROW = makeRow({ templateWidth: 500, templateHeight: 500, templateCount: KILLS.length });

/**
 * Creates the project on the disk before any application runs. The functions it returns read the
 * files themselves, so they tell what is stored and not what the canvas shows, and they work after
 * a kill too.
 */
async function addProject() {
  const folder = await mkdtemp(path.join(tmpdir(), "zentarro-photos-"));
  onTestFinished(() => rm(folder, { recursive: true, force: true, maxRetries: 10 }));
  const text = DocumentEncoder.projectJson(makeDocument([ROW]));
  const { id } = await createProject(path.join(folder, "data"), "Trips", text);
  const project = path.join(folder, "data/projects", id);
  const saved = async () => {
    const document = await readFile(path.join(project, "project.json"), "utf8");
    return ProjectData.decode(JSON.parse(document));
  };
  /** The pictures that the saved document names, and those that it misses. */
  const pictures = async () => {
    const named = [...ImageResources.referenced(await saved())];
    // Without a resources folder the list is empty, and every picture that the document names
    // counts as missing.
    const there = await readdir(path.join(project, "resources")).catch((): string[] => []);
    return { named, missing: named.filter((name) => !there.includes(name)) };
  };
  return { folder, saved, pictures };
}

/**
 * Starts the application with extra environment variables, which let a test change how its host
 * writes files. It returns once the project's first canvas is there, ready for a drop.
 */
async function open(folder: string, environment: NodeJS.ProcessEnv) {
  const application = await startApplication({ userFolder: folder, environment });
  onTestFinished(application.dispose);
  const { page } = application;
  const photo = await writePhoto(page, folder);
  await page.getByText("Trips", { exact: true }).click();
  await page.locator("[data-row-id] canvas").first().waitFor();
  return { application, page, photo };
}

/** Drops the photo, and waits until it is selected, as new shapes are. */
async function drop(page: Page, photo: string, screenshot = 0): Promise<void> {
  const canvas = page.locator("[data-row-id] canvas").nth(screenshot);
  // The drop needs a place in the window, and the later screenshots of a long row can lie outside
  // it.
  await canvas.scrollIntoViewIfNeeded();
  await dropFile(page, photo, canvas);
  await page.getByRole("region", { name: "Common properties" }).waitFor();
}

test("whenever it is killed, the saved document names no picture that isn't there", async () => {
  const { folder, saved, pictures } = await addProject();
  // Three runs wait 0, 450 and 900 ms before the kill. With more of them the delays wrap at 2000,
  // so the sixth waits 250 ms. All runs open the same project, and each continues from what the
  // kill before it left.
  for (const [run, delay] of KILLS.entries()) {
    const slow = { NODE_OPTIONS: `--import=${SLOW_WRITES}`, SLOW_WRITES: "200" };
    const { application, page, photo } = await open(folder, slow);
    await drop(page, photo, run);
    await page.keyboard.press("Control+d");
    await page.waitForTimeout(delay);
    application.process.kill("SIGKILL");
    await application.ended;
    // The next run starts on the same folder, so this application is disposed of now and not only
    // when the test ends.
    await application.dispose();
    // Checked before the next start, so that nothing can repair the files in between.
    expect((await pictures()).missing, `killed after ${delay} ms`).toEqual([]);
  }
  // A document that never saved a shape would name no pictures and pass every check above.
  expect((await saved()).rows[0]!.shapes.length).toBeGreaterThan(0);
});

test("who closes the window right after a drop finds the photo again", async () => {
  const { folder, pictures } = await addProject();
  const { application, page, photo } = await open(folder, {});
  await drop(page, photo);
  // No wait comes between the drop and this, so closing itself has to see the photo and the
  // document onto the disk.
  await application.closeWindow();
  expect(await application.ended).toBe(0);
  expect(await pictures()).toEqual({ named: [expect.any(String)], missing: [] });
});

test("a photo waits for room on a full disk, and closing asks until then", async () => {
  const { folder, pictures } = await addProject();
  const full = path.join(folder, "full");
  // The disk counts as full for as long as this file exists.
  await writeFile(full, "");
  const disk = { NODE_OPTIONS: `--import=${FULL_DISK}`, FULL_DISK: full };
  const { application, page, photo } = await open(folder, disk);
  await drop(page, photo);
  await page.getByText("no space left on device").waitFor();
  // With a photo still unsaved, closing brings up a question instead of ending the application.
  // Cancel keeps it running, with the photo still waiting.
  await application.closeWindow();
  await page.getByRole("button", { name: "Cancel" }).click();
  // The document must not name the photo before its file can be written.
  expect(await pictures()).toEqual({ named: [], missing: [] });
  await rm(full);
  // Nobody presses anything after the room is back: the application tries again by itself, and
  // then the message goes too.
  await expect.poll(pictures).toEqual({ named: [expect.any(String)], missing: [] });
  await expect.poll(() => page.getByText("no space left on device").count()).toBe(0);
  // With everything saved, closing no longer asks, and the process ends normally.
  await application.closeWindow();
  expect(await application.ended).toBe(0);
});
