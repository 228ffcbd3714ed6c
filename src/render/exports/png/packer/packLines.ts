/**
 * Packs the lines of a PNG file. It is compiled to WebAssembly by scripts/build-png-packer.ts: that
 * is fast from the first picture on, while JavaScript would be compiled anew in each worker.
 */
import { findRepetitions, forgetPlaces } from "./findRepetitions.ts";
import { REACH, writeBlock } from "./writeBlock.ts";
import { dropBits, fillByte, writeBits, writeTo, writtenUpTo } from "./writeBits.ts";

/** What is packed at a time, in bytes. */
const BLOCK = 1 << 18;
/** No canvas is wider. */
const MOST_COLUMNS = 65535;
const UP_FILTER = 2;

/** RGBA, the last line of the block before in front. */
const pixels = new StaticArray<u8>(4 * MOST_COLUMNS + (BLOCK / 3) * 4);
/** What was packed last, as far back as repetitions reach, and the block. */
const lines = new StaticArray<u8>(REACH + BLOCK);
const packed = new StaticArray<u8>(2 * BLOCK);

let columns: i32 = 0;
/** How many bytes of the picture's lines are packed. */
let position: i32 = 0;
/** How many of them `lines` begins with. */
let kept: i32 = 0;
let sum: u32 = 1;
let sumOfSums: u32 = 0;

export function startPicture(width: i32): void {
  columns = width;
  position = 0;
  kept = 0;
  sum = 1;
  sumOfSums = 0;
  // The first line has nothing above it.
  memory.fill(changetype<usize>(pixels), 0, 4 * columns);
  forgetPlaces();
  dropBits();
}

export function linesAtOnce(): i32 {
  return BLOCK / (3 * columns + 1);
}

/** Where the pixels of the next lines are expected. */
export function pixelsAt(): usize {
  return changetype<usize>(pixels) + 4 * columns;
}

export function packedAt(): usize {
  return changetype<usize>(packed);
}

/** Packs the lines at `pixelsAt`; how many bytes are at `packedAt` then. */
export function packLines(count: i32, isLast: bool): i32 {
  writeTo(packedAt());
  if (position === 0) writeBits(0x0178, 16);
  const length = count * (3 * columns + 1);
  filterLines(count);
  addToChecksum(changetype<usize>(lines) + kept, length);
  // The place that the picture's first byte would have, if all of it lay there.
  const origin = changetype<usize>(lines) + kept - position;
  findRepetitions(origin, position, position + length);
  writeBlock(isLast);
  if (isLast) {
    fillByte();
    writeBits(bswap((sumOfSums << 16) | sum), 32);
  }
  const end = kept + length;
  kept = min(end, REACH);
  memory.copy(changetype<usize>(lines), changetype<usize>(lines) + end - kept, kept);
  position += length;
  return i32(writtenUpTo() - packedAt());
}

/** Leaves of each colour what it has more than the one above: in most pictures nearly nothing. */
function filterLines(count: i32): void {
  const stride = 4 * columns;
  const start = pixelsAt();
  const end = start + count * stride;
  let to = changetype<usize>(lines) + kept;
  for (let line = start; line < end; line += stride) {
    store<u8>(to++, UP_FILTER);
    for (let from = line; from < line + stride; from += 4) {
      const above = from - stride;
      store<u8>(to++, load<u8>(from) - load<u8>(above));
      store<u8>(to++, load<u8>(from, 1) - load<u8>(above, 1));
      store<u8>(to++, load<u8>(from, 2) - load<u8>(above, 2));
    }
  }
  memory.copy(changetype<usize>(pixels), end - stride, stride);
}

/** As many bytes as can be summed up before the sums must be cut. */
const SUMMED_AT_ONCE = 5552;
const CHECKSUM_BASE = 65521;

function addToChecksum(start: usize, length: i32): void {
  const end = start + length;
  for (let at = start; at < end;) {
    const stop = min(at + SUMMED_AT_ONCE, end);
    for (; at < stop; at++) {
      sum += load<u8>(at);
      sumOfSums += sum;
    }
    sum %= CHECKSUM_BASE;
    sumOfSums %= CHECKSUM_BASE;
  }
}
