/**
 * Uploading 100 screenshots of 2 MB in a sync, beside plain requests that upload as many: each is
 * reserved, sent in its parts and committed, as the store asks of everybody. The bytes alone are timed
 * too.
 */
import { randomFillSync } from "node:crypto";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import type { ASCAppScreenshot } from "#domain/appStoreConnect/records/ASCAppScreenshot.ts";
import type { ASCLocalScreenshot } from "#domain/appStoreConnect/screenshotSync/ASCLocalScreenshot.ts";
import { Wording } from "#domain/core/Wording.ts";
import { createAppStoreConnectAuth } from "#host/stores/appStoreConnect/appStoreConnectAuth.ts";
import { appStoreScreenshotSync } from "#page/lib/appStoreConnect/appStoreScreenshotSync.ts";
import { unwrapped } from "#page/lib/appStoreConnect/unwrapped.ts";
import { pngImage } from "#test/drawing/pngImage.ts";
import { connectHostToAppStore } from "#test/stores/connectHostToAppStore.ts";
import { uploadTarget } from "#test/stores/screenshotSets.ts";
import { startStoreBehindLine } from "./support/storeBehindLine.ts";
import { timed } from "./support/times.ts";

/** 100 Mbit/s. */
const BYTES_PER_SECOND = 12_500_000;
const LANGUAGES = ["en-US", "de-DE", "fr-FR", "it", "ja", "ko", "nl-NL", "pl", "sv", "tr"];
const PER_SET = 10;
/**
 * Ten languages with ten screenshots each make the 100 uploads.
 */
const COUNT = LANGUAGES.length * PER_SET;
/** A screenshot of noise takes 2 MB as a PNG. */
const SIZE = { width: 816, height: 816 };
const LIMIT = 1.3;

const store = await startStoreBehindLine(BYTES_PER_SECOND, LANGUAGES);
const folder = await mkdtemp(path.join(tmpdir(), "zentarro-"));
const host = await connectHostToAppStore(store, folder);
// Puts the host under the global name that code in the page uses, before the sync from the page's
// library gets to work in Node.js.
Object.assign(globalThis, { host });

const document = { projectId: "project", modifiedAt: 0, revision: "1" };
const sync = appStoreScreenshotSync(false);
const localizations = LANGUAGES.map((label) => ({
  id: store.localizations[label]!,
  label,
  localeCode: label,
}));
/**
 * Summed up by draw while the plan is being built, so it is complete only after buildPlan has
 * resolved.
 */
let bytes = 0;
const plan = await sync.buildPlan({
  appId: store.appId,
  targets: [uploadTarget({ localizations })],
  document,
  // Target and localization don't matter to the picture: each call draws a new set of noise and
  // needs only the session to store it in.
  render: (_target, _localization, sessionId) => draw(sessionId),
});

/**
 * One buffer of the average size serves the plain uploads. If the drawn files come to 200,000,000
 * bytes, it has 2,000,000, so both sides send as much in total.
 */
const picture = Buffer.alloc(Math.round(bytes / COUNT), 1);
const { token } = createAppStoreConnectAuth(async () => store.credentials);
const times = { bytes: 0, plain: 0, synced: 0 };
// Held over the whole loop, because the plan is applied one set at a time, and released after the
// last.
sync.retainPlan(plan.id);
// In turn, so that what else the machine does weighs on all.
for (const { id, localizationId } of plan.sets) {
  times.bytes += await timed(async () => {
    // Nobody expects them at this address: the store reads them to the end and refuses.
    for (let count = 0; count < PER_SET; count += 1) await send(`${store.uploadUrl}/upload/none`);
  });
  times.plain += await timed(() => uploadPlainly(localizationId));
  times.synced += await timed(async () => {
    // Only this one set is applied, so the first result is its own. The document handed back is
    // the one the plan was built from, and so counts as unchanged.
    const { sets } = await sync.apply({
      planId: plan.id,
      setIds: new Set([id]),
      currentDocument: async () => document,
    });
    const { state, error = Wording.of("") } = sets[0]!;
    // A failed upload ends the run, since its shorter time would flatter the sync.
    if (state !== "succeeded") throw new Error(`Not uploaded: ${Wording.english(error)}`);
  });
}
await sync.releasePlan(plan.id);

const ratio = times.synced / times.plain;
const seconds = (time: number) => `${(time / 1000).toFixed(1)} s`;
console.log(`${COUNT} screenshots of ${(picture.length / 1e6).toFixed(1)} MB, one after another:`);
console.log(`  the bytes alone  ${seconds(times.bytes)}`);
console.log(`  plain requests   ${seconds(times.plain)}`);
console.log(
  `  synced           ${seconds(times.synced)}, ${ratio.toFixed(2)} times the plain requests ` +
    `(at most ${LIMIT}), ${(times.synced / times.bytes).toFixed(2)} times the bytes alone`,
);
// Sets the code without leaving at once, so the store is still stopped and the folder removed.
process.exitCode = ratio > LIMIT ? 1 : 0;
store.stop();
// The upload log may still be writing.
await rm(folder, { recursive: true, maxRetries: 9 });

async function send(url: string, part: Uint8Array<ArrayBuffer> = picture): Promise<void> {
  const headers = { "Content-Type": "image/png" };
  // Reads the answer to its end, so that a request is over before the next one starts. The status
  // is left aside, because the bare uploads are meant to be refused.
  await (await fetch(url, { method: "PUT", headers, body: part })).arrayBuffer();
}

/** A set of as many screenshots, of a display type that the sync leaves alone. */
async function uploadPlainly(localizationId: string): Promise<void> {
  // Sends one JSON request and unwraps the data of the answer. The token is asked for anew each
  // time, and a refusal throws with the store's own words.
  const ask = async (method: string, address: string, data: object) => {
    const headers = {
      Authorization: `Bearer ${await token()}`,
      "Content-Type": "application/json",
    };
    const body = JSON.stringify({ data });
    const answer = await fetch(store.url + address, { method, headers, body });
    if (!answer.ok) throw new Error(await answer.text());
    return ((await answer.json()) as { data: ASCAppScreenshot }).data;
  };
  const localization = { type: "appStoreVersionLocalizations", id: localizationId };
  // The set has to exist first, as each screenshot is reserved under its id.
  const set = await ask("POST", "/v1/appScreenshotSets", {
    type: "appScreenshotSets",
    attributes: { screenshotDisplayType: "APP_IPHONE_65" },
    relationships: { appStoreVersionLocalization: { data: localization } },
  });
  const type = "appScreenshots";
  for (let count = 0; count < PER_SET; count += 1) {
    // The size reserved is that of the shared picture, so the offsets and lengths the store
    // answers with fit into it.
    const { id, attributes } = await ask("POST", "/v1/appScreenshots", {
      type,
      attributes: { fileName: `${count}.png`, fileSize: picture.length },
      relationships: { appScreenshotSet: { data: { type: "appScreenshotSets", id: set.id } } },
    });
    for (const { url, offset, length } of attributes.uploadOperations ?? []) {
      // A view on the picture, not a copy: offset 1,000,000 and length 500,000 send the bytes from
      // 1,000,000 up to, but not including, 1,500,000.
      await send(url, picture.subarray(offset, offset + length));
    }
    const committed = { uploaded: true, sourceFileChecksum: "" };
    await ask("PATCH", `/v1/appScreenshots/${id}`, { type, id, attributes: committed });
  }
}

async function draw(sessionId: string): Promise<ASCLocalScreenshot[]> {
  const drawn: ASCLocalScreenshot[] = [];
  for (let index = 0; index < PER_SET; index += 1) {
    // Random bytes leave deflate next to nothing to gain, so the size of the file follows from the
    // dimensions alone.
    const noise = randomFillSync(new Uint8Array(SIZE.width * SIZE.height * 4));
    const image = await pngImage(noise, SIZE.width, SIZE.height);
    const file = await unwrapped(host.appStoreConnect.storeScreenshot(sessionId, image));
    bytes += file.fileSize;
    const fileName = `${index + 1}.png`;
    // The index counts from 0 and the file names from 1, so the first screenshot is 1.png.
    drawn.push({ id: file.id, index, fileName, file, checksum: file.md5, ...SIZE });
  }
  return drawn;
}
