/** Plain text set into a width, in one style. */
import type { DrawingContext } from "../DrawingContext.ts";
import type { Paragraph } from "./bidi.ts";
import { breakLines, PARAGRAPH_BREAK } from "./breakLines.ts";
import { fontBox } from "./fontBox.ts";
import type { TextDrawStyle } from "./textStyle.ts";
import { applyFont } from "./textStyle.ts";

export interface TextLine {
  /** The text without the white space that ends the line. */
  readonly text: string;
  readonly width: number;
  readonly paragraph: Paragraph;
  /** Where the line begins in its paragraph. */
  readonly start: number;
}

export interface TextLayout {
  readonly lines: readonly TextLine[];
  readonly lineHeight: number;
  readonly ascent: number;
  readonly height: number;
}

export function layout(
  context: DrawingContext,
  text: string,
  style: TextDrawStyle,
  width: number,
): TextLayout {
  applyFont(context, style);
  const lines = wrap(context, text, width);
  const { ascent, descent } = fontBox(context, style.fontSize);
  const natural = ascent + descent;
  const lineHeight = natural * style.lineHeightMultiple + style.lineSpacing;
  return { lines, lineHeight, ascent, height: lineHeight * (lines.length - 1) + natural };
}

/** The lines of a text in the context's font; every text has at least one. */
function wrap(context: DrawingContext, text: string, maxWidth: number): TextLine[] {
  return text.split(PARAGRAPH_BREAK).flatMap((paragraphText) => {
    const paragraph: Paragraph = { text: paragraphText };
    const measure = (start: number, end: number) =>
      context.measureText(paragraphText.slice(start, end)).width;
    return breakLines(paragraphText, maxWidth, measure).map(({ start, end, width }) => ({
      text: paragraphText.slice(start, end),
      width,
      paragraph,
      start,
    }));
  });
}
