import { zlibSync } from "fflate";

/** One part of so many is enough to tell what the rest holds. */
const SAMPLED = 24;
const PART_BYTES = 1 << 14;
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

/** Whether a sample of the bytes, from all over, doesn't shrink to much less. */
function isGrainy(bytes: Uint8Array): boolean {
  const step = SAMPLED * PART_BYTES;
  const sample = new Uint8Array(Math.ceil(bytes.length / step) * PART_BYTES);
  for (let from = 0, to = 0; from < bytes.length; from += step, to += PART_BYTES) {
    sample.set(bytes.subarray(from, from + PART_BYTES), to);
  }
  return packFast(sample).length > GRAINY * sample.length;
}

function packFast(bytes: Uint8Array): Uint8Array {
  return zlibSync(bytes, { level: 1, mem: 8 });
}
