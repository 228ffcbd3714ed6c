/**
 * Draws every device frame as the canvas does, in small, into resources/device-thumbnails:
 * `npx tsx scripts/draw-device-thumbnails.ts`
 */
import { mkdirSync, rmSync, writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { inflateSync } from "node:zlib";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { encodePng } from "./encodePng.ts";
import { openBrowser } from "./openBrowser.ts";

const folder = fileURLToPath(new URL("../resources/device-thumbnails/", import.meta.url));

// Emptying the folder first keeps pictures of frames that have left the catalog from staying
// behind.
rmSync(folder, { recursive: true, force: true });
mkdirSync(folder, { recursive: true });
const browser = await openBrowser();
const page = await browser.openPage();
// The import runs in the page and defines `drawThumbnailPixels` there, so it must finish before
// the loop calls it.
await page.evaluate(`import("/scripts/draw-device-thumbnails/page.ts")`);
for (const { id } of DeviceFrameCatalog.allFrames) {
  const { pixels, width, height } = await page.evaluate(
    (frameId) => globalThis.drawThumbnailPixels(frameId),
    id,
  );
  // The pixels arrive deflated and without a header, so the PNG needs the size sent along with
  // them.
  writeFileSync(`${folder}${id}.png`, encodePng(inflateSync(pixels), width, height));
}
await browser.close();
