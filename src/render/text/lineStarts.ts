import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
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
  const paragraphBreaks = text.matchAll(new RegExp(PARAGRAPH_BREAK, "g"));
  let { paragraph } = lines[0]!;
  let offset = 0;
  let drawn = 0;
  return lines.map((line) => {
    if (line.paragraph !== paragraph) {
      const { 0: characters, index } = paragraphBreaks.next().value!;
      offset = index + characters.length;
      drawn = 0;
      ({ paragraph } = line);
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
