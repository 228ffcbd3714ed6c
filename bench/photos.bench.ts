/** Photos that are dropped on the canvas, beside the browser's own decoding of the same file. */
import { mkdtemp, rm, symlink } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import type { Page } from "playwright";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { createProject } from "#host/library/projects.ts";
import { makeDocument, makeRow } from "#test/documents.ts";
import { dropFile, writePhoto } from "#test/scenarios/captures.ts";
import { startApplication } from "#test/scenarios/startApplication.ts";
import { tell } from "./support/tell.ts";
import { median } from "./support/times.ts";

/**
 * Also the number of screenshots in each row, so that each round finds one that is still empty.
 */
const ROUNDS = 7;
const MORE_PHOTOS = 50;
/** Milliseconds behind the browser's decoding. */
const LIMIT = 100;
/** Work is saved at the latest after two seconds. */
const LONGEST_UNSAVED_MS = 2000;

const folder = await mkdtemp(path.join(tmpdir(), "zentarro-photos-"));
const names = ["Alone", "With others"];
/**
 * The projects are written into the folder before the application starts on it. The ids keep the
 * order of the names, so the second belongs to "With others".
 */
const ids = await Promise.all(names.map(addProject));
const application = await startApplication({ userFolder: folder });
const { page } = application;

try {
  const photo = await writePhoto(page, folder);
  console.log("A photo of 12 megapixels in the running application:");
  tellDelay("on the canvas", await measure("Alone", photo, []));
  await page.getByRole("button", { name: "Back to Projects" }).click();
  const more = Array.from({ length: MORE_PHOTOS }, (_, index) => path.join(folder, `${index}.jpg`));
  // The links give 50 paths to drop while the disk holds the photo only once.
  for (const file of more) await symlink(photo, file);
  const drops = await measure("With others", photo, more);
  // Runs straight after the last photo is shown, without waiting for the 50 others, so the edit
  // may compete with their import.
  const unsaved = await timeToSave(page, ids[1]!);
  tellDelay(`the same with ${MORE_PHOTOS} more coming in`, drops);
  const isSaved = unsaved <= LONGEST_UNSAVED_MS;
  tell("an edit meanwhile is on the disk after", `${unsaved.toFixed(0)} ms`, isSaved);
} finally {
  // The application goes first, as it works in this folder. Removing the folder is retried, in
  // case something in it is still held or written.
  await application.dispose();
  await rm(folder, { recursive: true, maxRetries: 9 });
}

interface Drop {
  /** From the drop to the first frame that shows it. */
  readonly shown: number;
  /**
   * The browser's decoding of the same file, timed once the photo is on the canvas, so that the
   * two measurements don't overlap.
   */
  readonly decoded: number;
}

function tellDelay(what: string, drops: readonly Drop[]): void {
  // The difference is taken for each drop before the median. Drops of 300, 250 and 280 ms with
  // decodings of 200, 190 and 230 ms give delays of 100, 60 and 50 ms, hence 60, whereas the two
  // medians would differ by 80.
  const delay = median(drops.map(({ shown, decoded }) => shown - decoded));
  const decoded = median(drops.map((drop) => drop.decoded));
  const value = `${delay.toFixed(0)} ms after its decoding of ${decoded.toFixed(0)} ms`;
  tell(what, `${value} (at most ${LIMIT})`, delay <= LIMIT);
}

async function addProject(name: string): Promise<string> {
  const size = { templateWidth: 600, templateHeight: 600 };
  // The ids return in the page as data-row-id, by which measure finds the canvases of either row.
  const rows = ["photos", "others"].map((id) => makeRow({ ...size, id, templateCount: ROUNDS }));
  const json = DocumentEncoder.projectJson(makeDocument(rows));
  return (await createProject(path.join(folder, "data"), name, json)).id;
}

/** Drops the photo on one empty screenshot after the other, right after the others on the row below. */
async function measure(name: string, photo: string, others: string[]): Promise<Drop[]> {
  await page.getByText(name, { exact: true }).click();
  const canvases = (row: string) => page.locator(`[data-row-id="${row}"] canvas`);
  await canvases("others").first().waitFor();
  if (others.length > 0) await dropFile(page, others, canvases("others").first());
  const drops: Drop[] = [];
  for (let round = 0; round < ROUNDS; round += 1) {
    const canvas = canvases("photos").nth(round);
    await canvas.scrollIntoViewIfNeeded();
    // Not awaited yet: the watcher has to listen before the file is dropped, and its promise
    // settles only after the drop. Awaiting it here would wait forever.
    const drop = canvas.evaluate(watchDrop);
    await dropFile(page, photo, canvas);
    drops.push(await drop);
  }
  return drops;
}

/** Runs in the page, and so has no functions of its own. */
async function watchDrop(element: HTMLElement | SVGElement): Promise<Drop> {
  const context = (element as HTMLCanvasElement).getContext("2d")!;
  const middle = [context.canvas.width / 2, context.canvas.height / 2, 1, 1] as const;
  // The middle pixel of the empty screenshot. The photo counts as shown once this pixel changes,
  // so its own middle must have another colour than the empty canvas.
  const before = context.getImageData(...middle).data.join();
  const file = await new Promise<File>((resolve) => {
    // Capturing on the window comes before the handlers of elements further down, so the clock
    // starts ahead of the application's own work. The listener removes itself after one drop.
    const options = { capture: true, once: true };
    addEventListener("drop", ({ dataTransfer }) => resolve(dataTransfer!.files[0]!), options);
  });
  const start = performance.now();
  while (context.getImageData(...middle).data.join() === before) {
    await new Promise(requestAnimationFrame);
  }
  const shown = performance.now() - start;
  const decoding = performance.now();
  (await createImageBitmap(file)).close();
  return { shown, decoded: performance.now() - decoding };
}

/** From a copy of the last photo until the stored project has it. */
async function timeToSave(page: Page, projectId: string): Promise<number> {
  const start = performance.now();
  await page.keyboard.press("Control+d");
  const saved = () => page.evaluate((id) => host.readProject(id), projectId);
  // Each round has dropped one photo, so 7 entries are there without the copy and the eighth ends
  // the loop. Looking every 10 ms, it can notice the save slightly late.
  while (JSON.parse(await saved()).r[0].s.length <= ROUNDS) await page.waitForTimeout(10);
  return performance.now() - start;
}
