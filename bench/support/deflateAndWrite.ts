import { readFile, writeFile } from "node:fs/promises";
import path from "node:path";
import { promisify } from "node:util";
import { deflate, inflateSync } from "node:zlib";

const deflated = promisify(deflate);
/** As many as Node.js deflates side by side. */
const AT_ONCE = 4;

/**
 * The least that PNG files cost, whoever writes them: their pixels, deflated on every core and
 * written. In milliseconds.
 */
export async function deflateAndWrite(
  pngFiles: readonly string[],
  folder: string,
): Promise<number> {
  const pixels = await Promise.all(
    pngFiles.map(async (file) => inflateSync(content(await readFile(file)))),
  );
  const start = performance.now();
  const left = [...pixels.entries()];
  await Promise.all(
    Array.from({ length: AT_ONCE }, async () => {
      for (let next = left.shift(); next; next = left.shift()) {
        const [index, bytes] = next;
        await writeFile(path.join(folder, `${index}.bin`), await deflated(bytes, { level: 6 }));
      }
    }),
  );
  return performance.now() - start;
}

/** The data of a PNG file's image chunks. */
function content(png: Buffer): Buffer {
  const parts: Buffer[] = [];
  for (let at = 8; at < png.length;) {
    const length = png.readUInt32BE(at);
    if (png.toString("latin1", at + 4, at + 8) === "IDAT") {
      parts.push(png.subarray(at + 8, at + 8 + length));
    }
    at += length + 12;
  }
  return Buffer.concat(parts);
}
