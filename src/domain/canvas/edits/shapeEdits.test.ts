import { describe, expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { RichText } from "#domain/text/RichText.ts";
import {
  commitText,
  deleteShapes,
  moveShapes,
  reorderShapes,
  replaceSvg,
  setLocked,
  updateShape,
  updateShapes,
} from "./shapeEdits.ts";

const ids = (...names: string[]) => new Set(names);
const shapesOf = (data: ProjectData) => data.rows.flatMap((row) => row.shapes);
const order = (data: ProjectData) => shapesOf(data).map((shape) => shape.id);

describe("moving shapes", () => {
  const a = makeShape({ id: "a", x: 100 });
  const locked = makeShape({ id: "locked", isLocked: true });
  const other = makeRow({ id: "other" });
  const state = makeLocaleState(["en", "de"], { de: { a: { offsetX: 30 } } });

  it("keeps a language in place that had moved the shape itself", () => {
    const data = makeDocument([makeRow({ shapes: [a, locked] }), other], state);
    const moved = moveShapes(data, "row", ids("a", "locked"), 10, 0);
    expect(shapesOf(moved).map((shape) => shape.x)).toEqual([110, 0]);
    expect(moved.localeState?.overrides["de"]).toEqual({ a: { offsetX: 20 } });
    expect(moved.rows[0]?.shapes[1]).toBe(locked);
    expect(moved.rows[1]).toBe(other);
  });

  it("moves one language alone while that one is viewed", () => {
    const german = { ...state, activeLocaleCode: "de" };
    const data = makeDocument([makeRow({ shapes: [a] })], german);
    const moved = moveShapes(data, "row", ids("a"), 0, -5);
    expect(shapesOf(moved)).toEqual([a]);
    expect(moved.localeState?.overrides["de"]).toEqual({ a: { offsetX: 30, offsetY: -5 } });
  });
});

describe("editing a shape", () => {
  it("gives what a language can't override to all of them", () => {
    const a = makeShape({ id: "a", type: "text", text: "Hello" });
    const state = makeLocaleState(["en", "de"], { de: { a: { text: "Hallo" } } });
    const data = makeDocument([makeRow({ shapes: [a] })], state);
    const edited = updateShape(
      data,
      "row",
      "a",
      (shape) => ({ ...shape, rotation: 45, fontSize: 20 }),
      "de",
    );
    expect(shapesOf(edited)).toEqual([{ ...a, rotation: 45 }]);
    expect(edited.localeState?.overrides["de"]).toEqual({ a: { text: "Hallo", fontSize: 20 } });
  });

  it("makes a device another one about its middle, also where a language has moved it", () => {
    const phone = { type: "device", deviceCategory: "iphone", width: 225, height: 468 } as const;
    const shapes = [makeShape({ id: "a", x: 300, ...phone })];
    const half = { offsetX: 40, offsetY: 5, offsetWidth: -112.5, offsetHeight: -234 };
    const state = makeLocaleState(["en", "de"], { de: { a: half } });
    const edited = updateShape(makeDocument([makeRow({ shapes })], state), "row", "a", (shape) =>
      CanvasShapeModelDevice.selectingAbstractDevice(shape, "macbook"),
    );
    const looks = ["en", "de"].map((code) => {
      const shape = LocaleService.resolveShape(shapesOf(edited)[0]!, code, edited.localeState!);
      const { x, y, width, height } = shape;
      return [x + width / 2, y + height / 2, width, height].map((value) => value.toFixed(3));
    });
    expect(looks).toEqual([
      ["412.500", "234.000", "468.000", "307.125"],
      ["396.250", "122.000", "234.000", "153.563"],
    ]);
  });

  it("carries a new colour into the styled runs", () => {
    const richText = RichText.encode([{ text: "Hi", color: CodableColor.white }]);
    const a = makeShape({ id: "a", type: "text", text: "Hi", richText });
    const data = makeDocument([makeRow({ shapes: [a] })]);
    const paint = updateShapes(data, "row", ids("a"), (shape) => ({
      ...shape,
      colorData: CodableColor.black,
    }));
    const runs = RichText.decode(shapesOf(paint)[0]?.richText ?? "");
    expect(runs).toMatchObject([{ text: "Hi", color: CodableColor.black }]);
  });

  it("hands new base text to every shape that shares the string", () => {
    const bold = (words: string) => RichText.encode([{ text: words, bold: true }]);
    const text = { type: "text", text: "Old", richText: bold("Old") } as const;
    const shapes = [
      makeShape({ id: "a", ...text, translationKey: "key" }),
      makeShape({ id: "alone", ...text }),
    ];
    const shared = makeShape({ id: "b", ...text, translationKey: "key" });
    const untouched = makeRow({ id: "untouched", shapes: [makeShape()] });
    const data = makeDocument([
      makeRow({ shapes }),
      makeRow({ id: "second", shapes: [shared] }),
      untouched,
    ]);
    const edited = updateShape(data, "row", "a", (shape) => ({ ...shape, text: "New" }));
    expect(shapesOf(edited).map((shape) => [shape.text, shape.richText])).toEqual([
      ["New", text.richText],
      ["Old", text.richText],
      ["New", bold("New")],
      [undefined, undefined],
    ]);
    expect(edited.rows[2]).toBe(untouched);
  });

  it("stores no languages for a document that has none", () => {
    const data = makeDocument([makeRow({ shapes: [makeShape({ id: "a" })] })]);
    const edited = updateShape(data, "row", "a", (shape) => ({ ...shape, x: 7 }));
    expect(edited.localeState).toBeUndefined();
  });
});

describe("committing a text", () => {
  const a = makeShape({ id: "a", type: "text", text: "Hello", richText: "cnVucw==" });
  const state = makeLocaleState(["en", "de"], { de: { a: { text: "Hallo" } } });
  const data = makeDocument([makeRow({ shapes: [a] })], state);

  it("writes to the language that the editor was opened in", () => {
    const edited = commitText(data, "row", "a", "Servus", "de");
    expect(shapesOf(edited)).toEqual([a]);
    expect(edited.localeState?.overrides["de"]).toMatchObject({ a: { text: "Servus" } });
  });

  it("drops the runs of an empty text", () => {
    const edited = commitText(data, "row", "a", "", "en", "cnVucw==");
    expect(shapesOf(edited)[0]).toMatchObject({ text: "", richText: undefined });
  });

  it("changes nothing when the language already shows that", () => {
    expect(commitText(data, "row", "a", "Hallo", "de")).toBe(data);
    expect(commitText(data, "row", "a", "Hello", "en", "cnVucw==")).toBe(data);
  });
});

describe("deleting shapes", () => {
  it("spares locked ones unless told", () => {
    const shapes = [makeShape({ id: "a" }), makeShape({ id: "b", isLocked: true })];
    const data = makeDocument([makeRow({ shapes })]);
    expect(deleteShapes(data, "row", ids("b"))).toBe(data);
    expect(order(deleteShapes(data, "row", ids("a", "b")))).toEqual(["b"]);
    expect(order(deleteShapes(data, "row", ids("a", "b"), { includeLocked: true }))).toEqual([]);
  });

  it("sweeps what languages stored for them and for shapes long gone", () => {
    const shapes = [makeShape({ id: "a" }), makeShape({ id: "b" })];
    const entry = { offsetX: 5 };
    const state = makeLocaleState(["en", "de", "fr"], {
      de: { a: entry, b: entry, gone: entry },
      fr: { a: entry },
    });
    const edited = deleteShapes(makeDocument([makeRow({ shapes })], state), "row", ids("a"));
    expect(edited.localeState?.overrides).toEqual({ de: { b: entry } });
  });

  it("keeps translations that another text shows under the removed shape's id", () => {
    const shapes = [
      makeShape({ id: "a", type: "text", text: "Hello" }),
      makeShape({ id: "b", type: "text", text: "Hello", translationKey: "a" }),
    ];
    const state = makeLocaleState(["en", "de", "fr"], {
      de: { a: { offsetX: 5, fontSize: 9, text: "Hallo", richText: "cnVucw==" } },
      fr: { a: { offsetX: 5 } },
    });
    const edited = deleteShapes(makeDocument([makeRow({ shapes })], state), "row", ids("a"));
    expect(edited.localeState?.overrides).toEqual({
      de: { a: { text: "Hallo", richText: "cnVucw==" } },
    });
  });
});

it("restacks shapes without changing their order", () => {
  const shapes = ["a", "b", "c", "d"].map((id) => makeShape({ id }));
  const data = makeDocument([makeRow({ shapes })]);
  expect(order(reorderShapes(data, "row", ids("c", "a"), true))).toEqual(["b", "d", "a", "c"]);
  expect(order(reorderShapes(data, "row", ids("d", "b"), false))).toEqual(["b", "d", "a", "c"]);
  expect(reorderShapes(data, "row", ids("d", "c"), true)).toBe(data);
});

it("locks shapes, and leaves no trace when it unlocks them", () => {
  const a = makeShape({ id: "a" });
  const data = makeDocument([makeRow({ shapes: [a] })]);
  const locked = setLocked(data, "row", ids("a"), true);
  expect(shapesOf(locked)[0]?.isLocked).toBe(true);
  expect(shapesOf(setLocked(locked, "row", ids("a"), false))).toEqual([a]);
  expect(setLocked(data, "row", ids("a"), false)).toBe(data);
});

describe("replacing artwork", () => {
  const red = CodableColor.make(1, 0, 0);
  const art = makeShape({ id: "a", type: "svg", svgContent: "old", svgUseColor: true });
  const data = makeDocument([makeRow({ shapes: [{ ...art, colorData: red }] })]);
  const replaced = (color?: CodableColor) =>
    shapesOf(replaceSvg(data, "row", "a", "new", { width: 200, height: 100 }, color))[0];

  it("narrows the frame to the new proportions", () => {
    expect(replaced()).toMatchObject({ svgContent: "new", x: 0, y: 25, width: 100, height: 50 });
  });

  it("keeps the colour for later when the artwork shows its own", () => {
    expect(replaced()).toMatchObject({ svgUseColor: false, colorData: red });
    expect(replaced(CodableColor.black)?.colorData).toEqual(CodableColor.black);
    expect(replaced(CodableColor.make(0.999, 0, 0))?.colorData).toBe(red);
  });
});
