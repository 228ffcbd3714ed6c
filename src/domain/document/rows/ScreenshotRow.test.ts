import { expect, test } from "vitest";
import { Bounds } from "#domain/core/Bounds.ts";
import { makeRow, makeShape } from "#test/documents.ts";
import { BackgroundImageConfig } from "../fills/BackgroundImageConfig.ts";
import { CodableColor } from "../fills/CodableColor.ts";
import type { CanvasShapeModel } from "../shapes/CanvasShapeModel.ts";
import { ScreenshotRow } from "./ScreenshotRow.ts";
import { ScreenshotTemplate, TEMPLATE_COLORS } from "./ScreenshotTemplate.ts";

const color = CodableColor.black;

test.each([
  { x: 950, owner: 1 },
  { x: 949, owner: 0 },
  { x: -500, owner: 0 },
  { x: 9000, owner: 2 },
])("a shape 100 wide at $x belongs to screenshot $owner", ({ x, owner }) => {
  expect(ScreenshotRow.owningTemplateIndex(makeRow(), makeShape({ x }))).toBe(owner);
});

test.each([
  { name: "exactly a third next door", fields: { x: 800, width: 600 }, spans: false },
  { name: "more than a third next door", fields: { x: 750, width: 600 }, spans: true },
  { name: "hanging past the row's end", fields: { x: 2400, width: 1000 }, spans: false },
  { name: "hanging past the row's start", fields: { x: -400, width: 1000 }, spans: false },
  {
    name: "cut to its screenshot",
    fields: { x: 750, width: 600, clipToTemplate: true },
    spans: false,
  },
])("a shape $name spans: $spans", ({ fields, spans }) => {
  const row = makeRow({ shapes: [makeShape(fields)] });
  expect(ScreenshotRow.spansMultipleTemplates(row, row.shapes[0]!)).toBe(spans);
  const owner = ScreenshotRow.owningTemplateIndex(row, row.shapes[0]!);
  expect(ScreenshotRow.shapesContained(row, owner)).toHaveLength(spans ? 0 : 1);
});

const plate = { textBackgroundColorData: color, textBackgroundPadding: 30 };

test.each<{ name: string; fields: Partial<CanvasShapeModel>; drawnIn: number[] }>([
  { name: "touching the border", fields: { x: 900 }, drawnIn: [0] },
  { name: "crossing it", fields: { x: 901 }, drawnIn: [0, 1] },
  { name: "cut to its screenshot", fields: { x: 940, clipToTemplate: true }, drawnIn: [0] },
  {
    name: "whose shadow crosses it",
    fields: { x: 840, shadow: { enabled: true } },
    drawnIn: [0, 1],
  },
  {
    name: "whose text plate crosses it",
    fields: { type: "text", x: 880, ...plate },
    drawnIn: [0, 1],
  },
  {
    name: "whose text plate stops short",
    fields: { type: "text", x: 870, ...plate },
    drawnIn: [0],
  },
  {
    name: "whose text outline crosses it",
    fields: { type: "text", x: 895, outlineColorData: color, outlineWidth: 6 },
    drawnIn: [0, 1],
  },
  { name: "with the plate of another type", fields: { x: 880, ...plate }, drawnIn: [0] },
  { name: "of a hidden type", fields: { type: "star", x: 100 }, drawnIn: [] },
])("a shape $name is drawn in $drawnIn", ({ fields, drawnIn }) => {
  const row = makeRow({ shapes: [makeShape(fields)], hiddenShapeTypes: ["star"] });
  const drawn = [0, 1, 2].filter((index) => ScreenshotRow.visibleShapes(row, index).length > 0);
  expect(drawn).toEqual(drawnIn);
});

test("a gradient spans the row, except under screenshots with a background of their own", () => {
  const own = { ...ScreenshotTemplate.make(0), overrideBackground: true, backgroundBlur: 7 };
  const row = makeRow({ backgroundStyle: "gradient", spanBackgroundAcrossRow: true });
  const mixed = { ...row, templates: [row.templates[0]!, row.templates[1]!, own] };
  expect(ScreenshotRow.backgroundFill(mixed, 1)).toEqual({
    fill: mixed,
    width: 3000,
    left: 1000,
    blur: 0,
  });
  expect(ScreenshotRow.backgroundFill(mixed, 2)).toEqual({
    fill: own,
    width: 1000,
    left: 0,
    blur: 7,
  });
  const plain = { ...row, backgroundStyle: "color" } as const;
  expect(ScreenshotRow.backgroundFill(plain, 1)).toEqual({
    fill: plain,
    width: 1000,
    left: 0,
    blur: 0,
  });
});

test("a language's own picture counts where it is painted", () => {
  const base = BackgroundImageConfig.withSource(BackgroundImageConfig.make(), { fileName: "a" });
  const backgroundImageConfig = BackgroundImageConfig.withSource(base, { fileName: "b" }, "de");
  const background = { backgroundStyle: "image", backgroundImageConfig } as const;
  const template = { ...ScreenshotTemplate.make(0), ...background };
  const paints = (fields: Partial<ScreenshotRow>, language = "de") =>
    ScreenshotRow.hasBackgroundImageOverride(makeRow(fields), language);
  expect(paints(background)).toBe(true);
  expect(paints(background, "fr")).toBe(false);
  expect(paints({ templates: [template] })).toBe(false);
  expect(paints({ templates: [{ ...template, overrideBackground: true }] })).toBe(true);
});

test("a press takes the frontmost body under it, locked or not", () => {
  const back = makeShape({ id: "back", width: 400, height: 400 });
  const tilted = makeShape({ id: "tilted", rotation: 45, isLocked: true });
  const cut = makeShape({ id: "cut", x: 900, width: 150, clipToTemplate: true });
  const row = makeRow({ shapes: [back, tilted, cut] });
  const hit = (x: number, y: number) => ScreenshotRow.hitShape(row, { x, y }, row.shapes)?.id;
  expect([hit(50, 50), hit(2, 2), hit(400, 400), hit(401, 400)]).toEqual([
    "tilted",
    "back",
    "back",
    undefined,
  ]);
  expect([hit(1000, 0), hit(1001, 0)]).toEqual(["cut", undefined]);
});

test("a marquee sweeps up what it grazes, but no locked shape", () => {
  const row = makeRow({
    shapes: [
      makeShape({ id: "grazed" }),
      makeShape({ id: "locked", isLocked: true }),
      makeShape({ id: "cut", x: 850, width: 200, clipToTemplate: true }),
      makeShape({ id: "below", y: 5000, clipToTemplate: true }),
    ],
  });
  const targets = ScreenshotRow.marqueeTargets(row, row.shapes);
  expect(targets.map(({ id }) => id)).toEqual(["grazed", "cut"]);
  const sweep = (x: number) => Bounds.fromPoints({ x, y: 100 }, { x: 1040, y: 90 });
  expect([...ScreenshotRow.idsIntersecting(targets, sweep(100))]).toEqual(["grazed", "cut"]);
  expect([...ScreenshotRow.idsIntersecting(targets, sweep(1001))]).toEqual([]);
});

test("chosen screenshots keep the row, and none leave nothing", () => {
  const row = makeRow();
  const [first, ...others] = row.templates.map(({ id }) => id);
  expect(ScreenshotRow.filtering(row, new Set())).toBe(row);
  expect(ScreenshotRow.filtering(row, new Set(others))!.templates.map(({ id }) => id)).toEqual([
    first,
  ]);
  expect(ScreenshotRow.filtering(row, new Set([first!, ...others]))).toBeUndefined();
});

test("the ends of the stack are told in any order", () => {
  const row = makeRow({ shapes: ["a", "b", "c"].map((id) => makeShape({ id })) });
  expect(ScreenshotRow.areFrontmost(row, new Set(["c", "b"]))).toBe(true);
  expect(ScreenshotRow.areFrontmost(row, new Set(["c", "a"]))).toBe(false);
  expect(ScreenshotRow.areBackmost(row, new Set(["b", "a"]))).toBe(true);
  expect(ScreenshotRow.areBackmost(row, new Set())).toBe(false);
});

test("new screenshots take the colours in turn", () => {
  expect(ScreenshotTemplate.make(6).backgroundColor).toEqual(TEMPLATE_COLORS[0]);
  expect(CodableColor.hexKey(ScreenshotTemplate.make(3).backgroundColor)).toBe("#34C759");
});
