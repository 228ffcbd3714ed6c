import { assignCodes, chooseLengths } from "./prefixCode.ts";
import { writeBits } from "./writeBits.ts";

/** The longest repetition, in bytes. */
export const LONGEST = 258;
/** How far back one may lie. */
export const REACH = 1 << 15;

/** Symbols from 0 to 255 are bytes. */
const END = 256;
const FIRST_LENGTH = 257;
const SYMBOLS = 286;
const DISTANCES = 30;

/** What a symbol for lengths or distances stands for: from its base on, told apart by extra bits. */
const lengthBases = new StaticArray<i32>(SYMBOLS - FIRST_LENGTH);
const lengthExtras = new StaticArray<i32>(SYMBOLS - FIRST_LENGTH);
const lengthSymbols = new StaticArray<u8>(LONGEST + 1);
const distanceBases = new StaticArray<i32>(DISTANCES);
const distanceExtras = new StaticArray<i32>(DISTANCES);
const distanceSymbols = new StaticArray<u8>(REACH + 1);

fillRanges(lengthBases, lengthExtras, lengthSymbols, 3, 4);
fillRanges(distanceBases, distanceExtras, distanceSymbols, 1, 2);
// The longest has a symbol of its own.
lengthBases[lengthBases.length - 1] = LONGEST;
lengthExtras[lengthExtras.length - 1] = 0;
lengthSymbols[LONGEST] = u8(lengthBases.length - 1);

/** Each range twice as wide as the one so many symbols before it. */
function fillRanges(
  bases: StaticArray<i32>,
  extras: StaticArray<i32>,
  symbols: StaticArray<u8>,
  first: i32,
  step: i32,
): void {
  let base = first;
  for (let symbol = 0; symbol < bases.length; symbol++) {
    const extra = max(0, symbol / step - 1);
    bases[symbol] = base;
    extras[symbol] = extra;
    const end = min(symbols.length, base + (1 << extra));
    for (; base < end; base++) symbols[base] = u8(symbol);
  }
}

/** What the block holds: bytes, and repetitions as a distance above nine bits for the length. */
const items = new StaticArray<i32>(1 << 18);
let itemCount = 0;

const symbolCounts = new StaticArray<u32>(SYMBOLS);
const distanceCounts = new StaticArray<u32>(DISTANCES);

export function addByte(byte: u8): void {
  items[itemCount++] = byte;
  symbolCounts[byte]++;
}

/** Adds the bytes that stand so far before once more. */
export function addRepetition(length: i32, distance: i32): void {
  items[itemCount++] = (distance << 9) | length;
  symbolCounts[FIRST_LENGTH + lengthSymbols[length]]++;
  distanceCounts[distanceSymbols[distance]]++;
}

const symbolLengths = new StaticArray<u8>(SYMBOLS);
const symbolCodes = new StaticArray<u32>(SYMBOLS);
const distanceLengths = new StaticArray<u8>(DISTANCES);
const distanceCodes = new StaticArray<u32>(DISTANCES);

/** Writes what was added since the last block, in codes made for it. */
export function writeBlock(isLast: bool): void {
  symbolCounts[END] = 1;
  // A block without repetitions has a code for distances, too.
  distanceCounts[0]++;
  chooseLengths(symbolCounts, symbolLengths, 15);
  chooseLengths(distanceCounts, distanceLengths, 15);
  assignCodes(symbolLengths, symbolCodes);
  assignCodes(distanceLengths, distanceCodes);
  writeBits(isLast ? 1 : 0, 1);
  writeBits(2, 2);
  writeCodeLengths();
  for (let at = 0; at < itemCount; at++) writeItem(items[at]);
  writeBits(symbolCodes[END], symbolLengths[END]);
  itemCount = 0;
  symbolCounts.fill(0);
  distanceCounts.fill(0);
}

function writeItem(item: i32): void {
  if (item < END) {
    writeBits(symbolCodes[item], symbolLengths[item]);
    return;
  }
  const length = item & 511;
  const range = lengthSymbols[length];
  writeBits(symbolCodes[FIRST_LENGTH + range], symbolLengths[FIRST_LENGTH + range]);
  writeBits(length - lengthBases[range], lengthExtras[range]);
  const distance = item >> 9;
  const farRange = distanceSymbols[distance];
  writeBits(distanceCodes[farRange], distanceLengths[farRange]);
  writeBits(distance - distanceBases[farRange], distanceExtras[farRange]);
}

/** The order in which the lengths of the codes for lengths are written. */
const META_ORDER = StaticArray.fromArray<u8>([
  16, 17, 18, 0, 8, 7, 9, 6, 10, 5, 11, 4, 12, 3, 13, 2, 14, 1, 15,
]);
const REPEAT_LAST: u8 = 16;
const FEW_ZEROS: u8 = 17;
const MANY_ZEROS: u8 = 18;
const metaCounts = new StaticArray<u32>(META_ORDER.length);
const metaLengths = new StaticArray<u8>(META_ORDER.length);
const metaCodes = new StaticArray<u32>(META_ORDER.length);
/** The lengths with their runs shortened, and how long each run is beyond its least. */
const runs = new StaticArray<u8>(SYMBOLS + DISTANCES);
const runRests = new StaticArray<u8>(SYMBOLS + DISTANCES);

function writeCodeLengths(): void {
  const runCount = findRuns();
  metaCounts.fill(0);
  for (let at = 0; at < runCount; at++) metaCounts[runs[at]]++;
  chooseLengths(metaCounts, metaLengths, 7);
  assignCodes(metaLengths, metaCodes);
  writeBits(SYMBOLS - 257, 5);
  writeBits(DISTANCES - 1, 5);
  writeBits(META_ORDER.length - 4, 4);
  for (let at = 0; at < META_ORDER.length; at++) writeBits(metaLengths[META_ORDER[at]], 3);
  for (let at = 0; at < runCount; at++) {
    const run = runs[at];
    writeBits(metaCodes[run], metaLengths[run]);
    if (run === REPEAT_LAST) writeBits(runRests[at], 2);
    if (run === FEW_ZEROS) writeBits(runRests[at], 3);
    if (run === MANY_ZEROS) writeBits(runRests[at], 7);
  }
}

function findRuns(): i32 {
  let count = 0;
  let at = 0;
  while (at < SYMBOLS + DISTANCES) {
    const length = codeLengthAt(at);
    let same = 1;
    while (at + same < SYMBOLS + DISTANCES && codeLengthAt(at + same) === length) same++;
    if (length === 0 && same >= 11) {
      same = min(same, 138);
      runs[count] = MANY_ZEROS;
      runRests[count++] = u8(same - 11);
    } else if (length === 0 && same >= 3) {
      runs[count] = FEW_ZEROS;
      runRests[count++] = u8(same - 3);
    } else if (at > 0 && same >= 3 && codeLengthAt(at - 1) === length) {
      same = min(same, 6);
      runs[count] = REPEAT_LAST;
      runRests[count++] = u8(same - 3);
    } else {
      same = 1;
      runs[count++] = length;
    }
    at += same;
  }
  return count;
}

function codeLengthAt(at: i32): u8 {
  return at < SYMBOLS ? symbolLengths[at] : distanceLengths[at - SYMBOLS];
}
