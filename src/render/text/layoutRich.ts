/** Rich text set into a width: runs in their own fonts that share lines and words. */
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { RichTextRun } from "#domain/text/RichTextRun.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import type { Paragraph } from "./bidi.ts";
import { breakLines, PARAGRAPH_BREAK } from "./breakLines.ts";
import { type FontBox, fontBox } from "./fontBox.ts";
import { applySpacing, runFont, runFontSize, textStyle } from "./textStyle.ts";

/** What one run adds to a paragraph. */
interface RunStretch {
  readonly run: RichTextRun;
  readonly font: string;
  readonly start: number;
  readonly end: number;
}

interface RichParagraph extends Paragraph {
  readonly stretches: readonly RunStretch[];
}

/** A piece of a line in one run's style. */
export interface TextFragment {
  readonly run: RichTextRun;
  readonly text: string;
  readonly font: string;
  readonly width: number;
}

export interface RichTextLine extends FontBox {
  readonly paragraph: RichParagraph;
  readonly start: number;
  readonly end: number;
  readonly width: number;
}

export interface RichTextLayout {
  readonly lines: readonly RichTextLine[];
  readonly lineHeights: readonly number[];
  readonly height: number;
}

export function layoutRich(
  context: DrawingContext,
  runs: readonly RichTextRun[],
  shape: CanvasShapeModel,
  scale: number,
  maxWidth: number,
): RichTextLayout {
  const { letterSpacing, lineHeightMultiple, lineSpacing } = textStyle(shape, scale);
  applySpacing(context, letterSpacing);

  const boxes = new Map<string, FontBox>();
  const boxOf = (run: RichTextRun, font: string): FontBox => {
    let box = boxes.get(font);
    if (!box) {
      context.font = font;
      box = fontBox(context, runFontSize(run, shape) * scale);
      boxes.set(font, box);
    }
    return box;
  };
  const firstRun = runs[0] ?? { text: "" };
  const emptyLineBox = boxOf(firstRun, runFont(firstRun, shape, scale));

  const lines = paragraphsOf(runs, (run) => runFont(run, shape, scale)).flatMap((paragraph) => {
    const measure = (start: number, end: number) =>
      fragmentsBetween(context, paragraph, start, end).reduce((sum, { width }) => sum + width, 0);
    return breakLines(paragraph.text, maxWidth, measure).map((range) => {
      const lineBoxes = stretchesBetween(paragraph, range.start, range.end).map((stretch) =>
        boxOf(stretch.run, stretch.font),
      );
      return { paragraph, ...range, ...tallest(lineBoxes.length > 0 ? lineBoxes : [emptyLineBox]) };
    });
  });

  const naturalHeights = lines.map(({ ascent, descent }) => ascent + descent);
  const lineHeights = naturalHeights.map((natural) => natural * lineHeightMultiple + lineSpacing);
  const height =
    lineHeights.slice(0, -1).reduce((sum, lineHeight) => sum + lineHeight, 0) +
    naturalHeights.at(-1)!;
  return { lines, lineHeights, height };
}

/** The pieces of a paragraph between two offsets, in reading order, measured. */
export function fragmentsBetween(
  context: DrawingContext,
  paragraph: RichParagraph,
  start: number,
  end: number,
): TextFragment[] {
  return stretchesBetween(paragraph, start, end).map((stretch) => {
    const text = paragraph.text.slice(Math.max(start, stretch.start), Math.min(end, stretch.end));
    context.font = stretch.font;
    return { run: stretch.run, font: stretch.font, text, width: context.measureText(text).width };
  });
}

function stretchesBetween(paragraph: RichParagraph, start: number, end: number): RunStretch[] {
  return paragraph.stretches.filter((stretch) => stretch.start < end && stretch.end > start);
}

/** Words run on from run to run; only a paragraph break inside a run starts a new paragraph. */
function paragraphsOf(
  runs: readonly RichTextRun[],
  fontOf: (run: RichTextRun) => string,
): RichParagraph[] {
  const paragraphs: { text: string; stretches: RunStretch[] }[] = [{ text: "", stretches: [] }];
  for (const run of runs) {
    const font = fontOf(run);
    for (const [i, part] of run.text.split(PARAGRAPH_BREAK).entries()) {
      if (i > 0) paragraphs.push({ text: "", stretches: [] });
      if (part === "") continue;
      const paragraph = paragraphs.at(-1)!;
      const start = paragraph.text.length;
      paragraph.text += part;
      paragraph.stretches.push({ run, font, start, end: paragraph.text.length });
    }
  }
  return paragraphs;
}

function tallest(boxes: readonly FontBox[]): FontBox {
  return {
    ascent: Math.max(...boxes.map(({ ascent }) => ascent)),
    descent: Math.max(...boxes.map(({ descent }) => descent)),
  };
}
