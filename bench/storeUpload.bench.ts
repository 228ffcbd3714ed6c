/** Uploading 100 screenshots of 2 MB in a sync, beside bare posts of the same bytes. */
import { randomFillSync } from "node:crypto";
import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import type { ASCLocalScreenshot } from "#domain/appStoreConnect/screenshotSync/ASCLocalScreenshot.ts";
import { registerStoreHandlers } from "#host/handlers/registerStoreHandlers.ts";
import { appStoreScreenshotSync } from "#page/lib/appStoreConnect/appStoreScreenshotSync.ts";
import { unwrapped } from "#page/lib/appStoreConnect/unwrapped.ts";
import { ScriptedShell } from "#test/ScriptedShell.ts";
import { fetchFromStandIns } from "#test/stores/fetchFromStandIns.ts";
import { uploadTarget } from "#test/stores/screenshotSets.ts";
import { startStoreBehindLine } from "./support/storeBehindLine.ts";
import { timed } from "./support/times.ts";

/** 100 Mbit/s. */
const BYTES_PER_SECOND = 12_500_000;
const LANGUAGES = ["en-US", "de-DE", "fr-FR", "it", "ja", "ko", "nl-NL", "pl", "sv", "tr"];
const PER_SET = 10;
const COUNT = LANGUAGES.length * PER_SET;
/** Of noise, which takes 2 MB as a PNG. */
const SIZE = { width: 816, height: 816 };
const LIMIT = 1.3;

const store = await startStoreBehindLine(BYTES_PER_SECOND, LANGUAGES);
const folder = await mkdtemp(path.join(tmpdir(), "zentarro-"));
const host = await connectHost();
Object.assign(globalThis, { host });

const document = { projectId: "project", modifiedAt: 0, revision: "1" };
const sync = appStoreScreenshotSync(false);
const localizations = LANGUAGES.map((label) => ({
  id: store.localizations[label]!,
  label,
  localeCode: label,
}));
let bytes = 0;
const plan = await sync.buildPlan({
  appId: store.appId,
  targets: [uploadTarget({ localizations })],
  document,
  render: (_target, _localization, sessionId) => draw(sessionId),
});

const picture = Buffer.alloc(Math.round(bytes / COUNT), 1);
let bare = 0;
let synced = 0;
sync.retainPlan(plan.id);
// In turn, so that what else the machine does weighs on both.
for (const { id } of plan.sets) {
  bare += await timed(async () => {
    for (let count = 0; count < PER_SET; count += 1) {
      // Nobody expects it at this address: the store reads it to the end and refuses.
      const url = `${store.uploadUrl}/upload/none`;
      await (await fetch(url, { method: "PUT", body: picture })).arrayBuffer();
    }
  });
  synced += await timed(async () => {
    const { sets } = await sync.apply({
      planId: plan.id,
      setIds: new Set([id]),
      currentDocument: async () => document,
    });
    if (sets[0]?.state !== "succeeded") throw new Error(`Not uploaded: ${sets[0]?.error}`);
  });
}
await sync.releasePlan(plan.id);

console.log(`${COUNT} screenshots of ${(picture.length / 1e6).toFixed(1)} MB, one after another:`);
console.log(`  bare posts  ${(bare / 1000).toFixed(1)} s`);
console.log(
  `  synced      ${(synced / 1000).toFixed(1)} s, ` +
    `${(synced / bare).toFixed(2)} times the bare posts (at most ${LIMIT})`,
);
process.exitCode = synced / bare > LIMIT ? 1 : 0;
store.stop();
// The upload log may still be writing.
await rm(folder, { recursive: true, maxRetries: 9 });

/** The host's services as the page has them, with the store's credentials. */
async function connectHost() {
  const shell = new ScriptedShell(folder);
  registerStoreHandlers(shell, {
    fetch: fetchFromStandIns({ appStoreConnect: store.url }),
    cipher: {
      isAvailable: async () => true,
      encrypt: async (text) => Buffer.from(text),
      decrypt: async (encrypted) => Buffer.from(encrypted).toString(),
    },
  });
  const { host: services } = shell.openWindow();
  const { issuerId, keyId, privateKeyPem } = store.credentials;
  await services.appStoreConnect.setIdentifiers(issuerId, keyId);
  const keyFile = path.join(folder, "key.p8");
  await writeFile(keyFile, privateKeyPem);
  shell.answers.push([keyFile]);
  await services.appStoreConnect.importKey();
  return services;
}

async function draw(sessionId: string): Promise<ASCLocalScreenshot[]> {
  const drawn: ASCLocalScreenshot[] = [];
  for (let index = 0; index < PER_SET; index += 1) {
    const rgba = randomFillSync(new Uint8Array(SIZE.width * SIZE.height * 4));
    const image = { format: "png", ...SIZE, rgba } as const;
    const file = await unwrapped(host.appStoreConnect.storeScreenshot(sessionId, image));
    bytes += file.fileSize;
    const fileName = `${index + 1}.png`;
    drawn.push({ id: file.id, index, fileName, file, checksum: file.md5, ...SIZE });
  }
  return drawn;
}
