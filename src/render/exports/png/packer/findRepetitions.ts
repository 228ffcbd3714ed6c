import { addByte, addRepetition, LONGEST, REACH } from "./writeBlock.ts";

/** How many earlier places are looked at; more take longer, and save little. */
const MOST_TRIED = 4;
/** A repetition that is as long is taken at once; a shorter one only if the next byte has no longer. */
const LONG = 16;
const SHORTEST = 4;
const HASH_BITS = 15;

/** The last place in the picture by the hash of the four bytes there, and the one before each. */
const newest = new StaticArray<i32>(1 << HASH_BITS);
const older = new StaticArray<i32>(REACH);
let foundAt: i32 = 0;

/** Begins another picture. */
export function forgetPlaces(): void {
  newest.fill(-REACH - 1);
}

/**
 * Adds the bytes from one place of the picture to another to the block, those that stood shortly
 * before as repetitions.
 *
 * @param origin where in memory the picture's first byte would be
 */
export function findRepetitions(origin: usize, start: i32, end: i32): void {
  // The last bytes are too few to be read four at a time.
  const last = end - 8;
  let at = start;
  while (at < last) {
    let length = longestSame(origin, at, end, SHORTEST - 1);
    if (length < SHORTEST) {
      addByte(load<u8>(origin + at++));
      continue;
    }
    let same = foundAt;
    let known = at + 1;
    while (length < LONG && known < last) {
      const next = longestSame(origin, known++, end, length);
      if (next === length) break;
      addByte(load<u8>(origin + at++));
      length = next;
      same = foundAt;
    }
    addRepetition(length, at - same);
    at += length;
    for (const stop = min(at, last); known < stop; known++) remember(origin, known);
  }
  while (at < end) addByte(load<u8>(origin + at++));
}

/** Notes the place; the last one before it whose bytes have the same hash. */
function remember(origin: usize, at: i32): i32 {
  const hash = (load<u32>(origin + at) * 0x9e3779b1) >>> (32 - HASH_BITS);
  const before = newest[hash];
  newest[hash] = at;
  older[at & (REACH - 1)] = before;
  return before;
}

/** How many bytes are the same as at `foundAt`; `least` if no more are. */
function longestSame(origin: usize, at: i32, end: i32, least: i32): i32 {
  const most = min(LONGEST, end - at);
  const start = load<u32>(origin + at);
  let longest = least;
  let other = remember(origin, at);
  for (let tried = 0; tried < MOST_TRIED && at - other <= REACH; tried++) {
    if (
      load<u32>(origin + other) === start &&
      load<u8>(origin + other + longest) === load<u8>(origin + at + longest)
    ) {
      const length = sameBytes(origin + at, origin + other, most);
      if (length > longest) {
        longest = length;
        foundAt = other;
      }
    }
    const before = older[other & (REACH - 1)];
    // Its place was taken by a later one since.
    if (before >= other) break;
    other = before;
  }
  return longest;
}

function sameBytes(here: usize, there: usize, most: i32): i32 {
  for (let length = SHORTEST; length < most; length += 8) {
    const difference = load<u64>(here + length) ^ load<u64>(there + length);
    if (difference !== 0) return min(most, length + i32(ctz(difference) >> 3));
  }
  return most;
}
