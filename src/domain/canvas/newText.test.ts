import { describe, expect, it } from "vitest";
import { makeRow, makeShape } from "#test/documents.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { GradientConfig } from "../document/fills/GradientConfig.ts";
import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { newText } from "./newText.ts";

const CENTER = { x: 500, y: 1000 };
const dark = makeRow({ backgroundColor: CodableColor.make(0.1, 0.1, 0.3) });
const device = makeShape({ type: "device", x: 200, y: 400, width: 600, height: 1200 });
const add = (row: ScreenshotRow, isAimed = false) => {
  const text = newText(row, CENTER, () => 200, isAimed);
  return { y: text.y, height: text.height, isBlack: text.colorData === CodableColor.black, text };
};

describe("a new text", () => {
  it("goes above the device, then below it, then onto it, in a colour to read there", () => {
    let row: ScreenshotRow = { ...dark, shapes: [device] };
    const places = [0, 1, 2].map(() => {
      const { text, ...place } = add(row);
      row = { ...row, shapes: [...row.shapes, text] };
      return place;
    });
    expect(places).toEqual([
      { y: 89, height: 222, isBlack: false },
      { y: 1689, height: 222, isBlack: false },
      { y: 889, height: 222, isBlack: true },
    ]);
  });

  it("stays where it was asked for, and in the middle where no device stands", () => {
    expect(add({ ...dark, shapes: [device] }, true).y).toBe(889);
    const { text } = add({ ...dark, shapes: [{ ...device, y: 1200 }] });
    expect(text.y).toBe(889);
    expect(add({ ...dark, shapes: [text] }).y).toBeGreaterThanOrEqual(text.y + text.height);
  });

  const card = makeShape({ type: "rectangle", width: 1000, height: 2000 });
  const white = { ...card, colorData: CodableColor.white };
  const stops = [CodableColor.white, CodableColor.black];
  const fillGradientConfig: GradientConfig = {
    ...GradientConfig.make(),
    angle: 180,
    stops: stops.map((colorData, location) => ({ id: `${location}`, colorData, location })),
  };
  const fading = { ...card, fillStyle: "gradient" as const, fillGradientConfig };
  it.each([
    { on: "the background", shapes: [], isBlack: false },
    { on: "a white card", shapes: [white], isBlack: true },
    {
      on: "a card through which that shines",
      shapes: [{ ...white, opacity: 0.5 }],
      isBlack: false,
    },
    { on: "the light end of a gradient", shapes: [{ ...fading, y: 800 }], isBlack: true },
    { on: "its dark end", shapes: [{ ...fading, y: -800 }], isBlack: false },
    {
      on: "a screen with a picture",
      shapes: [{ ...device, screenshotFileName: "a.png" }],
      isBlack: false,
    },
  ])("can be read on $on", ({ shapes, isBlack }) => {
    expect(add({ ...dark, shapes }, true).isBlack).toBe(isBlack);
  });
});
