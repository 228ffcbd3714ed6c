import { describe, expect, it } from "vitest";
import { makeRow, makeShape } from "#test/documents.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { GradientConfig } from "../document/fills/GradientConfig.ts";
import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { newText, newTextOn } from "./newText.ts";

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

  it("stays where it was asked for", () => {
    expect(add({ ...dark, shapes: [device] }, true).y).toBe(889);
  });

  const headline = makeShape({ type: "text", x: 75, width: 850, height: 222 });
  const star = makeShape({ type: "star", width: 300, height: 400 });
  it.each([
    { place: "in the middle of an empty screenshot", shapes: [], y: 889 },
    { place: "under a headline", shapes: [{ ...headline, y: 100 }], y: 1035 },
    {
      place: "under the words of one that outgrow it",
      shapes: [{ ...headline, y: 100, height: 9 }],
      y: 1029,
    },
    { place: "over one that stands far down", shapes: [{ ...headline, y: 1700 }], y: 765 },
    {
      place: "over a headline that leaves no room above its phone",
      shapes: [
        { ...headline, y: 770 },
        { ...device, y: 1000 },
      ],
      y: 300,
    },
    {
      place: "under the headline below a phone, not between them",
      shapes: [
        { ...device, y: -600 },
        { ...headline, y: 1000 },
      ],
      y: 1485,
    },
    {
      place: "over a phone with a badge on its corner",
      shapes: [device, { ...star, x: 810, y: 250, width: 200, height: 200 }],
      y: 89,
    },
    {
      place: "over two phones side by side",
      shapes: [0, 520].map((x) => ({ ...device, x, width: 480 })),
      y: 89,
    },
    {
      place: "under a headline that reaches in from the next screenshot",
      shapes: [{ ...headline, x: 500, y: 889, width: 1500 }],
      y: 1429,
    },
    {
      place: "over a phone that was laid on its side",
      shapes: [{ ...device, rotation: 90 }],
      y: 239,
    },
    {
      place: "onto a decoration before it goes onto a phone",
      shapes: [device, star, { ...star, y: 1600 }],
      y: 89,
    },
  ])("goes $place", ({ shapes, y }) => {
    const { text } = add({ ...dark, shapes });
    expect([Math.round(text.y), text.height, text.fontSize]).toEqual([y, 222, 110]);
  });

  it("goes beside a phone or an icon in a wide screenshot, where there is more room", () => {
    for (const shape of [device, star]) {
      const shapes = [{ ...shape, x: 900, y: 100, width: 400, height: 800 }];
      const wide = { ...dark, templateWidth: 2000, templateHeight: 1000, shapes };
      const text = newText(wide, { x: 1000, y: 500 }, () => 200, false);
      expect(text).toMatchObject({ x: 67.5, y: 389, width: 765, fontSize: 110 });
    }
  });

  const badge = makeShape({ x: 100, y: 300, width: 400, height: 400, rotation: 10 });
  const on = (fields: Partial<CanvasShapeModel>, ...above: CanvasShapeModel[]) => {
    const shape = { ...badge, ...fields };
    return newTextOn({ ...dark, shapes: [shape, ...above] }, shape, () => 200);
  };

  it("lies on a badge or a button, as wide and turned as that", () => {
    expect(on({})).toMatchObject({ x: 130, width: 340, fontSize: 61, rotation: 10 });
    expect(on({ type: "circle" })).toBeDefined();
    expect(on({ width: 900, height: 250 })).toMatchObject({ width: 765, fontSize: 110 });
  });

  it.each([0, 70, 90])("can be read on a button that is turned by %i degrees", (rotation) => {
    const button = { width: 900, height: 250, rotation, colorData: CodableColor.white };
    expect(on(button)?.colorData).toBe(CodableColor.black);
  });

  it.each([
    { what: "a card", shapes: [{ width: 900 }] },
    { what: "a line", shapes: [{ height: 20 }] },
    { what: "a star", shapes: [{ type: "star" as const }] },
    { what: "a badge in which its words would break", shapes: [{ width: 200 }] },
    { what: "a badge with an icon", shapes: [{}, { ...star, x: 110, y: 450, width: 60 }] },
  ])("doesn't lie on $what", ({ shapes: [shape, ...above] }) => {
    expect(on(shape!, ...above.map(makeShape))).toBeUndefined();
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
    { on: "a small white badge", shapes: [{ ...white, x: 400, width: 200 }], isBlack: false },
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
