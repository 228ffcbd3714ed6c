/*
 * Lays the text out at full font size in the given width and gathers the line starts that fall
 * within a word. Lines count their offsets from their own paragraph, so the walk keeps the
 * paragraph's start to turn them into offsets of the whole text.
 */
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { RichTextRun } from "#domain/text/RichTextRun.ts";
import { layout } from "./layout.ts";
import { layoutRich } from "./layoutRich.ts";
import { measurer } from "./measureText.ts";
import { placesBesideMarks } from "./splitWords.ts";
import { textStyle } from "./textStyle.ts";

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
  let { paragraph } = lines[0]!;
  let paragraphStart = 0;
  let besideMarks = placesBesideMarks(paragraph.text);
  for (const line of lines) {
    // Compared as objects, so that two paragraphs of equal text stay apart.
    if (line.paragraph !== paragraph) {
      paragraphStart += paragraph.text.length + 1;
      ({ paragraph } = line);
      besideMarks = placesBesideMarks(paragraph.text);
    }
    // Blanks end the line before, so a start right after another character parts a word: "abcd",
    // "ef", "gh" from "abcdef gh" gives 4, but not 7.
    const isInWord = line.start > 0 && /\S/.test(line.paragraph.text[line.start - 1]!);
    if (isInWord || besideMarks.has(line.start)) breaks.push(paragraphStart + line.start);
  }
  return breaks;
}
