/** Passing a picture from the page to the host, beside a bare post of the same bytes. */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { chromium, type Page } from "playwright";
import { findBrowser } from "#host/shell/browser/findBrowser.js";
import { startApplication } from "#test/scenarios/startApplication.ts";
import { median } from "./support/times.ts";

const ROUNDS = 15;
const LIMIT = 1.3;

/**
 * Answers only when the whole body has arrived, so the bare post's time covers all its bytes. The
 * empty `data` listener keeps the body flowing; without it `end` would not come.
 */
const server = createServer((request, response) => {
  request.on("data", () => undefined).on("end", () => response.end("<!doctype html>"));
}).listen(0, "127.0.0.1");
const browser = await chromium.launch({ executablePath: findBrowser() });
const barePage = await browser.newPage();
// The page has to come from this server, as `postBare` posts to "/" of its own origin.
await barePage.goto(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`);
const application = await startApplication();

const times: { readonly bare: number; readonly passed: number }[] = [];
for (let round = 0; round < ROUNDS; round += 1) {
  // The two take turns within each round, the post finishing before the passing starts, so that a
  // slower spell of the machine weighs on both.
  times.push({ bare: await postBare(barePage), passed: await passToHost(application.page) });
}
const bare = median(times.map((time) => time.bare));
const passed = median(times.map((time) => time.passed));
const call = await smallCall(application.page);

console.log("A picture of 1290 x 2796 pixels, 14.4 MB:");
console.log(`  bare post over the loopback  ${bare.toFixed(0)} ms`);
console.log(
  `  passed to the host           ${passed.toFixed(0)} ms, ` +
    `${(passed / bare).toFixed(2)} times the bare post (at most ${LIMIT})`,
);
console.log(`A call without bytes           ${call.toFixed(2)} ms`);
// Only sets the code, so that the application, browser and server below are still closed.
process.exitCode = passed / bare > LIMIT ? 1 : 0;

await application.dispose();
await browser.close();
server.close();

async function postBare(page: Page): Promise<number> {
  return await page.evaluate(async () => {
    // Four bytes a pixel: 1290 * 2796 * 4 = 14,427,360. They are filled before the clock starts.
    const pixels = new Uint8ClampedArray(1290 * 2796 * 4).fill(90);
    const start = performance.now();
    await (await fetch("/", { method: "POST", body: new Blob([pixels]) })).text();
    return performance.now() - start;
  });
}

/** The host refuses the picture once it is there: nothing was to be saved under that name. */
async function passToHost(page: Page): Promise<number> {
  return await page.evaluate(async () => {
    const bytes = new Uint8Array(1290 * 2796 * 4).fill(90);
    const start = performance.now();
    const outcome = await host.finishImageSave("none", { format: "png", bytes }).catch(String);
    // The refusal is the expected answer. Any other outcome throws, so that no time is kept for a
    // call that ended differently.
    if (!String(outcome).includes("Unknown save"))
      throw new Error(`Not passed: ${String(outcome)}`);
    return performance.now() - start;
  });
}

async function smallCall(page: Page): Promise<number> {
  return await page.evaluate(async () => {
    const start = performance.now();
    for (let round = 0; round < 200; round += 1) await host.appVersion();
    // The mean of 200 calls made one after another, each awaited before the next.
    return (performance.now() - start) / 200;
  });
}
