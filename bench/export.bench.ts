/** Opening, zooming and exporting projects of real captures, in the running application. */
import { randomUUID } from "node:crypto";
import { mkdir, mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import type { Page } from "playwright";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { projectResourceUrl } from "#shared/resourceUrls.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { startApplication } from "#test/scenarios/startApplication.ts";
import { addCaptures } from "./support/addCaptures.ts";
import { bareRoad } from "./support/bareRoad.ts";
import { median } from "./support/times.ts";

/**
 * The pixels of one screenshot. The captures are made in this size too, and the positions of
 * shapes and stars are derived from it.
 */
const SIZE = { width: 1290, height: 2796 };
const ROUNDS = 5;

const folder = await mkdtemp(path.join(tmpdir(), "zentarro-exports-"));
/**
 * The application exports into one folder and the yardstick writes into another, so neither finds
 * the files of the other.
 */
const exports = path.join(folder, "exports");
const bare = path.join(folder, "bare");
const userFolder = path.join(folder, "user");
await Promise.all([exports, bare, userFolder].map((name) => mkdir(name)));
// Has to be there before the application starts below, as does the setting that the next line
// leaves in the same user folder.
await writeFile(path.join(userFolder, "export-folder.txt"), exports);
await keepFoldersClosed();
const application = await startApplication({ userFolder });
const { page } = application;
const limits: boolean[] = [];
/**
 * Prints a line and remembers whether it kept its limit, for the exit code at the end. Lines
 * without a limit go straight to the console and don't count.
 */
const tell = (what: string, value: string, isFine: boolean): void => {
  limits.push(isFine);
  console.log(`  ${what.padEnd(46)}${value}${isFine ? "" : "  OVER ITS LIMIT"}`);
};
try {
  await addProject(page, "Ten rows", 10, 5);
  // The addresses of these twenty captures are kept for the yardstick, which works with the same
  // pictures as the export beside it.
  const twenty = await addProject(page, "Twenty screenshots", 2, 10);
  await addProject(page, "Two hundred screenshots", 20, 10);
  // One row of ten screenshots in six languages makes 60 pictures.
  await addProject(page, "Six languages", 1, 10, inSixLanguages);
  await addProject(page, "Six with artwork", 1, 10, (rows) =>
    inSixLanguages(rows.map(withArtwork)),
  );
  await listAnew(page);
  console.log("Projects whose screenshots show a capture of 1.7 MB each:");

  const openings: number[] = [];
  // One round more than ROUNDS: the first opening is told apart below, which leaves five for the
  // median.
  for (let round = 0; round <= ROUNDS; round++) {
    openings.push(await timeToFirstCanvas(page, "Ten rows"));
    // As long as users stay at least. Meanwhile its pictures are kept for the next time.
    await page.waitForTimeout(1000);
    // After the last round the project stays open, because the zoom steps that follow are measured
    // in it.
    if (round < ROUNDS) await page.getByRole("button", { name: "Back to Projects" }).click();
  }
  const [firstOpening = 0, ...nextOpenings] = openings;
  const opening = median(nextOpenings);
  console.log(
    `  ${"first canvas of ten rows never shown before".padEnd(46)}${firstOpening.toFixed(0)} ms`,
  );
  tell("the same, opened again", `${opening.toFixed(0)} ms (at most 150)`, opening <= 150);

  const steps: ZoomStep[] = [];
  // Zooming in and out by turns, five times each, so the steps stay around one zoom instead of
  // running to its end.
  for (let round = 0; round < ROUNDS * 2; round++) {
    steps.push(await timeZoomStep(page, round % 2 === 0 ? "Zoom in" : "Zoom out"));
  }
  // Each median is taken on its own, so the three figures may come from different steps.
  const shown = median(steps.map(({ firstFrame }) => firstFrame));
  const sharp = median(steps.map(({ time }) => time));
  const frame = median(steps.map(({ worstFrame }) => worstFrame));
  console.log(`  ${"a zoom step in them, stretched".padEnd(46)}${shown.toFixed(0)} ms`);
  tell("all in view drawn in their new size", `${sharp.toFixed(0)} ms (at most 50)`, sharp <= 50);
  tell("its longest frame", `${frame.toFixed(0)} ms (at most 33)`, frame <= 33);
  await page.getByRole("button", { name: "Back to Projects" }).click();

  await timeToFirstCanvas(page, "Twenty screenshots");
  // Taken before the loop, since only one export can be the first. The later ones are medians of
  // their own.
  const first = await timeToBanner(page);
  const [least, later] = [[] as number[], [] as number[]];
  // The yardstick and the export take turns, so that a slow spell of the machine meets both.
  for (let round = 0; round < ROUNDS; round++) {
    least.push(await bareRoad(page, twenty, SIZE, bare));
    later.push(await timeToBanner(page));
  }
  const yardstick = median(least);
  const times = (time: number): string =>
    `${time.toFixed(0)} ms, ${(time / yardstick).toFixed(2)} times`;
  console.log(`  20 pictures by the browser's own means alone  ${yardstick.toFixed(0)} ms`);
  tell("20 exported for the first time", `${times(first)} (at most 1.1)`, first <= 1.1 * yardstick);
  tell(
    "20 exported again",
    `${times(median(later))} (at most 1.1)`,
    median(later) <= 1.1 * yardstick,
  );
  await page.getByRole("button", { name: "Back to Projects" }).click();

  await timeToFirstCanvas(page, "Two hundred screenshots");
  const many = await timeToBanner(page);
  // Ten times as many pictures as the yardstick has: 11 times its time is the same 1.1 for each
  // picture. With a yardstick of 2,000 ms, 200 pictures may take 22,000 ms.
  tell("200 exported", `${times(many)} (at most 11)`, many <= 11 * yardstick);
  await page.getByRole("button", { name: "Back to Projects" }).click();

  const plain = await timeAgain(page, "Six languages");
  const drawn = await timeAgain(page, "Six with artwork");
  // Both projects have the same rows, captures and languages, so what exceeds 1 is the cost of the
  // artwork.
  const share = drawn / plain;
  console.log(`  ${"60 in six languages".padEnd(46)}${plain.toFixed(0)} ms`);
  tell(
    "the same with artwork",
    `${drawn.toFixed(0)} ms, ${share.toFixed(2)} times (at most 1.5)`,
    share <= 1.5,
  );
  process.exitCode = limits.every(Boolean) ? 0 : 1;
} finally {
  // The application has to end first, since it works in the folder that is removed next.
  await application.dispose();
  await rm(folder, { recursive: true, maxRetries: 10 });
}

/** No file manager opens for each export. The application reads its settings at its start. */
async function keepFoldersClosed(): Promise<void> {
  // A run of its own with the same user folder, as settings in the local storage can only be
  // written from within the page.
  const { page: first, closeWindow, ended } = await startApplication({ userFolder });
  await first.evaluate(() => {
    localStorage.setItem("settings", JSON.stringify({ openExportFolderOnSuccess: false }));
  });
  await closeWindow();
  // Waits until this run is over, before another one is started with the same folder.
  await ended;
}

/** Screenshots with a headline and a phone that shows a capture of its own. */
function row(captures: readonly string[]): ScreenshotRow {
  // Two shapes for each capture, moved to the right by whole screenshots: the second headline
  // begins at 1290 + 95 = 1385. Both are centred, as 95 + 1100 + 95 and 175 + 940 + 175 are 1290.
  const shapes = captures.flatMap((screenshotFileName, index) => [
    makeShape({
      type: "text",
      x: index * SIZE.width + 95,
      y: 160,
      width: 1100,
      height: 400,
      fontSize: 120,
      fontWeight: 700,
      textAlign: "center",
      text: `Plan trip number ${index + 1} in one place`,
    }),
    makeShape({
      type: "device",
      x: index * SIZE.width + 175,
      y: 700,
      width: 940,
      height: 1936,
      deviceCategory: "iphone",
      screenshotFileName,
    }),
  ]);
  // A random id, because this function makes up to twenty rows of one document, which need to be
  // told apart.
  return makeRow({
    id: randomUUID(),
    templateCount: captures.length,
    templateWidth: SIZE.width,
    templateHeight: SIZE.height,
    backgroundStyle: "gradient",
    backgroundColor: CodableColor.white,
    shapes,
  });
}

/** The same with headlines in five more languages. */
function inSixLanguages(rows: readonly ScreenshotRow[]): ProjectData {
  // The first code is the language of the texts as they stand in the shapes. Translations are made
  // for the five after it.
  const codes = ["en", "de", "es", "fr", "it", "pt"];
  const texts = rows.flatMap(({ shapes }) => shapes.filter(({ type }) => type === "text"));
  const translations = codes.slice(1).map((code) => {
    // Keyed by the id of the shape. In German the first headline becomes "Plan trip number 1 in
    // one place (de)".
    const entries = texts.map(({ id, text }) => [id, { text: `${text} (${code})` }] as const);
    return [code, Object.fromEntries(entries)] as const;
  });
  return makeDocument(rows, makeLocaleState(codes, Object.fromEntries(translations)));
}

/** The same before a drawn sky, and with hills from the first screenshot to the last. */
function withArtwork(plain: ScreenshotRow): ScreenshotRow {
  const stars = Array.from({ length: 300 }, (_, star) => {
    // Scattered by remainders instead of at random, so every run draws the same sky. Star 2 stands
    // at 1466 % 1290 = 176 and 2942 % 2796 = 146, with a radius of 2 + 2 = 4.
    const [x, y, radius] = [(star * 733) % SIZE.width, (star * 1471) % SIZE.height, 2 + (star % 5)];
    // The digit after the point runs from 1 to 9, so no star is entirely transparent or opaque.
    return `<circle cx="${x}" cy="${y}" r="${radius}" fill="#fff" opacity="0.${1 + (star % 9)}"/>`;
  });
  // As wide as the whole row, so one shape reaches across its screenshots. With 1900 + 896 = 2796
  // it ends at their lower edge.
  const hills = makeShape({
    type: "svg",
    svgContent: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 20" width="100" height="20">
      <path d="M0 9C20-5 30 20 50 8S80 0 100 12V20H0Z" fill="#243"/></svg>`,
    y: 1900,
    width: ScreenshotRow.width(plain),
    height: 896,
  });
  // A new row; the one passed in stays as it was. The hills come before the shapes that were
  // there.
  return {
    ...plain,
    backgroundStyle: "image",
    backgroundImageConfig: {
      ...BackgroundImageConfig.make(),
      svgContent: `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE.width}" height="${SIZE.height}">
        <rect width="100%" height="100%" fill="#124"/>${stars.join("")}</svg>`,
    },
    shapes: [hills, ...plain.shapes],
  };
}

/** Answers where its captures are served. */
async function addProject(
  target: Page,
  name: string,
  rows: number,
  columns: number,
  toDocument: (rows: readonly ScreenshotRow[]) => ProjectData = makeDocument,
): Promise<string[]> {
  // Line and column make each name unique within the project: the second capture of the first row
  // is capture-0-1.png.
  const captures = Array.from({ length: rows }, (_, line) =>
    Array.from({ length: columns }, (_, column) => `capture-${line}-${column}.png`),
  );
  const projectJson = DocumentEncoder.projectJson(toDocument(captures.map(row)));
  // The document names its captures before they exist. They can only be added afterwards, as that
  // takes the id which creating the project gives.
  const { id } = await target.evaluate(([title, text]) => host.createProject(title, text), [
    name,
    projectJson,
  ] as const);
  await addCaptures(target, { projectId: id, fileNames: captures.flat(), ...SIZE });
  // Row by row, in the order in which the captures were added.
  return captures.flat().map((fileName) => projectResourceUrl(id, fileName));
}

/** The list of projects is read when its screen appears. */
async function listAnew(target: Page): Promise<void> {
  // Projects were created through the host, behind the back of the list. Making a blank one and
  // going back brings its screen up anew.
  await target.getByRole("button", { name: "New Project" }).first().click();
  await target.getByRole("button", { name: /^Blank/ }).click();
  await target.getByRole("button", { name: /^Create/ }).click();
  await target.getByRole("button", { name: "Back to Projects" }).click();
}

/** From the click on a project's card until its first screenshot stands on the screen. */
async function timeToFirstCanvas(target: Page, name: string): Promise<number> {
  const card = target.getByRole("button", { name });
  // Click and clock both run inside the page, so the way between the test and the browser isn't
  // part of the time.
  return await card.evaluate(async (button: HTMLElement) => {
    const start = performance.now();
    button.click();
    do {
      await new Promise(requestAnimationFrame);
      // Until that frame is painted.
      await new Promise((painted) => setTimeout(painted));
    } while (!document.querySelector("canvas[data-rendered]"));
    // One more frame, so that the canvas found by the loop has had its turn on the screen.
    await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
}

async function timeToBanner(target: Page): Promise<number> {
  const button = target.getByRole("button", { name: "Export…", exact: true });
  const time = await button.evaluate(async (export_: HTMLElement) => {
    const start = performance.now();
    export_.click();
    // Looks once a frame for the button that dismisses the banner, so the time is exact to about a
    // frame.
    while (!document.querySelector("[aria-label=Dismiss]"))
      await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
  // Outside the measured time, but necessary: a banner left standing would end the next
  // measurement at once.
  await target.getByRole("button", { name: "Dismiss" }).click();
  return time;
}

/** Exports a project of the list, and then again for some times that count. */
async function timeAgain(target: Page, name: string): Promise<number> {
  await timeToFirstCanvas(target, name);
  // The first export after opening isn't counted, so the median is one of repeated exports.
  await timeToBanner(target);
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) times.push(await timeToBanner(target));
  await target.getByRole("button", { name: "Back to Projects" }).click();
  return median(times);
}

interface ZoomStep {
  /** Until the page shows the new zoom, with what was drawn before stretched to it. */
  readonly firstFrame: number;
  /** Until every screenshot in the window is drawn in its new size. */
  readonly time: number;
  /**
   * The longest time between two entries of the list: from the click to the first frame, or from
   * one frame to the next.
   */
  readonly worstFrame: number;
}

/**
 * Clicks in the page and notes the beginning of each frame until the canvases in view are drawn.
 * The three figures are then derived from that list.
 */
async function timeZoomStep(target: Page, name: string): Promise<ZoomStep> {
  const button = target.getByRole("button", { name });
  /** The click, then the beginning of each frame. */
  const times = await button.evaluate(async (step: HTMLElement) => {
    const begun = [performance.now()];
    step.click();
    do {
      await new Promise(requestAnimationFrame);
      // Noted before the canvases are looked at, so the search itself falls into the frame that
      // has begun.
      begun.push(performance.now());
      // Until that frame is painted.
      await new Promise((painted) => setTimeout(painted));
    } while (
      [...document.querySelectorAll("canvas:not([data-rendered])")].some((canvas) => {
        // Canvases outside the visible part of the main area may stay undrawn. Waiting for them
        // too could keep the loop from ending.
        const view = document.querySelector("main")!.getBoundingClientRect();
        const { left, right, top, bottom } = canvas.getBoundingClientRect();
        // Strict comparisons: a canvas that merely touches the edge isn't in view.
        return right > view.left && left < view.right && bottom > view.top && top < view.bottom;
      })
    );
    // The last one counts until the next begins.
    await new Promise(requestAnimationFrame);
    return [...begun, performance.now()];
  });
  const start = times[0]!;
  // After slice(1) the index points at the entry before. Times of 0, 10, 26 and 43 ms give frames
  // of 10, 16 and 17 ms.
  const frames = times.slice(1).map((time, index) => time - times[index]!);
  // For those times the first frame is over at 26 ms, the step at 43 ms, and the worst frame took
  // 17 ms. The third entry is always there: the loop notes at least one frame and another time
  // follows it.
  return {
    firstFrame: times[2]! - start,
    time: times.at(-1)! - start,
    worstFrame: Math.max(...frames),
  };
}
