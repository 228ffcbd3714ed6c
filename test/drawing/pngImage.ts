import { promisify } from "node:util";
import { crc32, deflate } from "node:zlib";
import type { EncodedImage } from "#shared/EncodedImage.ts";

const RGB_OF_8_BITS = [8, 2, 0, 0, 0];

/**
 * Red, green, blue and alpha of each pixel as a file like those that the page hands to the host. The
 * page's own encoder needs a browser.
 */
export async function pngImage(
  rgba: ArrayLike<number>,
  width = 1,
  height = 1,
): Promise<EncodedImage> {
  // Each line begins with a 0: it isn't filtered.
  const lines = Buffer.alloc(height * (1 + 3 * width));
  for (let pixel = 0; pixel < width * height; pixel += 1) {
    const at = 3 * pixel + Math.floor(pixel / width) + 1;
    for (let colour = 0; colour < 3; colour += 1) lines[at + colour] = rgba[4 * pixel + colour]!;
  }
  const bytes = Buffer.concat([
    Buffer.from("\x89PNG\r\n\x1a\n", "latin1"),
    chunk("IHDR", Buffer.from([...number(width), ...number(height), ...RGB_OF_8_BITS])),
    chunk("IDAT", await promisify(deflate)(lines)),
    chunk("IEND", Buffer.of()),
  ]);
  return { format: "png", bytes: new Uint8Array(bytes) };
}

function chunk(type: string, data: Buffer): Buffer {
  const content = Buffer.concat([Buffer.from(type), data]);
  return Buffer.concat([number(data.length), content, number(crc32(content))]);
}

function number(value: number): Buffer {
  const bytes = Buffer.alloc(4);
  bytes.writeUInt32BE(value);
  return bytes;
}
