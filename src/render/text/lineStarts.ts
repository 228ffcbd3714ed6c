import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import { inCapitals } from "#domain/text/textLanguage.ts";
import { PARAGRAPH_BREAK } from "./breakLines.ts";
import { drawnFontScale, layoutAtScale } from "./fitText.ts";
import { measurer } from "./measureText.ts";

/** Where the drawing begins its lines, by offsets into the shape's text. */
export function lineStarts(shape: CanvasShapeModel): readonly number[] {
  const context = measurer();
  const scale = drawnFontScale(context, shape, shape);
  const { lines } = layoutAtScale(context, shape, shape.width, scale);
  const text = shape.text ?? "";
  const starts = paragraphStarts(shape);
  let { paragraph } = lines[0]!;
  let offset = starts.shift()!;
  let drawn = 0;
  return lines.map((line) => {
    if (line.paragraph !== paragraph) {
      ({ paragraph } = line);
      offset = starts.shift()!;
      drawn = 0;
    }
    // As a capital, "ß" is two letters.
    while (drawn < line.start) {
      const letter = String.fromCodePoint(text.codePointAt(offset)!);
      drawn += (shape.uppercase ? inCapitals(letter, shape.language) : letter).length;
      offset += letter.length;
    }
    return offset;
  });
}

/** Each run is parted by itself, as it is for the drawing: a break may begin in one and end in the next. */
function paragraphStarts(shape: CanvasShapeModel): number[] {
  const starts = [0];
  let runStart = 0;
  for (const { text } of RichText.editableRuns(shape)) {
    for (const { 0: characters, index } of text.matchAll(new RegExp(PARAGRAPH_BREAK, "g"))) {
      starts.push(runStart + index + characters.length);
    }
    runStart += text.length;
  }
  return starts;
}
