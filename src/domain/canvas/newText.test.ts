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
  it("is a headline above the device, then a subtitle below it, in a colour to read there", () => {
    let row: ScreenshotRow = { ...dark, shapes: [device] };
    const places = [0, 1, 2].map(() => {
      const { text, y, isBlack } = add(row);
      row = { ...row, shapes: [...row.shapes, text] };
      return { y: Math.round(y), fontSize: text.fontSize, isBlack };
    });
    expect(places).toEqual([
      { y: 89, fontSize: 110, isBlack: false },
      { y: 1694, fontSize: 61, isBlack: false },
      { y: 896, fontSize: 61, isBlack: true },
    ]);
  });

  it("stays where it was asked for", () => {
    expect(add({ ...dark, shapes: [device] }, true).y).toBe(889);
  });

  const headline = makeShape({ type: "text", x: 75, width: 850, height: 222 });
  const star = makeShape({ type: "star", width: 300, height: 400 });
  const badge = makeShape({ x: 100, y: 300, width: 400, height: 400, rotation: 10 });
  it.each([
    { place: "in the middle of an empty screenshot", shapes: [], y: 889 },
    {
      place: "over a phone, whatever a badge in the corner says",
      shapes: [
        device,
        makeShape({ x: 700, y: 50, width: 250, height: 150 }),
        { ...headline, x: 715, y: 75, width: 220, height: 100 },
      ],
      y: 89,
    },
    {
      place: "over two phones side by side",
      shapes: [0, 520].map((x) => ({ ...device, x, width: 480 })),
      y: 89,
    },
    { place: "over a phone on its side", shapes: [{ ...device, rotation: 90 }], y: 239 },
    { place: "over an icon where no phone is", shapes: [{ ...star, y: 800 }], y: 289 },
    {
      place: "beside that of the next screenshot, moved a little",
      shapes: [device, { ...headline, x: 900, y: 89 }],
      y: 89,
    },
    {
      place: "over a phone, on what decorates it, where nothing is free",
      shapes: [device, { ...star, x: 350 }, { ...star, x: 350, y: 1600 }],
      y: 89,
    },
    {
      place: "over a phone, whatever a wide button below it says",
      shapes: [
        device,
        makeShape({ x: 150, y: 1750, width: 700, height: 180 }),
        { ...headline, x: 200, y: 1770, width: 595, height: 140 },
      ],
      y: 89,
    },
    {
      place: "over a phone, though a subtitle is left below it",
      shapes: [device, { ...headline, x: 40, width: 920, y: 1694, height: 200, fontSize: 61 }],
      y: 89,
    },
    {
      place: "where only a badge has words",
      shapes: [device, { ...badge, rotation: 0 }, { ...headline, x: 130, y: 389, width: 340 }],
      y: 39,
    },
  ])("is a headline $place", ({ shapes, y }) => {
    const { text } = add({ ...dark, shapes });
    expect([Math.round(text.y), text.fontSize]).toEqual([y, 110]);
  });

  it.each([
    { place: "close under the headline", shapes: [{ ...headline, y: 100 }], y: 417 },
    {
      place: "under the words of one that outgrow it",
      shapes: [{ ...headline, y: 100, height: 9 }],
      y: 406,
    },
    {
      place: "over one that leaves no room above its phone",
      shapes: [
        { ...headline, y: 770 },
        { ...device, y: 1000 },
      ],
      y: 463,
    },
    {
      place: "under the headline below a phone, not between them",
      shapes: [
        { ...device, y: -600 },
        { ...headline, y: 1000 },
      ],
      y: 1317,
    },
    {
      place: "under a headline on a band of its own",
      shapes: [makeShape({ width: 1000, height: 290 }), { ...headline, y: 34 }, device],
      y: 1694,
    },
    {
      place: "under a headline on a round spot",
      shapes: [makeShape({ type: "circle", x: 300, width: 400, height: 400 }), headline],
      y: 506,
    },
    {
      place: "under a headline that had to be small, and has more room now",
      shapes: [{ ...headline, y: 100, fontSize: 61 }],
      y: 417,
    },
    {
      place: "under a headline across two screenshots",
      shapes: [{ ...headline, x: 200, y: 889, width: 1600 }],
      y: 1206,
    },
  ])("is a subtitle $place", ({ shapes, y }) => {
    const { text } = add({ ...dark, shapes });
    expect([Math.round(text.y), text.fontSize]).toEqual([y, 61]);
  });

  it("is the same subtitle under a short headline and a long one", () => {
    const textHeight = ({ text }: CanvasShapeModel) => (text === "Free" ? 100 : 200);
    const [short, long] = ["Free", "See how far you have come"].map((text) => {
      const shapes = [{ ...headline, y: 100, text }];
      return newText({ ...dark, shapes }, CENTER, textHeight, false);
    });
    expect(short).toEqual({ ...long, id: short!.id });
  });

  const wide = { ...dark, templateWidth: 2000, templateHeight: 1000 };
  const inWide = (...shapes: CanvasShapeModel[]) =>
    newText({ ...wide, shapes }, { x: 1000, y: 500 }, () => 200, false);

  it("goes beside a phone or an icon in a wide screenshot, where there is room", () => {
    for (const shape of [device, star]) {
      const text = inWide({ ...shape, x: 900, y: 100, width: 400, height: 800 });
      expect(text).toMatchObject({ x: 67.5, y: 389, width: 765, fontSize: 110 });
    }
  });

  const phone = { ...device, x: 800, y: 100, width: 400, height: 800 };
  it.each([
    { place: "left of a phone that was moved a little", shapes: [{ ...phone, x: 790 }], x: 59 },
    { place: "beside a logo in the corner", shapes: [phone, { ...star, height: 300 }], x: 60 },
    {
      place: "between a logo and a phone",
      shapes: [
        { ...phone, x: 1400 },
        { ...star, y: 300 },
      ],
      x: 383,
    },
    {
      place: "on the other side of a logo that leaves no room",
      shapes: [phone, { ...star, x: 250, y: 150, height: 700 }],
      x: 1260,
    },
    {
      place: "under its headline, on whichever side",
      shapes: [phone, { ...headline, x: 1200, y: 100, width: 680 }],
      x: 1232,
    },
  ])("stands $place in a wide screenshot", ({ shapes, x }) => {
    expect(Math.round(inWide(...shapes).x)).toBe(x);
  });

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
