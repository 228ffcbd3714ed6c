import { Readable } from "node:stream";
import { pipeline } from "node:stream/promises";
import { setImmediate as nextTurn } from "node:timers/promises";
import { crc32, createDeflate } from "node:zlib";
import { filterRow } from "#shared/png/filterRow.ts";
import type { PngPixels } from "#shared/EncodedImage.ts";

type Pixels = PngPixels["rgba"];

const SIGNATURE = Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]);
const TRUECOLOUR = 2;
const STRIP_BYTES = 1 << 20;
const STRIPS_AHEAD = 4;
/** How much is filtered in one turn of the event loop: a fraction of a millisecond. */
const TURN_BYTES = 1 << 17;

/**
 * An 8-bit RGB PNG of RGBA pixels, without their alpha: the App Store refuses screenshots that have
 * an alpha channel. The same pixels always give the same bytes, since uploads compare checksums.
 */
export async function encodeRgbPng(rgba: Pixels, width: number, height: number): Promise<Buffer> {
  if (rgba.length !== width * height * 4) {
    throw new Error("Pixel buffer doesn't match the image size");
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, TRUECOLOUR, 0, 0, 0], 8);
  // Strips are filtered here while those before them are deflated on another thread.
  const imageData = await pipeline(
    Readable.from(filteredStrips(rgba, width, height), { highWaterMark: STRIPS_AHEAD }),
    createDeflate({ level: 6, chunkSize: STRIP_BYTES }),
    collect,
  );
  return Buffer.concat([
    SIGNATURE,
    ...chunk("IHDR", [header]),
    ...chunk("IDAT", imageData),
    ...chunk("IEND", []),
  ]);
}

async function* filteredStrips(rgba: Pixels, width: number, height: number) {
  const stride = width * 4;
  const rowBytes = width * 3 + 1;
  const rowsPerStrip = Math.ceil(STRIP_BYTES / rowBytes);
  const rowsPerTurn = Math.ceil(TURN_BYTES / rowBytes);
  let above: Pixels = new Uint8Array(stride);
  for (let first = 0; first < height; first += rowsPerStrip) {
    const strip = new Uint8Array(Math.min(rowsPerStrip, height - first) * rowBytes);
    for (let at = 0, row = first; at < strip.length; at += rowBytes, row++) {
      const pixels = rgba.subarray(row * stride, (row + 1) * stride);
      filterRow(pixels, above, strip, at);
      above = pixels;
      if (row % rowsPerTurn === 0) await nextTurn();
    }
    yield strip;
  }
}

async function collect(parts: AsyncIterable<Buffer>): Promise<Buffer[]> {
  const collected: Buffer[] = [];
  for await (const part of parts) collected.push(part);
  return collected;
}

function chunk(type: string, data: readonly Buffer[]): Buffer[] {
  const head = Buffer.alloc(8);
  head.writeUInt32BE(data.reduce((length, part) => length + part.length, 0));
  head.write(type, 4, "latin1");
  const checksum = Buffer.alloc(4);
  checksum.writeUInt32BE(data.reduce((crc, part) => crc32(part, crc), crc32(head.subarray(4))));
  return [head, ...data, checksum];
}
