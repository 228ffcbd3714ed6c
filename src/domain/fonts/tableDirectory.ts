/**
 * The frame of a font file: where its faces begin and which tables a face has. All numbers in font
 * files are big-endian.
 */

const COLLECTION_TAG = 0x74746366; // "ttcf"
const COLLECTION_VERSIONS = [0x00010000, 0x00020000];
/** TrueType outlines, "OTTO" and "true". */
const FACE_VERSIONS = [0x00010000, 0x4f54544f, 0x74727565];

/** The largest collections have some hundred; a damaged one may claim as many as it has bytes. */
const MAX_FACES = 1000;

export const DIRECTORY_HEADER_SIZE = 12;
export const TABLE_RECORD_SIZE = 16;

export interface FontTable {
  readonly tag: number;
  /** Counted from the start of the file. */
  readonly offset: number;
  readonly length: number;
}

export interface TableDirectory {
  readonly version: number;
  readonly tables: readonly FontTable[];
}

export function fontView(bytes: Uint8Array): DataView {
  return new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
}

export function fontTag(name: string): number {
  return [...name].reduce((tag, letter) => tag * 256 + letter.charCodeAt(0), 0);
}

/** Where each face's table directory starts; empty for a malformed collection. */
export function directories(bytes: Uint8Array): number[] {
  if (bytes.length < DIRECTORY_HEADER_SIZE) return [];
  const view = fontView(bytes);
  if (view.getUint32(0) !== COLLECTION_TAG) return [0];
  const version = view.getUint32(4);
  const count = view.getUint32(8);
  const signatureSize = version === 0x00020000 ? 12 : 0;
  if (!COLLECTION_VERSIONS.includes(version) || count === 0 || count > MAX_FACES) return [];
  if (DIRECTORY_HEADER_SIZE + 4 * count + signatureSize > bytes.length) return [];
  return Array.from({ length: count }, (_, face) => view.getUint32(12 + 4 * face));
}

/** The tables of the face whose directory starts there; nothing unless all lie inside the file. */
export function readTableDirectory(
  view: DataView,
  directoryOffset: number,
): TableDirectory | undefined {
  if (directoryOffset < 0 || directoryOffset + DIRECTORY_HEADER_SIZE > view.byteLength) return;
  const version = view.getUint32(directoryOffset);
  if (!FACE_VERSIONS.includes(version)) return;
  const count = view.getUint16(directoryOffset + 4);
  const recordsOffset = directoryOffset + DIRECTORY_HEADER_SIZE;
  if (recordsOffset + count * TABLE_RECORD_SIZE > view.byteLength) return;
  const tables = Array.from({ length: count }, (_, index) => {
    const record = recordsOffset + index * TABLE_RECORD_SIZE;
    return {
      tag: view.getUint32(record),
      offset: view.getUint32(record + 8),
      length: view.getUint32(record + 12),
    };
  });
  if (tables.some((table) => table.offset + table.length > view.byteLength)) return;
  return { version, tables };
}
