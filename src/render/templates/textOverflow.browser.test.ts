import { expect, test } from "vitest";
import { CustomFontRegistry } from "#domain/fonts/CustomFontRegistry.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { buildFont } from "#test/fonts/buildFont.ts";
import { overflowingTranslations, overflowUploadIssues } from "./textOverflow.ts";

// Letters are half the font size wide in a line box as high as the font size: much wider ones than
// those of the stand-in that measures while the font isn't loaded.
const FONT = "Test Overflow";

test("translations are measured in fonts that the canvas hasn't loaded", async () => {
  const text = makeShape({
    id: "text",
    type: "text",
    text: "ii",
    fontName: FONT,
    fontSize: 20,
    height: 25,
  });
  const german = { text: { text: "iiiii iiiii" } };
  const data = makeDocument(
    [makeRow({ shapes: [text] })],
    makeLocaleState(["en", "de"], { de: german }),
  );
  const load = async () => {
    const face = new FontFace(FONT, buildFont({}), { weight: "100 900" });
    document.fonts.add(await face.load());
  };
  const fonts = CustomFontRegistry.make([]);
  const loader = { load, fontRegistry: () => fonts };
  expect([...(await overflowingTranslations(data, loader))]).toEqual(["text/de"]);
  expect(await overflowUploadIssues(data, loader)).toMatchObject([
    { message: { text: "Text doesn't fit its box in %@.", values: [{ items: ["DE"] }] } },
  ]);
});
