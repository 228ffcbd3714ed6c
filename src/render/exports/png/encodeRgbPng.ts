/*
 * Turns RGBA pixels into a complete PNG in memory. The packer compresses the lines block by block,
 * each block becomes an IDAT chunk of its own, and the pieces are copied into one array only at
 * the end.
 */
import { crc32 } from "./crc32.ts";
import { loadPacker } from "./loadPacker.ts";

const SIGNATURE = Uint8Array.of(137, 80, 78, 71, 13, 10, 26, 10);
const TRUECOLOUR = 2;

/** An 8-bit RGB PNG file of opaque pixels. The same pixels always give the same bytes. */
export async function encodeRgbPng(pixels: ImageData): Promise<Uint8Array<ArrayBuffer>> {
  const header = new Uint8Array(13);
  const view = new DataView(header.buffer);
  view.setUint32(0, pixels.width);
  view.setUint32(4, pixels.height);
  header.set([8, TRUECOLOUR, 0, 0, 0], 8);
  const packed = await packedLines(pixels);
  return joined([
    SIGNATURE,
    ...chunk("IHDR", header),
    ...packed.flatMap((part) => chunk("IDAT", part)),
    ...chunk("IEND", new Uint8Array()),
  ]);
}

/** One zlib stream, cut into parts. */
async function packedLines({ data, width, height }: ImageData): Promise<Uint8Array[]> {
  const packer = await loadPacker();
  const memory = new Uint8Array(packer.memory.buffer);
  const parts: Uint8Array[] = [];
  // Nothing is awaited from here on, so another call can't start its picture in the shared packer
  // before this one is done.
  packer.startPicture(width);
  for (let line = 0, next = 0; line < height; line = next) {
    // At 1000 columns 87 lines fit into a block, so 200 lines go as 87, 87 and 26.
    next = Math.min(height, line + packer.linesAtOnce());
    memory.set(data.subarray(line * width * 4, next * width * 4), packer.pixelsAt());
    const length = packer.packLines(next - line, next === height);
    // Copied out, since the next block is packed to the same place.
    parts.push(memory.slice(packer.packedAt(), packer.packedAt() + length));
  }
  return parts;
}

function chunk(type: string, data: Uint8Array): Uint8Array[] {
  const head = new Uint8Array(8);
  new DataView(head.buffer).setUint32(0, data.length);
  head.set(new TextEncoder().encode(type), 4);
  const checksum = new Uint8Array(4);
  // Covers the type and the data but not the length; the type's sum is carried on into the data.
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
