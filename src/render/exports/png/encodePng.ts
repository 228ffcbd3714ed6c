import { filterRow } from "#shared/png/filterRow.ts";
import { crc32 } from "./crc32.ts";

const SIGNATURE = Uint8Array.of(137, 80, 78, 71, 13, 10, 26, 10);
const TRUECOLOUR = 2;
const STRIP_BYTES = 1 << 20;

/** An 8-bit RGB PNG file of opaque pixels. The same pixels always give the same bytes. */
export async function encodePng({
  data,
  width,
  height,
}: ImageData): Promise<Uint8Array<ArrayBuffer>> {
  const header = new Uint8Array(13);
  const view = new DataView(header.buffer);
  view.setUint32(0, width);
  view.setUint32(4, height);
  header.set([8, TRUECOLOUR, 0, 0, 0], 8);
  return joined([
    SIGNATURE,
    ...chunk("IHDR", header),
    ...chunk("IDAT", await deflated(data, width, height)),
    ...chunk("IEND", new Uint8Array()),
  ]);
}

async function deflated(
  pixels: Uint8ClampedArray,
  width: number,
  height: number,
): Promise<Uint8Array<ArrayBuffer>> {
  const stream = new CompressionStream("deflate");
  const result = new Response(stream.readable).arrayBuffer();
  const writer = stream.writable.getWriter();
  const rowBytes = width * 3 + 1;
  const rowsPerStrip = Math.ceil(STRIP_BYTES / rowBytes);
  let above: Uint8Array | Uint8ClampedArray = new Uint8Array(width * 4);
  for (let first = 0; first < height; first += rowsPerStrip) {
    const strip = new Uint8Array(Math.min(rowsPerStrip, height - first) * rowBytes);
    for (let at = 0, row = first; at < strip.length; at += rowBytes, row++) {
      const line = pixels.subarray(row * width * 4, (row + 1) * width * 4);
      filterRow(line, above, strip, at);
      above = line;
    }
    await writer.write(strip);
  }
  await writer.close();
  return new Uint8Array(await result);
}

function chunk(type: string, data: Uint8Array<ArrayBuffer>): Uint8Array<ArrayBuffer>[] {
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
