import { expect, test } from "vitest";
import { makeShape } from "#test/documents.ts";
import { surface } from "#test/drawing/pixels.ts";
import { buildFont } from "#test/fonts/buildFont.ts";
import "../fonts/lookAlikeFaces.ts";
import { lacksLetters } from "./lacksLetters.ts";
import { paintText } from "./paintText.ts";
import { textFonts } from "./textFonts.ts";

/** It stands for any letter that no installed font has. */
const UNKNOWN = "\u{F1234}";

test.each([
  ["Latin", "Hello", "Nothing Else", false],
  ["a letter of the next font in the list", "שלום", "Helvetica Neue", false],
  ["a letter of no font", `Hello ${UNKNOWN}`, "Helvetica Neue", true],
  ["a letter of no font, where the text's own shows nothing for it", UNKNOWN, "Nothing Else", true],
])(
  "%s: a box stands where a letter is missing, and is known",
  async (_, text, fontName, isLacking) => {
    document.fonts.add(await new FontFace("Nothing Else", buildFont({})).load());
    const shape = makeShape({ type: "text", text, fontName, fontSize: 20, width: 200, height: 50 });
    await document.fonts.load(textFonts(shape)[0]!.font, text);
    expect(lacksLetters(shape)).toBe(isLacking);

    const context = surface(200, 50);
    paintText(context, shape, shape, "en", [{ kind: "fill", style: "#000", runColors: true }]);
    expect(context.getImageData(0, 0, 200, 50).data.some((value) => value > 0)).toBe(true);
  },
);
