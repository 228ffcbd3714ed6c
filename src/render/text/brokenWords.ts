import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { RichTextRun } from "#domain/text/RichTextRun.ts";
import { drawnFontScale } from "./fitText.ts";
import { layout } from "./layout.ts";
import { layoutRich } from "./layoutRich.ts";
import { measurer } from "./measureText.ts";
import { displayText, textStyle } from "./textStyle.ts";

/**
 * The offsets at which the drawing breaks words that are wider than their line. Without runs the
 * text has the look of the shape.
 */
export function brokenWords(
  shape: CanvasShapeModel,
  text: string,
  runs: readonly RichTextRun[] | undefined,
  width: number,
): readonly number[] {
  const context = measurer();
  const { lines } = runs
    ? layoutRich(context, runs, shape, 1, width)
    : layout(context, text, textStyle(shape), width);
  const breaks: number[] = [];
  let paragraph = lines[0]?.paragraph;
  let paragraphStart = 0;
  for (const line of lines) {
    if (paragraph && line.paragraph !== paragraph) {
      paragraphStart += paragraph.text.length + 1;
      ({ paragraph } = line);
    }
    const isInWord = line.start > 0 && /\S/.test(line.paragraph.text[line.start - 1]!);
    if (isInWord) breaks.push(paragraphStart + line.start);
  }
  return breaks;
}

/**
 * Whether the shape, already resolved for its language, is drawn with a word parted in the middle.
 * Where words stand together without blanks, lines end inside of what stands between two blanks.
 */
export function partsWords(shape: CanvasShapeModel): boolean {
  if (shape.width <= 0) return false;
  const context = measurer();
  const scale = drawnFontScale(context, shape, shape);
  const runs = RichText.displayRuns(shape);
  const { lines } = runs
    ? layoutRich(context, runs, shape, scale, shape.width)
    : layout(context, displayText(shape), textStyle(shape, scale), shape.width);
  return lines.some(({ paragraph, start }, index) => {
    const length = start - (lines[index - 1]?.start ?? 0);
    return start > 0 && isInWord(paragraph.text.slice(start - length, start + length), length);
  });
}

function isInWord(text: string, offset: number): boolean {
  if (!/^[\p{L}\p{M}\p{N}'’][\p{L}\p{M}\p{N}]/u.test(text.slice(offset - 1))) return false;
  const word = text.slice(0, offset).split(/\s/).at(-1)! + text.slice(offset).split(/\s/)[0]!;
  return !JOINED.test(word);
}

/** Scripts that put no blanks between words. */
const JOINED =
  /[\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Thai}\p{sc=Lao}\p{sc=Khmer}\p{sc=Myanmar}\p{sc=Tibetan}]/u;
