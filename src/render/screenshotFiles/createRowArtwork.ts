import type { Size } from "#domain/core/geometry.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";

/** A picture that each drawing takes away, and puts back for the next. */
export interface LentPicture {
  take(): Promise<ImageBitmap>;
  putBack(picture: ImageBitmap): void;
}

/** The artwork of a row as pictures: most of its languages show the same. */
export interface RowArtwork {
  /**
   * Undefined for what exceeds the memory.
   *
   * @param part a shape, or the markup of the background
   * @param draw is called for the first language only
   */
  picture(
    screenshot: { readonly rowId: string; readonly index: number },
    part: CanvasShapeModel | string,
    size: Size,
    draw: () => Promise<ImageBitmap>,
  ): LentPicture | undefined;
  close(): void;
}

/** Some 250 MB. */
const MOST_PIXELS = 2 ** 26;

/** Rows are drawn one after another, so the last one's is kept. */
export function createRowArtwork(): RowArtwork {
  /** By part, and then by the screenshot that shows it. */
  const pictures = new Map<CanvasShapeModel | string, CopiedPicture[]>();
  let lastRowId = "";
  let pixels = 0;

  function close(): void {
    for (const known of pictures.values()) known.forEach((picture) => picture.close());
    pictures.clear();
    pixels = 0;
  }

  return {
    picture({ rowId, index }, part, { width, height }, draw) {
      if (rowId !== lastRowId) close();
      lastRowId = rowId;
      const known = pictures.get(part) ?? [];
      if (known[index]) return known[index];
      if (pixels + width * height > MOST_PIXELS) return undefined;
      pixels += width * height;
      pictures.set(part, known);
      return (known[index] = copiedPicture(draw));
    },
    close,
  };
}

interface CopiedPicture extends LentPicture {
  close(): void;
}

/** A copy takes long to make, so there are only as many as are away at the same time. */
function copiedPicture(draw: () => Promise<ImageBitmap>): CopiedPicture {
  let original: ImageBitmap | undefined;
  const copies: ImageBitmap[] = [];
  let isClosed = false;
  return {
    take: async () => copies.pop() ?? (await createImageBitmap((original ??= await draw()))),
    putBack(copy) {
      if (isClosed) copy.close();
      else copies.push(copy);
    },
    close() {
      isClosed = true;
      original?.close();
      for (const copy of copies) copy.close();
    },
  };
}
