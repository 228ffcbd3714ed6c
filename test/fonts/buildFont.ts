/**
 * Small fonts for tests, valid enough for a browser to draw with: every printable ASCII character
 * is the same box. Its width tells which font, and which weight, a text was set in: a letter of a
 * variable font is as many thousandths of the font size wide as its weight.
 */

export interface TestFont {
  readonly family?: string;
  readonly styleName?: string;
  readonly fullName?: string;
  readonly postScriptName?: string;
  /** Further name records, for fonts that name themselves more than once. */
  readonly names?: readonly NameRecord[];
  /**
   * Stands in the OS/2 table alone and is 400 unless given; neither bold nor the range of weights
   * changes it.
   */
  readonly weightClass?: number;
  readonly bold?: boolean;
  readonly italic?: boolean;
  /** The width of a letter in thousandths of the font size; unused in a variable font. */
  readonly letterWidth?: number;
  /** The range of weights of a variable font. */
  readonly weights?: { readonly min: number; readonly max: number };
  /**
   * Their records need the weights, as the fvar table is written only with these; their names are
   * written either way.
   */
  readonly instances?: readonly TestInstance[];
  /** Tables to add, replace or, as null, leave out. */
  readonly tables?: Readonly<Record<string, Uint8Array | null>>;
}

export interface TestInstance {
  readonly styleName: string;
  readonly postScriptName?: string;
  readonly weight: number;
}

export interface NameRecord {
  readonly id: number;
  readonly text: string;
  readonly platform: number;
  readonly encoding: number;
  readonly language: number;
}

interface FontTable {
  readonly tag: string;
  readonly data: Uint8Array;
}

/**
 * The space is among the letters, so it is drawn as a box too.
 */
const FIRST_LETTER = 0x20;
const LAST_LETTER = 0x7e;
/**
 * Glyph 0, for characters that the font lacks, is empty; glyph 1 is the box. The tables maxp,
 * hmtx, loca and HVAR all have to agree with this count.
 */
const GLYPHS = 2;
const CAP_HEIGHT = 700;

export function buildFont(font: TestFont): Uint8Array<ArrayBuffer> {
  return fontFile([fontTables(font)]);
}

/** A font collection; every face keeps tables of its own. */
export function buildCollection(...fonts: readonly TestFont[]): Uint8Array<ArrayBuffer> {
  return fontFile(fonts.map(fontTables), true);
}

/** A name record as fonts for Windows carry it in English. */
export function windowsName(id: number, text: string, language = 0x0409): NameRecord {
  return { id, text, platform: 3, encoding: 1, language };
}

function fontTables(font: TestFont): FontTable[] {
  // A variable font is drawn at its lightest weight, and HVAR adds the rest. With weights from 100
  // to 900 a letter is 100 wide, and at 400 it gains 300/800 of the widening of 800, which makes
  // 400.
  const letterWidth = font.weights?.min ?? font.letterWidth ?? 500;
  // Name ids below 256 have set meanings, so the instances count up from there in pairs: the first
  // has 256 and 257, the second 258 and 259.
  const instances = (font.instances ?? []).map((instance, index) => ({
    ...instance,
    styleNameId: 256 + 2 * index,
    postScriptNameId: 257 + 2 * index,
  }));
  const names = [
    windowsNames(1, font.family),
    windowsNames(2, font.styleName),
    windowsNames(4, font.fullName),
    windowsNames(6, font.postScriptName),
    ...instances.flatMap(({ styleName, styleNameId, postScriptName, postScriptNameId }) => [
      windowsNames(styleNameId, styleName),
      windowsNames(postScriptNameId, postScriptName),
    ]),
    font.names ?? [],
  ].flat();
  const tables: Record<string, Uint8Array | null> = {
    "OS/2": os2Table(font, letterWidth),
    cmap: cmapTable(),
    glyf: glyfTable(letterWidth),
    head: headTable(font, letterWidth),
    hhea: hheaTable(letterWidth),
    hmtx: u16(letterWidth, 0, letterWidth, 0),
    loca: u32(0, 0, glyfTable(letterWidth).length),
    maxp: join(u32(0x00010000), u16(GLYPHS, 4, 1, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0)),
    name: nameTable(names),
    post: join(u32(0x00030000), new Uint8Array(28)),
    ...(font.weights && {
      HVAR: hvarTable(font.weights.max - font.weights.min),
      fvar: fvarTable(font.weights, instances),
    }),
    ...font.tables,
  };
  // Tables set to null are dropped here, before the directory counts them.
  return Object.entries(tables).flatMap(([tag, data]) => (data ? [{ tag, data }] : []));
}

function windowsNames(id: number, text: string | undefined): NameRecord[] {
  return text === undefined ? [] : [windowsName(id, text)];
}

function fontFile(
  faces: readonly (readonly FontTable[])[],
  isCollection = false,
): Uint8Array<ArrayBuffer> {
  // A collection starts with 12 bytes and a 4-byte offset for each face. Then come all
  // directories, each 12 bytes and 16 for each table, and only then the data. A single font of ten
  // tables has its first data at 172; in a collection of two such fonts it is at 20 + 2 * 172 =
  // 364.
  const header = isCollection ? 12 + 4 * faces.length : 0;
  const directories = faces.map((tables) => 12 + 16 * tables.length);
  let tableOffset = header + sum(directories);
  const parts: Uint8Array[] = [];
  const data: Uint8Array[] = [];
  for (const tables of faces) {
    // Fields for a binary search of the directory: ten tables give 3, a range of 16 * 8 = 128, and
    // 160 - 128 = 32 left over.
    const entrySelector = Math.floor(Math.log2(tables.length));
    const searchRange = 16 * 2 ** entrySelector;
    parts.push(
      u32(0x00010000),
      u16(tables.length, searchRange, entrySelector, 16 * tables.length - searchRange),
    );
    for (const table of tables) {
      // Tables start at multiples of four. The minus binds before the &, so a length of 54 gives 2
      // more bytes. The checksum covers the padding, while the directory states the length without
      // it.
      const padded = join(table.data, new Uint8Array(-table.data.length & 3));
      parts.push(tagBytes(table.tag), u32(wordSum(padded), tableOffset, table.data.length));
      data.push(padded);
      tableOffset += padded.length;
    }
  }
  if (isCollection) {
    // Offsets count from the start of the file, not of the face. The first directory follows the
    // header, and each further one the directories before it.
    const offsets = directories.map((_, face) => header + sum(directories.slice(0, face)));
    parts.unshift(tagBytes("ttcf"), u32(0x00010000, faces.length, ...offsets));
  }
  return join(...parts, ...data);
}

/** The sum of the 32-bit words, as font files check their tables by it. */
export function wordSum(bytes: Uint8Array): number {
  // The offset matters for a view into a larger buffer. The length must be a multiple of four, or
  // the last getUint32 throws.
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  let total = 0;
  for (let offset = 0; offset < bytes.length; offset += 4) total += view.getUint32(offset);
  return total % 2 ** 32;
}

function headTable({ bold, italic }: TestFont, letterWidth: number): Uint8Array {
  // The bits differ from those in the OS/2 table: bold is 1 and italic 2 here, but 32 and 1 there.
  // Both tables are set from the same two fields.
  const macStyle = (bold ? 1 : 0) + (italic ? 2 : 0);
  // The 1000 units to the em make widths thousandths of the font size. The 1 before the last 0
  // declares 32-bit offsets in loca, which is therefore written with u32.
  return join(
    u32(0x00010000, 0x00010000, 0, 0x5f0f3cf5),
    u16(3, 1000),
    new Uint8Array(16),
    u16(0, 0, letterWidth, CAP_HEIGHT, macStyle, 8, 2, 1, 0),
  );
}

function hheaTable(letterWidth: number): Uint8Array {
  return join(
    u32(0x00010000),
    u16(800, -200, 0, letterWidth, 0, 0, letterWidth, 1, 0, 0, 0, 0, 0, 0, 0, GLYPHS),
  );
}

function os2Table(font: TestFont, letterWidth: number): Uint8Array {
  const { weightClass = 400, bold, italic } = font;
  const selection = (bold ? 32 : 0) + (italic ? 1 : 0);
  // The descent is -200 where the field is signed, but 200 in the last field of that line, which
  // counts downwards.
  return join(
    u16(4, letterWidth, weightClass, 5, 0),
    u16(650, 600, 0, 75, 650, 600, 0, 350, 50, 250, 0),
    new Uint8Array(10),
    u32(1, 0, 0, 0),
    tagBytes("TEST"),
    u16(selection, FIRST_LETTER, LAST_LETTER, 800, -200, 0, 800, 200),
    u32(1, 0),
    u16(500, CAP_HEIGHT, 0, 0x20, 1),
  );
}

function cmapTable(): Uint8Array {
  const letters = LAST_LETTER - FIRST_LETTER + 1;
  // Two segments: the letters, and the closing one at 0xffff that the format demands. The range
  // offset 4 skips itself and its neighbour to reach the list, in which all 95 letters name glyph
  // 1.
  const mapping = join(
    u16(4, 4, 1, 0),
    u16(LAST_LETTER, 0xffff, 0, FIRST_LETTER, 0xffff, 0, 1, 4, 0),
    u16(...Array.from({ length: letters }, () => 1)),
  );
  // The mapping starts at byte 12, behind the 4 bytes of the header and its one record of 8. Its
  // length includes the three numbers put before it.
  return join(u16(0, 1, 3, 1), u32(12), u16(4, mapping.length + 6, 0), mapping);
}

function glyfTable(letterWidth: number): Uint8Array {
  // Coordinates are steps from the point before: (0, 0), (0, 700), (width, 700), (width, 0). The
  // two last bytes fill the glyph up to 36.
  return join(
    u16(1, 0, 0, letterWidth, CAP_HEIGHT, 3, 0),
    new Uint8Array(4).fill(1),
    u16(0, 0, letterWidth, 0, 0, CAP_HEIGHT, 0, -CAP_HEIGHT),
    new Uint8Array(2),
  );
}

function nameTable(names: readonly NameRecord[]): Uint8Array {
  // Platform 1 takes one byte for each character, the others UTF-16. Splitting by "" keeps the
  // halves of a surrogate pair as two units, as UTF-16 needs.
  const texts = names.map(({ platform, text }) =>
    platform === 1
      ? Uint8Array.from(text, (letter) => letter.charCodeAt(0))
      : u16(...text.split("").map((unit) => unit.charCodeAt(0))),
  );
  const records = names.map(({ platform, encoding, language, id }, index) => {
    // Counted from the start of the texts, which follow the records: after a first name of 4 bytes
    // the second is at 4.
    const offset = sum(texts.slice(0, index).map((text) => text.length));
    return u16(platform, encoding, language, id, texts[index]?.length ?? 0, offset);
  });
  return join(u16(0, names.length, 6 + 12 * names.length), ...records, ...texts);
}

function fvarTable(
  { min, max }: { readonly min: number; readonly max: number },
  instances: readonly (TestInstance & { styleNameId: number; postScriptNameId: number })[],
): Uint8Array {
  // Each record takes 10 bytes, the size stated in the header below. Weights are 16.16 fixed-point
  // numbers, and 0xffff says that there is no PostScript name.
  const records = instances.map((instance) =>
    join(
      u16(instance.styleNameId, 0),
      u32(instance.weight * 65536),
      u16(instance.postScriptName === undefined ? 0xffff : instance.postScriptNameId),
    ),
  );
  // The default, the middle of the three weights, is the minimum, so the font only ever varies
  // upwards.
  return join(
    u16(1, 0, 16, 2, 1, 20, instances.length, 10),
    tagBytes("wght"),
    u32(min * 65536, min * 65536, max * 65536),
    u16(0, 2),
    ...records,
  );
}

/** Widens every letter in step with the weight. */
function hvarTable(widening: number): Uint8Array {
  // One region that rises from the default to the maximum, where 0x4000 is 1 in 2.14 fixed point.
  // Only the advance grows with it; the outline of the box keeps its width.
  const regions = u16(1, 1, 0, 0x4000, 0x4000);
  const deltas = u16(GLYPHS, 1, 1, 0, widening, widening);
  return join(
    u32(0x00010000, 20, 0, 0, 0),
    u16(1),
    u32(12),
    u16(1),
    u32(12 + regions.length),
    regions,
    deltas,
  );
}

/**
 * The directory has exactly four bytes for a tag and nothing here pads, so a tag must have four
 * ASCII characters.
 */
function tagBytes(tag: string): Uint8Array {
  return Uint8Array.from(tag, (letter) => letter.charCodeAt(0));
}

/**
 * DataView writes big-endian unless told otherwise, as font files need. Negative values wrap to
 * two's complement: -200 becomes 0xff38.
 */
function u16(...values: readonly number[]): Uint8Array {
  const view = new DataView(new ArrayBuffer(values.length * 2));
  for (const [index, value] of values.entries()) view.setUint16(index * 2, value);
  return new Uint8Array(view.buffer);
}

function u32(...values: readonly number[]): Uint8Array {
  const view = new DataView(new ArrayBuffer(values.length * 4));
  for (const [index, value] of values.entries()) view.setUint32(index * 4, value);
  return new Uint8Array(view.buffer);
}

function join(...parts: readonly Uint8Array[]): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(sum(parts.map((part) => part.length)));
  let offset = 0;
  for (const part of parts) {
    bytes.set(part, offset);
    offset += part.length;
  }
  return bytes;
}

function sum(values: readonly number[]): number {
  return values.reduce((total, value) => total + value, 0);
}
