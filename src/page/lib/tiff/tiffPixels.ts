import UTIF from "utif2";
import { plainPieces } from "./plainPieces.ts";
import type { TiffPage } from "./TiffPage.ts";

/** 8000 x 8000. While it is decoded, each pixel takes some 20 bytes. */
const MOST_PIXELS = 64_000_000;
const MOST_NUMBERS = 8;

const JPEG = 7;
/** The compressions without them: none, fax, LZW, Deflate and PackBits. */
const COMPRESSIONS = [1, 2, 3, 4, 5, JPEG, 8, 32773, 32946];
const BIT_DEPTHS = [1, 2, 4, 8, 16];
const SEPARATE_PLANES = 2;
const WHOLE_NUMBERS = 1;
const PREMULTIPLIED = 1;

/** How colours are stored: what the file calls it, and how many numbers a pixel takes for it. */
const WHITE_IS_ZERO = 0;
const BLACK_IS_ZERO = 1;
const RGB = 2;
const PALETTE = 3;
const CMYK = 5;
const YCBCR = 6;
const NUMBERS: Readonly<Record<number, number>> = {
  [WHITE_IS_ZERO]: 1,
  [BLACK_IS_ZERO]: 1,
  [RGB]: 3,
  [PALETTE]: 1,
  [CMYK]: 4,
};

interface Layout {
  readonly width: number;
  readonly height: number;
  readonly colors: number;
  /** The size of each number. */
  readonly bits: number;
  /** How many numbers a pixel has, those beside its colour among them. */
  readonly numbers: number;
  readonly isSeparate: boolean;
}

/** A picture of a TIFF file, as it is stored. Undefined for a kind that isn't read. */
export async function tiffPixels(
  file: ArrayBuffer,
  page: TiffPage,
): Promise<ImageData | undefined> {
  const layout = layoutOf(page);
  if (!layout) return undefined;
  const { width, height, colors } = layout;
  const channel = await channelReader(file, page, layout);
  const [red, green, blue] = colorChannels(page, layout, channel);
  const [alphaKind = 0] = page.t338 ?? [];
  const alpha = alphaKind > 0 && layout.numbers > NUMBERS[colors]! ? channel(NUMBERS[colors]!) : [];
  const pixels = new ImageData(width, height);
  for (let pixel = 0; pixel < width * height; pixel++) {
    const opacity = alpha[pixel] ?? 255;
    const scale = alphaKind === PREMULTIPLIED && opacity > 0 ? 255 / opacity : 1;
    pixels.data[pixel * 4] = red[pixel]! * scale;
    pixels.data[pixel * 4 + 1] = green[pixel]! * scale;
    pixels.data[pixel * 4 + 2] = blue[pixel]! * scale;
    pixels.data[pixel * 4 + 3] = opacity;
  }
  return pixels;
}

/** Undefined for a kind of file that isn't read. */
function layoutOf(page: TiffPage): Layout | undefined {
  const [width = 0] = page.t256 ?? [];
  const [height = 0] = page.t257 ?? [];
  const [bits = 1] = page.t258 ?? [];
  const [compression = 1] = page.t259 ?? [];
  const [stored = RGB] = page.t262 ?? [];
  const [numbers = 1] = page.t277 ?? [];
  const isSeparate = page.t284?.[0] === SEPARATE_PLANES;
  const isJpeg = compression === JPEG;
  // A JPEG comes out of its decoder as RGB.
  const colors = isJpeg && stored === YCBCR ? RGB : stored;
  const isKnown =
    COMPRESSIONS.includes(compression) &&
    BIT_DEPTHS.includes(bits) &&
    (page.t258 ?? []).every((depth) => depth === bits) &&
    (page.t339 ?? []).every((format) => format === WHOLE_NUMBERS) &&
    numbers >= (NUMBERS[colors] ?? Infinity) &&
    numbers <= MOST_NUMBERS &&
    (!isJpeg || (colors === RGB && numbers === 3 && !isSeparate)) &&
    width * height <= MOST_PIXELS &&
    (page.t322?.[0] ?? 0) * (page.t323?.[0] ?? 0) <= MOST_PIXELS;
  return isKnown ? { width, height, colors, bits, numbers, isSeparate } : undefined;
}

/** Reads one of the numbers of every pixel. */
type ReadChannel = (index: number) => Uint8Array;

async function channelReader(
  file: ArrayBuffer,
  page: TiffPage,
  layout: Layout,
): Promise<ReadChannel> {
  const { width, height, bits, numbers, isSeparate } = layout;
  const planes = isSeparate ? numbers : 1;
  const perPlane = numbers / planes;
  const plane = await Promise.all(
    Array.from({ length: planes }, (_, index) =>
      unpacked(file, { ...page, t277: [perPlane] }, index, planes),
    ),
  );
  const bytesPerRow = Math.ceil((width * perPlane * bits) / 8);
  const most = 2 ** Math.min(bits, 8) - 1;
  return (index) => {
    const bytes = isSeparate ? plane[index]! : plane[0]!;
    const first = isSeparate ? 0 : index * bits;
    const channel = new Uint8Array(width * height);
    for (let y = 0; y < height; y++) {
      for (let x = 0; x < width; x++) {
        const bit = first + x * perPlane * bits;
        const at = y * bytesPerRow + (bit >> 3);
        // Of 16 bits, the higher byte comes last.
        channel[y * width + x] =
          bits === 16 ? bytes[at + 1]! : (bytes[at]! >> (8 - bits - (bit & 7))) & most;
      }
    }
    return channel;
  };
}

/** The bytes of one plane, which lies in the file in strips or tiles. */
async function unpacked(
  file: ArrayBuffer,
  page: TiffPage,
  plane: number,
  planes: number,
): Promise<Uint8Array> {
  const part = (pieces: readonly number[] = []): readonly number[] =>
    pieces.slice((plane * pieces.length) / planes, ((plane + 1) * pieces.length) / planes);
  const offsets = part(page.t324 ?? page.t273);
  const lengths = part(page.t325 ?? page.t279);
  if (offsets.some((offset, piece) => offset + (lengths[piece] ?? 0) > file.byteLength)) {
    throw new RangeError("The file ends within its picture");
  }
  const plain = await plainPieces({
    pieces: offsets.map((offset, piece) => new Uint8Array(file, offset, lengths[piece])),
    page,
  });
  const [offsetTag, lengthTag] = page.t324 ? ["t324", "t325"] : ["t273", "t279"];
  // The decoder reads the order of a number's bytes from the start of the file.
  const start = file.slice(0, 2);
  let end = start.byteLength;
  const directory = {
    ...plain.page,
    [offsetTag]: plain.pieces.map(({ length }) => (end += length) - length),
    [lengthTag]: plain.pieces.map(({ length }) => length),
  };
  const decoded = directory as unknown as UTIF.IFD;
  UTIF.decodeImage(await new Blob([start, ...plain.pieces]).arrayBuffer(), decoded);
  return decoded.data;
}

type Channels = readonly [red: Uint8Array, green: Uint8Array, blue: Uint8Array];

function colorChannels(page: TiffPage, { colors, bits }: Layout, channel: ReadChannel): Channels {
  const most = 2 ** Math.min(bits, 8) - 1;
  switch (colors) {
    case RGB:
      return [channel(0), channel(1), channel(2)];
    case CMYK: {
      const black = channel(3);
      const without = (ink: number): Uint8Array =>
        channel(ink).map((value, pixel) => ((255 - value) * (255 - black[pixel]!)) / 255);
      return [without(0), without(1), without(2)];
    }
    case PALETTE: {
      const indexes = channel(0);
      const part = (color: number): Uint8Array =>
        indexes.map((index) => page.t320![color * 2 ** bits + index]! >> 8);
      return [part(0), part(1), part(2)];
    }
    default: {
      const isInverted = colors === WHITE_IS_ZERO;
      const grey = channel(0).map((value) => ((isInverted ? most - value : value) * 255) / most);
      return [grey, grey, grey];
    }
  }
}
