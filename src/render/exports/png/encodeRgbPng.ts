import { crc32 } from "./crc32.ts";
import { deflate } from "./deflate.ts";
import { filterRow } from "./filterRow.ts";

const SIGNATURE = Uint8Array.of(137, 80, 78, 71, 13, 10, 26, 10);
const TRUECOLOUR = 2;

/** An 8-bit RGB PNG file of opaque pixels. The same pixels always give the same bytes. */
export async function encodeRgbPng(pixels: ImageData): Promise<Uint8Array<ArrayBuffer>> {
  const header = new Uint8Array(13);
  const view = new DataView(header.buffer);
  view.setUint32(0, pixels.width);
  view.setUint32(4, pixels.height);
  header.set([8, TRUECOLOUR, 0, 0, 0], 8);
  return joined([
    SIGNATURE,
    ...chunk("IHDR", header),
    ...chunk("IDAT", await deflate(filtered(pixels))),
    ...chunk("IEND", new Uint8Array()),
  ]);
}

/** The colours of the pixels, line by line, as they pack best. */
function filtered({ data, width, height }: ImageData): Uint8Array<ArrayBuffer> {
  const lineBytes = width * 3 + 1;
  const lines = new Uint8Array(height * lineBytes);
  let above: Uint8Array | Uint8ClampedArray = new Uint8Array(width * 4);
  for (let y = 0; y < height; y++) {
    const line = data.subarray(y * width * 4, (y + 1) * width * 4);
    filterRow(line, above, lines, y * lineBytes);
    above = line;
  }
  return lines;
}

function chunk(type: string, data: Uint8Array): Uint8Array[] {
  const head = new Uint8Array(8);
  new DataView(head.buffer).setUint32(0, data.length);
  head.set(new TextEncoder().encode(type), 4);
  const checksum = new Uint8Array(4);
  new DataView(checksum.buffer).setUint32(0, crc32(data, crc32(head.subarray(4))));
  return [head, data, checksum];
}

function joined(parts: readonly Uint8Array[]): Uint8Array<ArrayBuffer> {
  const whole = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
  let at = 0;
  for (const part of parts) {
    whole.set(part, at);
    at += part.length;
  }
  return whole;
}
