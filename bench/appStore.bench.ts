/**
 * Uploading 60 screenshots to App Store Connect from the window, beside its two halves: drawing and
 * comparing them for a review, and sending them after it. Nothing is sent before all of them are
 * compared, so the whole is held against the sum.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { makeDocument, makeLocaleState, makeRow } from "#test/documents.ts";
import { startApplication } from "#test/scenarios/startApplication.ts";
import { AppStoreConnectStandIn } from "#test/stores/AppStoreConnectStandIn.ts";
import { SCREENSHOT, someShape } from "./support/largeRow.ts";

const LANGUAGES = ["ar-SA", "cs", "da", "de-DE", "el", "fi", "fr-FR", "it", "pl", "sv"];
const PER_LANGUAGE = 6;
/**
 * Ten languages with six screenshots each make the 60 that are uploaded.
 */
const COUNT = LANGUAGES.length * PER_LANGUAGE;
const SHAPES = 8;
/** What 2 MB take at 100 Mbit/s. */
const SENDING_MS = 160;
const LIMIT = 1.2;

const row = makeRow({
  label: "Trips",
  templateCount: PER_LANGUAGE,
  templateWidth: SCREENSHOT.width,
  templateHeight: SCREENSHOT.height,
  shapes: Array.from({ length: PER_LANGUAGE * SHAPES }, (_, index) => someShape(index, SHAPES)),
});
const project = DocumentEncoder.projectJson(makeDocument([row], makeLocaleState(LANGUAGES)));

/**
 * The store stands ready before the application starts, which is given it as its App Store
 * Connect. The delay holds for an unlimited number of PUT requests.
 */
const store = await AppStoreConnectStandIn.start();
store.addApp("Trips", LANGUAGES);
store.failNext({ kind: "delay", ms: SENDING_MS }, { method: "PUT" }, Infinity);
const userFolder = await mkdtemp(path.join(tmpdir(), "zentarro-"));
const stores = { appStoreConnect: store };
/**
 * A first run only creates the project and ends. The run that is measured finds it in the same
 * user folder when it starts.
 */
const first = await startApplication({ userFolder, stores });
await first.page.evaluate((json) => host.createProject("Trips", json), project);
await first.dispose();
const application = await startApplication({ userFolder, stores });
const { page } = application;
/**
 * Names have to match exactly, as a button whose name merely contains the text would be found too.
 */
const press = (name: string) => page.getByRole("button", { name, exact: true }).click();

await page.getByRole("button", { name: "Trips" }).first().click();

await openPlan();
/**
 * The review is over once its button offers to refresh and can be pressed.
 */
const drawing = await timeTo("Refresh Changes", () => press("Review Changes"));
const sending = await timeTo("Close", async () => {
  await press("Sync Selected Sets");
  await press("Apply Selected Changes");
});
await press("Close");
// Takes the sets just uploaded out of the store again. Otherwise the last measurement would find
// its screenshots there already and have little left to send.
for (const set of store.resources.ofType("appScreenshotSets")) store.resources.remove(set);
await openPlan();
const whole = await timeTo("Close", async () => {
  await press("Upload");
  await page.getByRole("alertdialog").getByRole("button", { name: "Upload" }).click();
});

/**
 * With 12 s of drawing and 10 s of sending, a whole of 24.2 s gives 1.1, which is within the
 * limit.
 */
const ratio = whole / (drawing + sending);
const seconds = (time: number) => `${(time / 1000).toFixed(1)} s`;
console.log(`${COUNT} screenshots of ${SCREENSHOT.width} x ${SCREENSHOT.height} pixels:`);
console.log(`  drawn and compared for a review  ${seconds(drawing)}`);
console.log(`  sent after it                    ${seconds(sending)}`);
console.log(
  `  all at once                      ${seconds(whole)}, ` +
    `${ratio.toFixed(2)} times the sum (at most ${LIMIT})`,
);
// Only sets the code with which the process will end, so that the cleaning up below still takes
// place.
process.exitCode = ratio > LIMIT ? 1 : 0;
await application.dispose();
await store.close();
await rm(userFolder, { recursive: true, maxRetries: 9 });

/** A wizard draws anew. */
async function openPlan(): Promise<void> {
  await press("Export options");
  await page.getByRole("menuitem", { name: "Sync App Store Screenshots" }).click();
  await press("Next");
  await page.getByText("Choose versions").waitFor();
  await press("Next");
  await press("Continue");
  await page.getByText("Choose what to upload").waitFor();
}

/**
 * Counts from before the first click until the named button is there and enabled. The clicks in
 * between are part of the time.
 */
async function timeTo(button: string, begin: () => Promise<void>): Promise<number> {
  const start = performance.now();
  await begin();
  const end = page.getByRole("button", { name: button, exact: true, disabled: false });
  // Five minutes, because drawing and sending 60 screenshots can outlast the usual timeout of a
  // locator.
  await end.waitFor({ timeout: 300_000 });
  return performance.now() - start;
}
