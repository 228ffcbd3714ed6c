/** Where the next whole byte goes. */
let place: usize = 0;
/** Bits that fill no byte yet, the first one lowest. */
let waiting: u64 = 0;
let count: i32 = 0;

export function writeTo(start: usize): void {
  place = start;
}

/** Bits may be left of a picture that was given up. */
export function dropBits(): void {
  waiting = 0;
  count = 0;
}

export function writtenUpTo(): usize {
  return place;
}

/** Writes the lowest bits of a number, at most 32. Up to seven bytes after them are overwritten. */
export function writeBits(bits: u32, length: i32): void {
  waiting |= u64(bits) << count;
  count += length;
  store<u64>(place, waiting);
  place += count >> 3;
  waiting >>= count & ~7;
  count &= 7;
}

/** The rest of the last byte stays empty. */
export function fillByte(): void {
  writeBits(0, (8 - count) & 7);
}
