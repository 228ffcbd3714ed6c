/**
 * Draws the pictures of the device frames into resources/device-frames, from the catalog and the
 * drawings beside this script: `npx tsx scripts/draw-device-frames.ts [part of a name]...`
 */
import { mkdirSync, writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { inflateSync } from "node:zlib";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { encodePng } from "./encodePng.ts";
import { openBrowser } from "./openBrowser.ts";

const PAGES = 3;
const folder = fileURLToPath(new URL("../resources/device-frames/", import.meta.url));
const wanted = process.argv.slice(2);

/** A landscape frame shows the upright picture where the device has one. */
const frames = DeviceFrameCatalog.allFrames.filter(
  ({ id, imageName }) =>
    id === imageName && (wanted.length === 0 || wanted.some((part) => id.includes(part))),
);

mkdirSync(folder, { recursive: true });
const browser = await openBrowser();
await Promise.all(
  Array.from({ length: PAGES }, async () => {
    const page = await browser.openPage();
    await page.evaluate(`import("/scripts/draw-device-frames/page.ts")`);
    for (let frame = frames.shift(); frame; frame = frames.shift()) {
      const deflated = await page.evaluate((id) => globalThis.drawFramePixels(id), frame.id);
      const { frameWidth, frameHeight } = frame.spec;
      const pixels = inflateSync(deflated);
      const png = encodePng(pixels, frameWidth, frameHeight);
      writeFileSync(`${folder}${frame.id}.png`, png);
      console.log(`${frame.id}.png: ${Math.ceil(png.length / 1024)} KB`);
    }
  }),
);
await browser.close();
