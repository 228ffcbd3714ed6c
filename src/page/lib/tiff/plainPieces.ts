import type { TiffPage } from "./TiffPage.ts";

type Bytes = Uint8Array<ArrayBuffer>;

const FROM_THE_RIGHT = 2;
const JPEG = 7;
const DEFLATE = [8, 32946];

/** The same bits in the other order, by the value of a byte. */
const TURNED = Uint8Array.from({ length: 256 }, (_, byte) =>
  Array.from({ length: 8 }, (__, bit) => ((byte >> bit) & 1) << (7 - bit)).reduce((a, b) => a | b),
);

interface Pieces {
  /** The strips or tiles of a picture. */
  readonly pieces: readonly Bytes[];
  /** What the file says of them. */
  readonly page: TiffPage;
}

/** Undoes what the decoder can't: Deflate, and bits that are stored from right to left. */
export async function plainPieces({ pieces, page }: Pieces): Promise<Pieces> {
  const [compression = 1] = page.t259 ?? [];
  // The bits of a JPEG have one order in all files.
  const isTurned = page.t266?.[0] === FROM_THE_RIGHT && compression !== JPEG;
  const inOrder = isTurned ? pieces.map((piece) => piece.map((byte) => TURNED[byte]!)) : pieces;
  const plain = { pieces: inOrder, page: { ...page, t266: [1] } };
  if (!DEFLATE.includes(compression)) return plain;
  return {
    pieces: await Promise.all(inOrder.map(inflated)),
    page: { ...plain.page, t259: [1] },
  };
}

async function inflated(piece: Bytes): Promise<Bytes> {
  const stream = new Blob([piece]).stream().pipeThrough(new DecompressionStream("deflate"));
  return new Uint8Array(await new Response(stream).arrayBuffer());
}
