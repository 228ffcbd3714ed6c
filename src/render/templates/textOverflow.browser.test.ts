/*
 * Measures translations in a font that is built here and registered only when the loader is
 * called. One text box, 100 wide, is given a text for each language, and both ways of asking,
 * table cells and upload warnings, must name the same languages. The first test must stay first,
 * because the font remains in the document once it is added.
 */
import { expect, test } from "vitest";
import { CustomFontRegistry } from "#domain/fonts/CustomFontRegistry.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { buildFont } from "#test/fonts/buildFont.ts";
import { overflowingTranslations, overflowUploadIssues } from "./textOverflow.ts";

// Letters are half the font size wide in a line box as high as the font size: much wider ones than
// those of the stand-in that measures while the font isn't loaded.
const FONT = "Test Overflow";

/**
 * The measured texts are kept by registry, so the loader gives the same one at each call.
 */
const fonts = CustomFontRegistry.make([]);
const loader = {
  load: async () => {
    // The range lets this one face serve whatever weight from 100 to 900 a shape asks for.
    const face = new FontFace(FONT, buildFont({}), { weight: "100 900" });
    document.fonts.add(await face.load());
  },
  fontRegistry: () => fonts,
};

function translated(height: number, texts: Readonly<Record<string, string>>) {
  const fields = { type: "text", text: "ii", fontName: FONT, fontSize: 20, width: 100 } as const;
  const text = makeShape({ ...fields, id: "text", height });
  // The outer key is the id of the shape, the inner one its field.
  const overrides = Object.entries(texts).map(([code, own]) => [code, { text: { text: own } }]);
  const languages = makeLocaleState(["en", ...Object.keys(texts)], Object.fromEntries(overrides));
  return makeDocument([makeRow({ shapes: [text] })], languages);
}

test("translations are measured in fonts that the canvas hasn't loaded", async () => {
  // Letters are 10 wide, so 11 characters need 110 of 100 and take two lines: 40 high in a box of
  // 25.
  const data = translated(25, { de: "iiiii iiiii" });
  expect([...(await overflowingTranslations(data, loader))]).toEqual(["text/de"]);
  expect(await overflowUploadIssues(data, loader)).toMatchObject([
    { message: { text: "Text doesn't fit its box in %@.", values: [{ items: ["DE"] }] } },
  ]);
});

test("a word that is parted in the middle doesn't fit, where blanks part words", async () => {
  // The box holds three lines, so height is no fault here. The 13 letters of the Finnish word need
  // 130 and are parted, while "Wochenend-" fills exactly 100 and breaks after its hyphen.
  const data = translated(60, {
    fi: "viherkasviasi",
    de: "Wochenend-Plan",
    ja: "植物を毎日世話しましょう",
    "ja-JP": "植物careをしましょう",
  });
  expect([...(await overflowingTranslations(data, loader))]).toEqual(["text/fi"]);
  expect(await overflowUploadIssues(data, loader)).toMatchObject([
    { message: { values: [{ items: ["FI"] }] } },
  ]);
});
