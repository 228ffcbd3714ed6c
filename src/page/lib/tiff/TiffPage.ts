/** What the file says of its first picture: the numbers of each field, under "t" and its tag. */
export type TiffPage = Readonly<Partial<Record<`t${number}`, readonly number[]>>>;

const BYTES_PER_NUMBER: Readonly<Record<number, number>> = { 1: 1, 3: 2, 4: 4, 7: 1 };
const ENTRY_SIZE = 12;
/** What decoding asks for. Links to other pictures are not among them: they may form a ring. */
const TAGS = new Set([
  256, 257, 258, 259, 262, 266, 273, 274, 277, 278, 279, 284, 292, 317, 320, 322, 323, 324, 325,
  338, 339, 347,
]);

/** Fails when the file is no TIFF, or ends before what it names. */
export function readTiffPage(file: ArrayBuffer): TiffPage {
  const view = new DataView(file);
  const isLittleEndian = view.getUint16(0) === 0x4949;
  if (view.getUint16(2, isLittleEndian) !== 42) throw new Error("The file is no TIFF");
  const start = view.getUint32(4, isLittleEndian);
  const count = view.getUint16(start, isLittleEndian);

  const page: Partial<Record<`t${number}`, readonly number[]>> = {};
  for (let entry = start + 2; entry < start + 2 + count * ENTRY_SIZE; entry += ENTRY_SIZE) {
    const tag = view.getUint16(entry, isLittleEndian);
    const size = BYTES_PER_NUMBER[view.getUint16(entry + 2, isLittleEndian)];
    if (size === undefined || !TAGS.has(tag)) continue;
    const length = view.getUint32(entry + 4, isLittleEndian) * size;
    // Few numbers stand in the entry itself.
    const offset = length <= 4 ? entry + 8 : view.getUint32(entry + 8, isLittleEndian);
    const numbers = new DataView(file, offset, length);
    page[`t${tag}`] = Array.from({ length: length / size }, (_, index) => {
      if (size === 1) return numbers.getUint8(index);
      if (size === 2) return numbers.getUint16(index * 2, isLittleEndian);
      return numbers.getUint32(index * 4, isLittleEndian);
    });
  }
  return page;
}
