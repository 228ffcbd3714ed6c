/*
 * Samples the memory of the browser's renderer and GPU processes while a piece of work runs, and
 * keeps the highest sum. The process ids are read once, before the work starts, so a process that
 * comes later isn't counted. The sampling loop runs beside the work and is stopped by a signal
 * that is raised whether the work succeeds or fails.
 */
import { execFile } from "node:child_process";
import { readFile } from "node:fs/promises";
import { promisify } from "node:util";
import type { Browser, Page } from "playwright";

/** How often the memory is looked at. */
const PACE_MS = 100;

/** The most megabytes that the page's process and the graphics process hold together meanwhile. */
export async function peakMemory(page: Page, work: () => Promise<unknown>): Promise<number> {
  const ids = await drawingProcesses(page.context().browser()!);
  let peak = 0;
  const watch = new AbortController();
  const watching = (async () => {
    while (!watch.signal.aborted) {
      peak = Math.max(peak, await memoryOf(ids));
      await new Promise((resolve) => setTimeout(resolve, PACE_MS));
    }
  })();
  try {
    await work();
  } finally {
    watch.abort();
  }
  // The loop sees the signal only after its current sample and pause. A sample that failed rejects
  // here.
  await watching;
  return peak;
}

async function drawingProcesses(browser: Browser): Promise<readonly number[]> {
  const session = await browser.newBrowserCDPSession();
  const { processInfo } = await session.send("SystemInfo.getProcessInfo");
  await session.detach();
  return processInfo.filter(({ type }) => ["renderer", "GPU"].includes(type)).map(({ id }) => id);
}

async function memoryOf(ids: readonly number[]): Promise<number> {
  // Both readers give kilobytes: 2048 and 1024 make 3 megabytes.
  const kilobytes = await Promise.all(ids.map(process.platform === "linux" ? shareOf : sizeOf));
  return kilobytes.reduce((sum, one) => sum + one, 0) / 1024;
}

/** What processes share, as both do the canvases' pixels, counts once. */
async function shareOf(id: number): Promise<number> {
  const sizes = await readFile(`/proc/${id}/smaps_rollup`, "utf8");
  return Number(/^Pss:\s+(\d+)/m.exec(sizes)?.[1]);
}

async function sizeOf(id: number): Promise<number> {
  const { stdout } = await promisify(execFile)("ps", ["-o", "rss=", "-p", `${id}`]);
  return Number(stdout);
}
