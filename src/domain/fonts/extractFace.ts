import {
  DIRECTORY_HEADER_SIZE,
  fontTag,
  fontView,
  readTableDirectory,
  TABLE_RECORD_SIZE,
} from "./tableDirectory.ts";

const HEAD = fontTag("head");
const SIGNATURE = fontTag("DSIG");

/** What the words of a whole font file add up to. */
const FILE_CHECKSUM = 0xb1b0afba;
const CHECKSUM_ADJUSTMENT_OFFSET = 8;

/**
 * One face of a font file as a file of its own. Nothing when the face has no tables, names one twice,
 * or would outgrow the file.
 *
 * @param omitted the tag of a table to leave out
 */
export function extractFace(
  bytes: Uint8Array,
  directoryOffset: number,
  omitted?: number,
): Uint8Array<ArrayBuffer> | undefined {
  const directory = readTableDirectory(fontView(bytes), directoryOffset);
  if (!directory) return undefined;
  // The rebuilt file no longer matches a signature.
  const tables = directory.tables
    .filter(({ tag }) => tag !== SIGNATURE && tag !== omitted)
    .toSorted((a, b) => a.tag - b.tag);
  if (tables.length === 0) return undefined;
  if (new Set(tables.map((table) => table.tag)).size < tables.length) return undefined;
  const tablesSize = tables.reduce((size, table) => size + aligned(table.length), 0);
  if (tablesSize > bytes.length) return undefined;

  const directorySize = DIRECTORY_HEADER_SIZE + tables.length * TABLE_RECORD_SIZE;
  const face = new Uint8Array(directorySize + tablesSize);
  const view = fontView(face);
  writeDirectoryHeader(view, directory.version, tables.length);

  let offset = directorySize;
  let adjustmentOffset: number | undefined;
  for (const [index, table] of tables.entries()) {
    face.set(bytes.subarray(table.offset, table.offset + table.length), offset);
    if (table.tag === HEAD && table.length >= CHECKSUM_ADJUSTMENT_OFFSET + 4) {
      adjustmentOffset = offset + CHECKSUM_ADJUSTMENT_OFFSET;
      view.setUint32(adjustmentOffset, 0);
    }
    const record = DIRECTORY_HEADER_SIZE + index * TABLE_RECORD_SIZE;
    view.setUint32(record, table.tag);
    view.setUint32(record + 4, checksum(view, offset, table.length));
    view.setUint32(record + 8, offset);
    view.setUint32(record + 12, table.length);
    offset += aligned(table.length);
  }
  if (adjustmentOffset !== undefined) {
    view.setUint32(adjustmentOffset, FILE_CHECKSUM - checksum(view, 0, face.length));
  }
  return face;
}

/** The fields after the count serve a binary search for a table. */
function writeDirectoryHeader(view: DataView, version: number, count: number): void {
  const entrySelector = Math.floor(Math.log2(count));
  const searchRange = TABLE_RECORD_SIZE * 2 ** entrySelector;
  view.setUint32(0, version);
  view.setUint16(4, count);
  view.setUint16(6, searchRange);
  view.setUint16(8, entrySelector);
  view.setUint16(10, TABLE_RECORD_SIZE * count - searchRange);
}

/** The sum of a table's 32-bit words; the padding after the table must be zero. */
function checksum(view: DataView, offset: number, length: number): number {
  let sum = 0;
  for (let word = offset; word < offset + aligned(length); word += 4) {
    sum = (sum + view.getUint32(word)) >>> 0;
  }
  return sum;
}

/** Tables begin at multiples of four bytes. */
function aligned(size: number): number {
  return Math.ceil(size / 4) * 4;
}
