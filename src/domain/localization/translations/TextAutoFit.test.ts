/*
 * Checks the fitting of translations with a made-up text measure, so that each expected size and
 * edge can be worked out by hand. Most cases go through one helper, which puts a single German
 * text into a box and hands back the result for it; neighbours in the row then limit how far the
 * box may grow. The last test instead runs over all boxes of a shared string, where each fit
 * changes the state that the next one sees.
 */
import { describe, expect, it } from "vitest";
import { makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { MeasureText } from "#domain/text/MeasureText.ts";
import { LocaleService } from "../LocaleService.ts";
import { TextAutoFit } from "./TextAutoFit.ts";

/**
 * Every character is half as wide as high, and lines follow each other without a gap. Only words of "w"
 * count as parted where they are wider than the box.
 */
const measureText: MeasureText = ({ text = "", width, fontSize = 72 }, fontScale = 1) => {
  // A scale and a stored font size measure alike here: 80 at 0.5 gives the same lines as 40.
  const size = fontSize * fontScale;
  // A box 400 wide takes 10 characters at size 80 and 12 at 66. At least one per line keeps the
  // height finite for huge sizes.
  const charactersPerLine = Math.max(1, Math.floor(width / (size / 2)));
  return {
    height: Math.ceil(text.length / charactersPerLine) * size,
    partedWords: (text.match(/w+/g) ?? []).filter((word) => word.length > charactersPerLine).length,
  };
};

/** A box for one line of ten characters at size 80, in the middle of a canvas 2000 high. */
const box = { id: "box", type: "text", text: "x".repeat(10), fontSize: 80 } as const;
const frame = { x: 0, y: 1000, width: 400, height: 80 };

/**
 * Fits the German text of one box. `fields` change the box itself, `override` only its German
 * entry: a `fontSize` there counts as the language's own and rules out shrinking.
 */
function fit(
  text: string,
  fields: Partial<CanvasShapeModel> = {},
  override: ShapeLocaleOverride = {},
  others: readonly Partial<CanvasShapeModel>[] = [],
) {
  const shape = makeShape({ ...box, ...frame, ...fields });
  const row = makeRow({ shapes: [shape, ...others.map(makeShape)] });
  const state = makeLocaleState(["en", "de"], { de: { box: { text, ...override } } });
  return TextAutoFit.fit(shape, "de", row, state, measureText);
}

/**
 * Neighbours as wide as the box, named by the edge that faces it: `above(950)` leaves 50 free over
 * a box at 1000.
 */
const above = (bottom: number) => ({ y: 0, height: bottom, width: 400 });
const below = (top: number) => ({ y: top, height: 100, width: 400 });

describe("a translation that overflows its box", () => {
  it("shrinks mildly to the largest whole size that fits", () => {
    // Twelve characters fit on a line up to size 66.7. That is more than 64, the preferred least,
    // so the box needn't grow.
    const result = fit("x".repeat(12));
    expect(result.contribution).toEqual({ offsetY: 0, addedHeight: 0, fontSize: 66 });
    expect(result).toMatchObject({ fontScale: 66 / 80, stillOverflows: false });
    expect(TextAutoFit.action(result)).toBe("shrink");
  });

  it("leaves the shrinking to a shape that shrinks its text by itself", () => {
    // Such a shape gets no `fontSize` in its contribution; only the scale tells of the shrinking.
    const result = fit("x".repeat(12), { shrinkToFit: true });
    expect(result.contribution).toEqual({ offsetY: 0, addedHeight: 0 });
    expect(result.fontScale).toBeCloseTo(0.833, 2);
  });

  it("grows before it shrinks much, no more than it needs", () => {
    // Two lines at 0.8 of the size need 48 more, which the search finds to a fraction and rounds up.
    const result = fit("x".repeat(24));
    expect(result.contribution).toMatchObject({ offsetY: -24.5, addedHeight: 49 });
    expect(result.contribution.fontSize).toBeGreaterThanOrEqual(64);
    expect(TextAutoFit.action(result)).toBe("grow_and_shrink");
  });

  it.each([
    { align: "top", offsetY: -10 },
    { align: "bottom", offsetY: -40 },
    { align: "center", offsetY: -20 },
  ] as const)("grows by 40 from its $align into 50 above and 30 below", ({ align, offsetY }) => {
    // A size of its own may not shrink: two lines need 40 more.
    const fields = { textVerticalAlign: align, height: 120 };
    // The third neighbour would leave just 1 below, but it starts at 400, where the box ends, and
    // so doesn't count.
    const others = [above(950), below(1150), { ...below(1121), x: 400 }];
    const { contribution } = fit("x".repeat(20), fields, { fontSize: 80 }, others);
    expect(contribution).toEqual({ offsetY, addedHeight: 40 });
  });

  // Its centre is at 240, like that of the box at x 40. With a radius of 250 and half the box's
  // width of 200, the corners stay inside up to 150 from the middle: 1040 ± 150 gives 890 and
  // 1190.
  const disc = { type: "circle", x: -10, width: 500, height: 500 } as const;

  it.each<[string, Partial<CanvasShapeModel>, Partial<CanvasShapeModel>[], number[]]>([
    ["as far from the top as from the sides", {}, [], [40, 1960]],
    ["a sixteenth from the top where it is narrow", { x: 300 }, [], [62.5, 1937.5]],
    ["away from the top on two screenshots", { x: 960, width: 1000 }, [], [40, 1960]],
    ["where it is if that is nearer", { y: 10, height: 1960 }, [], [10, 1970]],
    ["on its ground", {}, [{ y: 800, width: 1000, height: 500 }], [800, 1300]],
    ["away from the top of its ground", {}, [{ width: 3000, height: 2000 }], [40, 1960]],
    ["on a smaller plate", {}, [{ x: 50, y: 1010, width: 380, height: 60 }], [1000, 1080]],
    ["on a round plate", {}, [{ ...disc, y: 790 }], [890, 1190]],
    ["off a circle", {}, [{ ...disc, y: 1090 }], [40, 1090]],
    ["off what reaches into it", {}, [{ y: 1070, width: 500, height: 800 }], [40, 1080]],
    ["off what is turned into it", {}, [{ x: 200, y: 1090, rotation: 45 }], [40, 1080]],
    ["free of marks behind words", {}, [1005, 1050].map((y) => ({ y, height: 20 })), [40, 1960]],
    ["free of a text in its place", {}, [{ type: "text", y: 1008 }], [40, 1960]],
  ])("stays %s", (_where, fields, others, edges) => {
    const place = { ...frame, x: 40, ...fields, textVerticalAlign: "center" } as const;
    // So long a text fits nowhere and may not shrink, so the box takes all the room there is, and
    // its edges show where that room ends.
    const { contribution } = fit("x".repeat(9999), place, { fontSize: 80 }, others);
    const top = place.y + contribution.offsetY;
    expect([top, top + place.height + contribution.addedHeight]).toEqual(edges);
  });

  // A neighbour at 1080.5 leaves half a unit, less than the least room for which a box grows.
  it.each([
    { why: "a turned box can't grow", fields: { rotation: 10 }, others: [] },
    { why: "no room is left", fields: {}, others: [above(1000), below(1080.5)] },
    { why: "the canvas ends", fields: { y: 1920 }, others: [above(1920)] },
  ])("overflows still where $why and it may not shrink", ({ fields, others }) => {
    const result = fit("x".repeat(20), fields, { fontSize: 80 }, others);
    expect(result).toMatchObject({ contribution: { addedHeight: 0 }, stillOverflows: true });
  });

  // Fourteen letters stay whole up to size 57.1, sixteen up to 50. Thirty are parted even at half
  // size, where a line holds 20, so that word overflows whatever happens: in a high box it keeps
  // size 80, in one 100 high it shrinks until its two lines of 50 fit.
  it.each<[string, Partial<CanvasShapeModel>, number, boolean]>([
    ["w".repeat(14), {}, 57, false],
    // Less than the preferred size, and yet the box stays as it is.
    ["w".repeat(16), {}, 50, false],
    ["w".repeat(14), { shrinkToFit: true }, 0.713 * 80, false],
    // No size saves the first word, which shrinks nothing: the second one does.
    [`${"w".repeat(30)} ${"w".repeat(12)}`, { height: 1000 }, 66, true],
    ["w".repeat(30), { height: 1000 }, 80, true],
    ["w".repeat(30), { height: 100 }, 50, true],
  ])("sets %s in a box %j in %d, for its words", (text, fields, size, stillOverflows) => {
    const result = fit(text, fields);
    // No row may grow its box, since height doesn't mend a parted word.
    expect(result).toMatchObject({ contribution: { addedHeight: 0 }, stillOverflows });
    expect(result.fontScale).toBeCloseTo(size / 80, 2);
  });

  it("takes all the room and half the size when nothing is enough", () => {
    // There are 10 free above and 20 below. At size 40 the text still has ten lines, 400 in all,
    // for a box of 110.
    const result = fit("x".repeat(200), {}, {}, [above(990), below(1100)]);
    expect(result.contribution).toEqual({ offsetY: -10, addedHeight: 30, fontSize: 40 });
    expect(result.stillOverflows).toBe(true);
  });
});

// `toBe` asks for the shared result itself, not just an equal one.
it("leaves alone what fits, what is no text and what is empty", () => {
  expect(fit("short")).toBe(TextAutoFit.unchanged);
  expect(fit("x".repeat(99), { type: "rectangle" })).toBe(TextAutoFit.unchanged);
  expect(fit("")).toBe(TextAutoFit.unchanged);
});

it("fits every box of a shared string, and can take it all back", () => {
  const shared = { ...box, ...frame, translationKey: "shared" };
  const upper = makeShape({ ...shared, id: "upper", textVerticalAlign: "top" });
  const lower = makeShape({ ...shared, id: "lower", y: 1200, textVerticalAlign: "bottom" });
  const rows = [makeRow({ shapes: [upper, lower] })];
  // The user's own offset, which puts the upper box at 1005 before it is fitted.
  const own = { offsetY: 5, fontSize: 80 };
  const before = makeLocaleState(["en", "de"], {
    de: { shared: { text: "x".repeat(30) }, upper: own, lower: { fontSize: 80 } },
  });
  // Three lines need 240, and the search rounds up to 241, so each box grows by 161. The upper one
  // takes the 115 down to 1200 first and the other 46 upwards, to 959.
  const { state, results } = TextAutoFit.fitTranslation(rows, before, "shared", "de", measureText);
  expect([...results.keys()]).toEqual(["upper", "lower"]);
  // The upper box took the room between them, so the lower one grew down against its alignment.
  const shown = rows[0]!.shapes.map((shape) => LocaleService.resolveShape(shape, "de", state));
  expect(shown.map(({ y, height }) => [y, y + height])).toEqual([
    [959, 1200],
    [1200, 1441],
  ]);
  // Taking the fit back must leave the user's offset of 5, though both were added up in one field.
  expect(LocaleService.removingAutoFit(state.overrides["de"]!["upper"]!)).toEqual(own);
  // German has no text under this key, so the very same state comes back.
  const blank = TextAutoFit.fitTranslation(rows, before, "other", "de", measureText);
  expect(blank.state).toBe(before);
});
