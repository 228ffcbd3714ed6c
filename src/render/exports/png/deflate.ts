import { zlibSync } from "fflate";

/** Parts of the bytes, one of every sixteen, tell what the rest holds. */
const SAMPLED = 16;
const PART_BYTES = 1 << 15;
/** The grain of photos doesn't shrink to less; the flat colours and gradients of most do. */
const GRAINY = 0.12;

/**
 * As a zlib stream; the same bytes always give the same one. The browser packs flat colours best, but
 * searches the grain of a photo for ten times as long, in vain.
 */
export async function deflate(bytes: Uint8Array<ArrayBuffer>): Promise<Uint8Array> {
  if (isGrainy(bytes)) return packFast(bytes);
  const packed = new Blob([bytes]).stream().pipeThrough(new CompressionStream("deflate"));
  return new Uint8Array(await new Response(packed).arrayBuffer());
}

function isGrainy(bytes: Uint8Array): boolean {
  let sampled = 0;
  let packed = 0;
  for (let at = 0; at < bytes.length; at += SAMPLED * PART_BYTES) {
    const part = bytes.subarray(at, at + PART_BYTES);
    sampled += part.length;
    packed += packFast(part).length;
  }
  return packed > GRAINY * sampled;
}

function packFast(bytes: Uint8Array): Uint8Array {
  return zlibSync(bytes, { level: 1, mem: 8 });
}
