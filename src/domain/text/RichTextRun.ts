import type { CodableColor } from "../document/fills/CodableColor.ts";

/** The look of characters; what is absent comes from the text shape. */
export interface RichTextStyle {
  /** A PostScript name: family and style joined by "-". */
  readonly fontName?: string;
  readonly fontSize?: number;
  readonly bold?: boolean;
  readonly italic?: boolean;
  readonly underline?: boolean;
  readonly strikethrough?: boolean;
  readonly color?: CodableColor;
}

/** Characters in one style. */
export interface RichTextRun extends RichTextStyle {
  readonly text: string;
}

/** Offsets in UTF-16 code units over the joined text of a list of runs; `start` is never after `end`. */
export interface TextRange {
  readonly start: number;
  readonly end: number;
}
