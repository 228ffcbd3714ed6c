import { describe, expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import type { ProjectData } from "../document/ProjectData.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { ShapeArrange } from "./ShapeArrange.ts";

const all = new Set(["a", "b", "c"]);

/** Shapes named a, b, c in a row of three screenshots of 1000 by 2000. */
function documentOf(...shapes: readonly Partial<CanvasShapeModel>[]): ProjectData {
  const named = shapes.map((fields, index) => makeShape({ id: "abc"[index], ...fields }));
  return makeDocument([makeRow({ shapes: named })]);
}

function frames(data: ProjectData, field: "x" | "y" | "width" | "height"): number[] {
  return data.rows[0]?.shapes.map((shape) => shape[field]) ?? [];
}

describe("align", () => {
  it.each([
    ["left", "x", [100, 100, 100]],
    ["right", "x", [550, 450, 350]],
    ["top", "y", [10, 10, 10]],
    ["bottom", "y", [310, 260, 210]],
  ] as const)("lines shapes up: %s", (alignment, field, expected) => {
    const data = documentOf(
      { x: 100, y: 10, width: 100, height: 100 },
      { x: 450, y: 200, width: 200, height: 150 },
      { x: 200, y: 210, width: 300, height: 200 },
    );
    expect(frames(ShapeArrange.align(data, "row", all, alignment), field)).toEqual(expected);
  });

  it("takes the mean of the centres, not the middle of the group", () => {
    const data = documentOf({ x: 50 }, { x: 150 }, { x: 550 });
    expect(frames(ShapeArrange.align(data, "row", all, "centerH"), "x")).toEqual([250, 250, 250]);
  });

  it.each([
    ["gives equal gaps", [0, 50, 400], 100, [0, 200, 400]],
    ["overlaps evenly where the shapes don't fit", [0, 10, 50], 100, [0, 25, 50]],
    ["goes by where shapes start, not by the stack", [400, 0, 50], 100, [400, 0, 200]],
  ])("distribute %s", (_, positions, width, expected) => {
    const data = documentOf(...positions.map((x) => ({ x, width })));
    expect(frames(ShapeArrange.align(data, "row", all, "distributeH"), "x")).toEqual(expected);
  });

  it("has too few shapes when locked ones are left out", () => {
    const data = documentOf({ x: 0 }, { x: 50 }, { x: 400, isLocked: true });
    expect(ShapeArrange.align(data, "row", all, "distributeH")).toBe(data);
    expect(frames(ShapeArrange.align(data, "row", all, "left"), "x")).toEqual([0, 0, 400]);
    expect(ShapeArrange.align(data, "row", new Set(["a", "c"]), "left")).toBe(data);
  });

  it("changes only the language that it works on", () => {
    const base = documentOf({ x: 100 }, { x: 300 });
    const localeState = makeLocaleState(["en", "de"], { de: { a: { offsetX: -50 } } }, "de");
    const data = ShapeArrange.align({ ...base, localeState }, "row", all, "left");
    expect(frames(data, "x")).toEqual([100, 300]);
    expect(data.localeState?.overrides["de"]).toEqual({
      a: { offsetX: -50 },
      b: { offsetX: -250 },
    });
  });
});

describe("center", () => {
  it("puts a shape in the middle of its own screenshot", () => {
    const data = documentOf({ x: 1700, y: 30, width: 200, height: 100 });
    const centered = (axis: Parameters<typeof ShapeArrange.center>[3]) => {
      const shape = ShapeArrange.center(data, "row", all, axis).rows[0]?.shapes[0];
      return [shape?.x, shape?.y];
    };
    expect(centered("both")).toEqual([1400, 950]);
    expect(centered("horizontally")).toEqual([1400, 30]);
    expect(centered("vertically")).toEqual([1700, 950]);
  });

  it("leaves locked shapes alone", () => {
    const data = documentOf({ isLocked: true });
    expect(ShapeArrange.center(data, "row", all, "both")).toBe(data);
  });
});

describe("match geometry", () => {
  const data = documentOf(
    { x: 1120, y: 70, width: 50, height: 60, isLocked: true },
    { x: 2500, y: 5 },
    { x: 1100, isLocked: true },
  );

  it.each([
    ["position", { x: 2120, y: 70, width: 100, height: 100 }],
    ["size", { x: 2500, y: 5, width: 50, height: 60 }],
    ["both", { x: 2120, y: 70, width: 50, height: 60 }],
  ] as const)("gives the source's %s to the unlocked others", (mode, expected) => {
    const [source, target, locked] =
      ShapeArrange.matchGeometry(data, "row", all, "a", mode).rows[0]?.shapes ?? [];
    expect(target).toMatchObject(expected);
    expect([source, locked]).toEqual([data.rows[0]?.shapes[0], data.rows[0]?.shapes[2]]);
  });

  it("needs the source among the shapes and another to change", () => {
    const refused = (ids: string[], source: string) =>
      ShapeArrange.matchGeometry(data, "row", new Set(ids), source, "both");
    expect(refused(["b"], "a")).toBe(data);
    expect(refused(["b", "c"], "b")).toBe(data);
    expect(refused(["b", "gone"], "gone")).toBe(data);
  });
});

it.each([
  ["right", [2030]],
  ["left", [30]],
  ["all", [30, 2030]],
] as const)("copies a shape to the other screenshots: %s", (direction, expected) => {
  const row = makeRow({ shapes: [makeShape({ id: "a", x: 1030, isLocked: true })] });
  const copies = ShapeArrange.templateCopies(row, all, direction);
  expect(copies.map((copy) => copy.x)).toEqual(expected);
});
