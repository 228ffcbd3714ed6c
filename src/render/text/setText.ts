/** The text of a shape set into its box: what stands where, ready to be painted. */
import type { Size } from "#domain/core/geometry.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { RichTextRun } from "#domain/text/RichTextRun.ts";
import type { DrawingContext } from "../DrawingContext.ts";
import { visualStretches } from "./bidi.ts";
import { drawnFontScale } from "./fitText.ts";
import { layout } from "./layout.ts";
import { fragmentsBetween, layoutRich } from "./layoutRich.ts";
import { displayText, runFontSize, textStyle } from "./textStyle.ts";

/** Characters of one style and one direction. */
export interface TextPiece {
  readonly text: string;
  readonly font: string;
  readonly fontSize: number;
  readonly direction: "ltr" | "rtl";
  readonly width: number;
  /** Absent in plain text. */
  readonly run?: RichTextRun;
}

export interface SetLine {
  readonly width: number;
  /** Measured from the top of the text. */
  readonly baseline: number;
  /** The pieces from left to right. */
  readonly pieces: readonly TextPiece[];
}

export interface SetText {
  readonly letterSpacing: number;
  readonly height: number;
  readonly lines: readonly SetLine[];
}

export function setText(context: DrawingContext, shape: CanvasShapeModel, size: Size): SetText {
  const scale = drawnFontScale(context, shape, size);
  const runs = RichText.displayRuns(shape);
  return runs
    ? setRichText(context, runs, shape, scale, size.width)
    : setPlainText(context, shape, scale, size.width);
}

function setPlainText(
  context: DrawingContext,
  shape: CanvasShapeModel,
  scale: number,
  width: number,
): SetText {
  const style = textStyle(shape, scale);
  const { font, fontSize, letterSpacing } = style;
  const { lines, lineHeight, ascent, height } = layout(context, displayText(shape), style, width);
  return {
    letterSpacing,
    height,
    lines: lines.map((line, i) => {
      const lineEnd = line.start + line.text.length;
      const stretches = visualStretches(line.paragraph, line.start, lineEnd, shape.language);
      const pieces = stretches.map(({ start, end, direction }) => {
        const text = line.paragraph.text.slice(start, end);
        return { text, font, fontSize, direction, width: context.measureText(text).width };
      });
      return { width: line.width, baseline: ascent + i * lineHeight, pieces };
    }),
  };
}

function setRichText(
  context: DrawingContext,
  runs: readonly RichTextRun[],
  shape: CanvasShapeModel,
  scale: number,
  width: number,
): SetText {
  const { lines, lineHeights, height } = layoutRich(context, runs, shape, scale, width);
  let top = 0;
  return {
    letterSpacing: textStyle(shape, scale).letterSpacing,
    height,
    lines: lines.map((line, i) => {
      const baseline = top + line.ascent;
      top += lineHeights[i]!;
      const stretches = visualStretches(line.paragraph, line.start, line.end, shape.language);
      const pieces = stretches.flatMap(({ start, end, direction }) => {
        const fragments = fragmentsBetween(context, line.paragraph, start, end);
        if (direction === "rtl") fragments.reverse();
        return fragments.map((fragment) => ({
          ...fragment,
          direction,
          fontSize: runFontSize(fragment.run, shape) * scale,
        }));
      });
      return { width: line.width, baseline, pieces };
    }),
  };
}
