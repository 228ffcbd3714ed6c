/**
 * What the page and the graphics process hold of large projects, in the running application. Most of
 * it must go again: four times the work takes little more.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import type { Page } from "playwright";
import { connectAgent } from "#test/scenarios/connectAgent.ts";
import { startApplication } from "#test/scenarios/startApplication.ts";
import { addCaptureRows } from "./support/captureRows.ts";
import { peakMemory } from "./support/processMemory.ts";
import { tellRatio } from "./support/tell.ts";

const LIMIT = 1.5;
const ZOOM_STEPS = 4;
const LANGUAGES = ["en", "de", "fr", "es", "it", "pt", "nl", "sv", "da", "fi"];

console.log("Memory of the page and the graphics process:");
const rows = { time: await scrolled(12), yardstick: await scrolled(3) };
tellRatio("12 rows scrolled through at 4 zooms, beside 3", rows, LIMIT, "MB");
const previews = { time: await previewed(16), yardstick: await previewed(4) };
tellRatio("160 previews for agents, beside 40", previews, LIMIT, "MB");

/** Rows of ten captures on a dense screen. Browsers are slow to give memory back: each has its own. */
async function scrolled(count: number): Promise<number> {
  return await inFolder(async (userFolder) => {
    const first = await startApplication({ userFolder });
    await addCaptureRows(first.page, "Rows", Array.from({ length: count }).fill(10) as number[]);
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
    }
  });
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

/** So many rows of five screenshots, each in ten languages. */
async function previewed(count: number): Promise<number> {
  return await inFolder(async (userFolder) => {
    const { application, call, dispose } = await connectAgent(userFolder);
    try {
      const columns = Array.from({ length: count }).fill(5) as number[];
      const project = await addCaptureRows(application.page, "Rows", columns, LANGUAGES);
      return await peakMemory(application.page, async () => {
        for (const { id } of project.rows) {
          for (const locale of LANGUAGES) {
            await call("render_preview", { project_id: project.id, row_id: id, locale });
          }
        }
      });
    } finally {
      await dispose();
    }
  });
}

async function inFolder<Result>(work: (folder: string) => Promise<Result>): Promise<Result> {
  const folder = await mkdtemp(path.join(tmpdir(), "zentarro-memory-"));
  try {
    return await work(folder);
  } finally {
    await rm(folder, { recursive: true, maxRetries: 9 });
  }
}
