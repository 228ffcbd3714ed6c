/**
 * Uploading 60 screenshots to Google Play from the window, beside drawing alone and sending alone. The
 * store takes as long as the drawing, which leaves the most to gain, and to lose.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import type { Page } from "playwright";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { startApplication } from "#test/scenarios/startApplication.ts";
import { GooglePlayStandIn } from "#test/stores/GooglePlayStandIn.ts";
import { SCREENSHOT, someShape } from "./support/largeRow.ts";

/**
 * The same name is given to the store and typed into the wizard, which has to find the app there.
 */
const APP = "com.example.trips";
const LANGUAGES = [
  "ar",
  "cs-CZ",
  "da-DK",
  "de-DE",
  "el-GR",
  "fi-FI",
  "fr-FR",
  "it-IT",
  "pl-PL",
  "sv-SE",
];
const PER_LANGUAGE = 6;
/**
 * Ten languages with six screenshots each; also the number by which the drawing time is divided
 * for the delay below.
 */
const COUNT = LANGUAGES.length * PER_LANGUAGE;
const SHAPES = 8;
const LIMIT = 1.2;

const shapes = Array.from({ length: PER_LANGUAGE * SHAPES }, (_, index) =>
  someShape(index, SHAPES),
);
const row = makeRow({
  label: "Trips",
  templateCount: PER_LANGUAGE,
  templateWidth: SCREENSHOT.width,
  // No taller than twice the width.
  templateHeight: 2 * SCREENSHOT.width,
  shapes,
});
const project = DocumentEncoder.projectJson(makeDocument([row], makeLocaleState(LANGUAGES)));

const store = await GooglePlayStandIn.start();
store.addApp(APP, LANGUAGES);
const userFolder = await mkdtemp(path.join(tmpdir(), "zentarro-"));
const stores = { googlePlay: store };
/**
 * Creates the project in a run of its own. The measured run starts with it in the same user
 * folder.
 */
const first = await startApplication({ userFolder, stores });
await first.page.evaluate((json) => host.createProject("Trips", json), project);
await first.dispose();
const application = await startApplication({ userFolder, stores });
const { page } = application;
await page.getByRole("button", { name: "Trips" }).first().click();

/**
 * Has to come first, while the store still answers without delay: the time is then nearly that of
 * drawing, and the delay is derived from it.
 */
const drawing = await whileWizardIsOpen(() => upload(page));
// If drawing took 12 s, each of the 60 uploads now waits 200 ms, which adds up to 12 s again.
store.failNext({ kind: "delay", ms: drawing / COUNT }, { path: "/upload/" }, Infinity);
/**
 * The body answers in the reverse of the order in which it measures: the sending alone comes
 * first, though it is timed second.
 */
const [sending, whole] = await whileWizardIsOpen(async () => {
  // What was drawn for an upload that failed isn't drawn again.
  store.failNext({ kind: "status", status: 403 }, { path: ":commit" });
  // Draws and sends everything and fails only at the commit, so its time is that of a whole
  // upload.
  const both = await upload(page, "Google Play returned 403");
  // In the same wizard, so that the pictures are still there and sending is what remains.
  return [await upload(page), both];
});

/**
 * Drawing and sending can overlap, so the slower one is the least to expect. With 12 s and 13 s, a
 * whole of 14.3 s gives 1.1.
 */
const ratio = whole / Math.max(drawing, sending);
const seconds = (time: number) => `${(time / 1000).toFixed(1)} s`;
console.log(`${COUNT} screenshots of ${SCREENSHOT.width} x ${2 * SCREENSHOT.width} pixels:`);
console.log(`  drawn, for a store that answers at once  ${seconds(drawing)}`);
console.log(`  sent, drawn before                       ${seconds(sending)}`);
console.log(
  `  drawn and sent                           ${seconds(whole)}, ` +
    `${ratio.toFixed(2)} times the slower of the two (at most ${LIMIT})`,
);
// The process goes on to clean up and ends with this code afterwards.
process.exitCode = ratio > LIMIT ? 1 : 0;
await application.dispose();
await store.close();
await rm(userFolder, { recursive: true, maxRetries: 9 });

/** A wizard draws anew. */
async function whileWizardIsOpen<T>(body: () => Promise<T>): Promise<T> {
  await page.getByRole("button", { name: "Export options" }).click();
  await page.getByRole("menuitem", { name: "Upload to Google Play…" }).click();
  await page.getByRole("textbox", { name: "Package name" }).fill(APP);
  await page.getByRole("button", { name: "Next" }).click();
  const result = await body();
  // Closes the wizard, so the next call opens a new one that has nothing drawn yet.
  await page.keyboard.press("Escape");
  return result;
}

/**
 * Waits for the given text in the dialog, which lets an expected failure be timed like a success.
 */
async function upload(page: Page, end = "Upload complete"): Promise<number> {
  await page.getByRole("button", { name: "Upload", exact: true }).click();
  // The first click merely asks for a confirmation. The clock starts before the click that
  // confirms it.
  const start = performance.now();
  await page.getByRole("alertdialog").getByRole("button", { name: "Upload" }).click();
  // Asked with every frame: a locator would look only twice a second.
  await page.waitForFunction(
    (text) => document.querySelector('[role="dialog"]')?.textContent.includes(text),
    end,
    { timeout: 300_000 },
  );
  return performance.now() - start;
}
