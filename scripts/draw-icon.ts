/**
 * Draws the application's icon from the mark of its logo, three screenshots that share one picture,
 * into resources/icon: `npx tsx scripts/draw-icon.ts`
 */
import { writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { inflateSync } from "node:zlib";
import { encodePng } from "./encodePng.ts";
import { openBrowser } from "./openBrowser.ts";

/**
 * Each size becomes a PNG of its own; those that are in ICO_SIZES too also go into icon.ico, so
 * 128, 512 and 1024 stay out of it.
 */
const SIZES = [16, 20, 24, 32, 40, 48, 64, 128, 256, 512, 1024];
/** What Windows looks for in an icon file. */
const ICO_SIZES = new Set([16, 20, 24, 32, 40, 48, 64, 256]);
const VECTOR_SIZE = 1024;

const folder = fileURLToPath(new URL("../resources/icon/", import.meta.url));

/** Frames and gaps are whole pixels at every size, so that small icons stay sharp. */
function icon(size: number): string {
  // At size 16 the gap is 1, the frame floor(13 / 3) = 4, the width 14 and the left margin 1.
  const gap = Math.max(1, Math.round(size / 16));
  const frame = Math.floor((size - 3 * gap) / 3);
  const width = 3 * frame + 2 * gap;
  const left = Math.floor((size - width) / 2);
  // Halving, rounding and doubling keeps the height even, so that top is whole for an even size:
  // 14 * 0.87 = 12.18 gives 12, and top is 2.
  const height = 2 * Math.round((width * 0.87) / 2);
  const top = (size - height) / 2;
  const radius = Math.max(1, frame * 0.24);
  const frames = [0, 1, 2].map(
    (index) =>
      `<rect x="${left + index * (frame + gap)}" y="${top}" width="${frame}" height="${height}" rx="${radius}"/>`,
  );
  // The hill's path is drawn on a grid of 25 by 22, stretched here to the three frames together
  // and raised by two grid units. Its foot at 26 then lies at 24, still below the frames, so no
  // gap shows under it.
  const hill = `translate(${left} ${top - (2 * height) / 22}) scale(${width / 25} ${height / 22})`;
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size} ${size}" width="${size}" height="${size}"><defs><linearGradient id="sky" x1="0" y1="0" x2="1" y2="1"><stop stop-color="#6a8dff"/><stop offset="1" stop-color="#7a3fe0"/></linearGradient><linearGradient id="hill" x1="0" y1="0" x2="1" y2="1"><stop stop-color="#dbe3ff"/><stop offset="1" stop-color="#bfa9ff"/></linearGradient><clipPath id="frames">${frames.join("")}</clipPath></defs><g clip-path="url(#frames)"><rect x="${left}" y="${top}" width="${width}" height="${height}" fill="url(#sky)"/><path transform="${hill}" d="M0 18C6 10 9 10 13 14S20 18 25 8V26H0Z" fill="url(#hill)"/></g></svg>\n`;
}

/** The pictures behind a directory that tells their sizes and places. */
function ico(pictures: readonly (readonly [size: number, png: Buffer])[]): Buffer {
  // Six bytes of header and sixteen for each picture: with three pictures the first PNG starts at
  // byte 54.
  const header = Buffer.alloc(6 + 16 * pictures.length);
  header.writeUInt16LE(1, 2);
  header.writeUInt16LE(pictures.length, 4);
  let offset = header.length;
  for (const [index, [size, png]] of pictures.entries()) {
    const at = 6 + 16 * index;
    // A side of 256 is written as 0.
    header.writeUInt8(size % 256, at);
    header.writeUInt8(size % 256, at + 1);
    header.writeUInt16LE(1, at + 4);
    header.writeUInt16LE(32, at + 6);
    header.writeUInt32LE(png.length, at + 8);
    // Places count from the start of the file, so the PNGs must follow in the order of their
    // entries, without padding.
    header.writeUInt32LE(offset, at + 12);
    offset += png.length;
  }
  return Buffer.concat([header, ...pictures.map(([, png]) => png)]);
}

const browser = await openBrowser();
const page = await browser.openPage();
// This has to run before the loop, whose calls in the page need pixelsOf on globalThis.
await page.evaluate(`import("/scripts/pagePixels.ts")`);
const pictures: (readonly [number, Buffer])[] = [];
for (const size of SIZES) {
  const address = `data:image/svg+xml;base64,${Buffer.from(icon(size)).toString("base64")}`;
  const deflated = await page.evaluate((picture) => globalThis.pixelsOf(picture), address);
  const png = encodePng(inflateSync(deflated), size, size);
  writeFileSync(`${folder}icon-${size}.png`, png);
  pictures.push([size, png]);
}
await browser.close();
writeFileSync(`${folder}icon.svg`, icon(VECTOR_SIZE));
// The filter also keeps out 512 and 1024, whose sides would be written as 0 just like 256.
writeFileSync(`${folder}icon.ico`, ico(pictures.filter(([size]) => ICO_SIZES.has(size))));
