import { constants, crc32, deflateSync } from "node:zlib";

const SIGNATURE = Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]);
const TRUECOLOUR_WITH_ALPHA = 6;
const BYTES_PER_PIXEL = 4;

/** What a byte is expected to be, from its neighbours to the left, above and above left. */
const PREDICTIONS: readonly ((left: number, above: number, aboveLeft: number) => number)[] = [
  () => 0,
  (left) => left,
  (_left, above) => above,
  (left, above) => (left + above) >> 1,
  paeth,
];
const ABOVE = 2;

/** The smallest 8-bit RGBA file that the filters give, found by trying: time is no matter here. */
export function encodePng(
  rgba: Uint8Array,
  width: number,
  height: number,
  compressionLevel = 9,
): Buffer {
  const filters = PREDICTIONS.map((_, filter) => filterRows(rgba, width, height, filter));
  const rowBytes = width * BYTES_PER_PIXEL + 1;
  const candidates = [filters[ABOVE]!, mostEvenRows(filters, rowBytes)];
  const compressed = candidates.flatMap((rows) =>
    [constants.Z_DEFAULT_STRATEGY, constants.Z_FILTERED].map((strategy) =>
      deflateSync(rows, { level: compressionLevel, memLevel: 9, strategy }),
    ),
  );
  const smallest = compressed.reduce((best, data) => (data.length < best.length ? data : best));

  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, TRUECOLOUR_WITH_ALPHA], 8);
  return Buffer.concat([
    SIGNATURE,
    chunk("IHDR", header),
    chunk("IDAT", smallest),
    chunk("IEND", Buffer.alloc(0)),
  ]);
}

/** Every row as its filter's number and how far each byte is from its prediction. */
function filterRows(rgba: Uint8Array, width: number, height: number, filter: number): Buffer {
  const predict = PREDICTIONS[filter]!;
  const stride = width * BYTES_PER_PIXEL;
  const rows = Buffer.alloc((stride + 1) * height);
  for (let row = 0, to = 0; row < height; row++) {
    rows[to++] = filter;
    const start = row * stride;
    for (let at = start; at < start + stride; at++) {
      const hasLeft = at - start >= BYTES_PER_PIXEL;
      const left = hasLeft ? rgba[at - BYTES_PER_PIXEL]! : 0;
      const above = row > 0 ? rgba[at - stride]! : 0;
      const aboveLeft = hasLeft && row > 0 ? rgba[at - stride - BYTES_PER_PIXEL]! : 0;
      rows[to++] = rgba[at]! - predict(left, above, aboveLeft);
    }
  }
  return rows;
}

/** Picks for each row the filter that leaves the least, which compresses best as a rule. */
function mostEvenRows(filters: readonly Buffer[], rowBytes: number): Buffer {
  const chosen = Buffer.alloc(filters[0]!.length);
  for (let start = 0; start < chosen.length; start += rowBytes) {
    const rows = filters.map((rowsOfFilter) => rowsOfFilter.subarray(start, start + rowBytes));
    const sums = rows.map((row) => row.reduce((sum, byte) => sum + Math.min(byte, 256 - byte), 0));
    chosen.set(rows[sums.indexOf(Math.min(...sums))]!, start);
  }
  return chosen;
}

function paeth(left: number, above: number, aboveLeft: number): number {
  const estimate = left + above - aboveLeft;
  const toLeft = Math.abs(estimate - left);
  const toAbove = Math.abs(estimate - above);
  const toAboveLeft = Math.abs(estimate - aboveLeft);
  if (toLeft <= toAbove && toLeft <= toAboveLeft) return left;
  return toAbove <= toAboveLeft ? above : aboveLeft;
}

function chunk(type: string, data: Buffer): Buffer {
  const framed = Buffer.alloc(data.length + 12);
  framed.writeUInt32BE(data.length, 0);
  framed.write(type, 4, "latin1");
  framed.set(data, 8);
  framed.writeUInt32BE(crc32(framed.subarray(4, -4)), framed.length - 4);
  return framed;
}
