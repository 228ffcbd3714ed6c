/*
 * Checks the two sources of colours in a document: those found in its rows, ranked by use, and the
 * palette that the user saves. Both compare colours at the precision of their hex form.
 */
import { expect, test } from "vitest";
import { makeDocument, makeRow, makeShape } from "#test/documents.ts";
import { ColorPalette } from "./ColorPalette.ts";
import { CodableColor } from "./fills/CodableColor.ts";
import { GradientConfig } from "./fills/GradientConfig.ts";

const color = (hex: string) => CodableColor.fromHex(hex)!;

test("colours in use are listed by how often they occur, without saved and invisible ones", () => {
  const gradientConfig = GradientConfig.decode({
    a: 0,
    s: [
      { id: "a", c: "#BB0000", l: 0 },
      { id: "b", c: "#AA0000", l: 1 },
    ],
  });
  const document = makeDocument([
    makeRow({
      gradientConfig,
      shapes: [
        makeShape({ colorData: color("#CC0000"), outlineColorData: color("#CC0000") }),
        makeShape({ type: "image", colorData: color("#DD0000") }),
        makeShape({ colorData: color("#EE000000"), textBackgroundColorData: color("#CC0000") }),
        makeShape({ colorData: color("#FF0000") }),
      ],
    }),
  ]);
  // Saving #FF0000 takes it out of the list of used colours, although a shape still has it.
  const saved = ColorPalette.adding(document, color("#FF0000"));
  const used = ColorPalette.documentColors(saved).map(CodableColor.hexKey);
  // #CC0000 leads with three uses. #AA0000 comes before #BB0000 although the gradient holds them
  // the other way round.
  expect(used).toEqual(["#CC0000", "#AA0000", "#BB0000", "#FFFFFF"]);
  expect(ColorPalette.documentColors(saved, 1)).toHaveLength(1);
});

test("a colour is saved once at the precision of the file, and removed likewise", () => {
  const document = ColorPalette.adding(makeDocument([]), CodableColor.make(0.49, 0, 0));
  // 0.49 * 255 = 124.95 rounds to 125, so both colours are equal once stored. An unchanged palette
  // must return the same document object, which toBe checks.
  const same = CodableColor.make(125 / 255, 0, 0);
  expect(ColorPalette.adding(document, same)).toBe(document);
  expect(ColorPalette.removing(document, CodableColor.white)).toBe(document);
  expect(ColorPalette.removing(document, same).palette).toEqual([]);
});
