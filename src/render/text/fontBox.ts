import type { DrawingContext } from "../DrawingContext.ts";

/** The line box that all text of a font shares. */
export interface FontBox {
  readonly ascent: number;
  readonly descent: number;
}

/**
 * What the box is measured with. A font in several files has it in that of these letters, so they are
 * loaded with every text: until then a Japanese one would stand in the line box of another font.
 */
export const BOX_LETTERS = "Hg";

/** The line box of the context's font. */
export function fontBox(context: DrawingContext, fontSize: number): FontBox {
  const metrics = context.measureText(BOX_LETTERS);
  return {
    ascent: metrics.fontBoundingBoxAscent || 0.8 * fontSize,
    descent: metrics.fontBoundingBoxDescent || 0.2 * fontSize,
  };
}
