/** What the page and the graphics process hold of large projects, in the running application. */
import { randomUUID } from "node:crypto";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import type { Page } from "playwright";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { makeDocument, makeRow } from "#test/documents.ts";
import { startApplication } from "#test/scenarios/startApplication.ts";
import { addCaptures } from "./support/addCaptures.ts";
import { SCREENSHOT, captureName, someDevice } from "./support/largeRow.ts";
import { peakMemory } from "./support/processMemory.ts";
import { tellRatio } from "./support/tell.ts";

const ZOOM_STEPS = 4;
const COLUMNS = 10;
/** Rows far out of view cost little, however many there are. */
const LIMIT = 1.5;

console.log("Rows of ten captures, scrolled through at four zooms on a dense screen:");
const time = await scrolled(12);
const yardstick = await scrolled(3);
tellRatio("12 rows, beside 3", { time, yardstick }, LIMIT, "MB");

/** A window of its own each time: browsers are slow to give memory back. */
async function scrolled(rows: number): Promise<number> {
  const userFolder = await mkdtemp(path.join(tmpdir(), "zentarro-memory-"));
  const first = await startApplication({ userFolder });
  await addRows(first.page, rows);
  await first.dispose();
  const { page, dispose } = await startApplication({ userFolder });
  try {
    const session = await page.context().newCDPSession(page);
    const screen = { width: 1280, height: 820, deviceScaleFactor: 2, mobile: false };
    await session.send("Emulation.setDeviceMetricsOverride", screen);
    await page.getByRole("button", { name: "Rows" }).first().click();
    await page.locator("canvas[data-rendered]").first().waitFor();
    return await peakMemory(page, async () => {
      for (let step = 0; step < ZOOM_STEPS; step++) {
        await scrollThrough(page);
        await page.getByRole("button", { name: "Zoom in" }).click();
      }
    });
  } finally {
    await dispose();
    await rm(userFolder, { recursive: true, maxRetries: 9 });
  }
}

async function addRows(page: Page, count: number): Promise<void> {
  const rows = Array.from({ length: count }, (_, line) =>
    makeRow({
      id: randomUUID(),
      templateCount: COLUMNS,
      templateWidth: SCREENSHOT.width,
      templateHeight: SCREENSHOT.height,
      shapes: Array.from({ length: COLUMNS }, (_, column) => ({
        ...someDevice(column),
        id: randomUUID(),
        screenshotFileName: captureName(line * COLUMNS + column),
      })),
    }),
  );
  const projectJson = DocumentEncoder.projectJson(makeDocument(rows));
  const { id } = await page.evaluate((json) => host.createProject("Rows", json), projectJson);
  const fileNames = Array.from({ length: count * COLUMNS }, (_, index) => captureName(index));
  await addCaptures(page, { projectId: id, fileNames, ...SCREENSHOT });
}

/** Each row from its first screenshot to its last, until all in view are drawn. */
async function scrollThrough(page: Page): Promise<void> {
  await page.evaluate(async () => {
    for (const strip of document.querySelectorAll<HTMLElement>("[data-canvas]")) {
      strip.scrollIntoView({ block: "center" });
      for (const canvas of strip.querySelectorAll("canvas")) {
        canvas.scrollIntoView({ block: "center", inline: "center" });
        const end = performance.now() + 5000;
        do await new Promise(requestAnimationFrame);
        while (!canvas.hasAttribute("data-rendered") && performance.now() < end);
      }
    }
  });
}
