/** Writing screenshots as PNG on the host, beside deflate alone on the same bytes. */
import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { monitorEventLoopDelay } from "node:perf_hooks";
import { promisify } from "node:util";
import { deflate, inflateSync } from "node:zlib";
import { encodeRgbPng } from "#host/exports/encodeRgbPng.ts";
import { beginExport, finishExport, writeExportFile } from "#host/exports/exportSessions.ts";
import { median, timed } from "./support/times.ts";

const WIDTH = 1290;
const HEIGHT = 2796;
const SCREENSHOTS = 20;

const rgba = screenshot();
/**
 * A PNG begins with a signature of 8 bytes and a header chunk of 25, so the next chunk has its
 * length at 33 and its data from 41. Reading the rows back below relies on all image data being in
 * that one chunk.
 */
const png = await encodeRgbPng(rgba, WIDTH, HEIGHT);
// The picture's rows as they are before compression.
const rows = inflateSync(png.subarray(41, 41 + png.readUInt32BE(33)));
const deflateAlone = (): Promise<Buffer> => promisify(deflate)(rows, { level: 6 });

const encode = (): Promise<Buffer> => encodeRgbPng(rgba, WIDTH, HEIGHT);
const [alone, written] = await medians(15, deflateAlone, encode);

const delay = monitorEventLoopDelay({ resolution: 1 });
// Enabled only around these encodings, so that nothing timed before or after counts towards the
// longest delay.
delay.enable();
for (let round = 0; round < 15; round++) await encode();
delay.disable();
/**
 * The histogram counts in nanoseconds; 40,000,000 of them are 40 ms.
 */
const blocked = delay.max / 1e6;

const folder = await mkdtemp(path.join(tmpdir(), "zentarro-"));
const names = Array.from({ length: SCREENSHOTS }, (_, index) => `${index}.png`);
/**
 * Each round writes all 20 files both ways, so these medians stand for a whole export and not for
 * one screenshot.
 */
const [bare, exported] = await medians(
  3,
  async () => {
    for (const name of names) await writeFile(path.join(folder, name), await deflateAlone());
  },
  async () => {
    const { exportId } = await beginExport(folder, "Export");
    const image = { format: "png", width: WIDTH, height: HEIGHT, rgba } as const;
    for (const name of names) await writeExportFile(exportId, [name], image);
    await finishExport(exportId, true);
  },
);
await rm(folder, { recursive: true });

console.log(`A screenshot of ${WIDTH} x ${HEIGHT} as PNG, ${(png.length / 1e6).toFixed(1)} MB:`);
console.log(`  deflate alone       ${alone.toFixed(1)} ms`);
console.log(
  `  the whole PNG       ${written.toFixed(1)} ms, ${ratio(written, alone)} (at most 1.25)`,
);
console.log(`  event loop blocked  ${blocked.toFixed(1)} ms (below 40)`);
console.log(`${SCREENSHOTS} screenshots written into an export:`);
console.log(`  deflate and write   ${bare.toFixed(0)} ms`);
console.log(
  `  the export          ${exported.toFixed(0)} ms, ${ratio(exported, bare)} (at most 1.5)`,
);
// Any one limit that is missed fails the run. Exactly 1.25 or 1.5 times the yardstick still
// passes, while a block of exactly 40 ms does not.
process.exitCode = written > 1.25 * alone || blocked >= 40 || exported > 1.5 * bare ? 1 : 0;

function ratio(time: number, yardstick: number): string {
  return `${(time / yardstick).toFixed(2)} times that`;
}

/** The medians of both, taken in turns, so that whatever else the machine does slows both. */
async function medians(
  rounds: number,
  yardstick: () => Promise<unknown>,
  own: () => Promise<unknown>,
): Promise<[number, number]> {
  const yardstickTimes: number[] = [];
  const ownTimes: number[] = [];
  for (let round = 0; round < rounds; round++) {
    yardstickTimes.push(await timed(yardstick));
    ownTimes.push(await timed(own));
  }
  return [median(yardstickTimes), median(ownTimes)];
}

/** A gradient with lines of text above, and a photograph below. */
function screenshot(): Uint8Array {
  // Filling with 255 makes every pixel opaque white. The loop never writes alpha, and pixels of
  // text are skipped, so they stay white.
  const pixels = new Uint8Array(WIDTH * HEIGHT * 4).fill(255);
  // A fixed start gives the same picture in every run, which keeps the times comparable.
  let noise = 1;
  for (let y = 0, at = 0; y < HEIGHT; y++) {
    // The offset moves on in the loop's header, so that skipping a pixel of text still advances it
    // by four bytes.
    for (let x = 0; x < WIDTH; x++, at += 4) {
      noise = (noise * 1_103_515_245 + 12_345) % 2_147_483_648;
      const isText = y < 900 && y % 150 < 90 && (x * 7 + ((y * y) >> 6)) % 61 < 20;
      if (isText) continue;
      // The noise stays below 2 to the power of 31, so the shift leaves 0 to 15. Even with that
      // added, no channel passes 255 and wraps around.
      const grain = y < 1000 ? 0 : noise >> 27;
      pixels[at] = 40 + (y * 120) / HEIGHT + grain;
      pixels[at + 1] = 90 + (x * 60) / WIDTH + grain;
      pixels[at + 2] = 200 - (y * 80) / HEIGHT + grain;
    }
  }
  return pixels;
}
