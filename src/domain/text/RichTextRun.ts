import type { CodableColor } from "../document/records.ts";

/** Characters in one style; what is absent comes from the text shape. */
export interface RichTextRun {
  readonly text: string;
  /** A PostScript name: family and style joined by "-". */
  readonly fontName?: string;
  readonly fontSize?: number;
  readonly bold?: boolean;
  readonly italic?: boolean;
  readonly underline?: boolean;
  readonly strikethrough?: boolean;
  readonly color?: CodableColor;
}
