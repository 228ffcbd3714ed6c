import { describe, expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import {
  existingDeviceShape,
  importCapacity,
  importLocalized,
  screenshotsReplaced,
  stageImport,
} from "./screenshotImport.ts";

const phone = { width: 1290, height: 2796 };

/** A phone in the middle of the screenshot at `index`. */
function deviceIn(index: number, fields: Partial<CanvasShapeModel> = {}): CanvasShapeModel {
  return makeShape({
    type: "device",
    deviceCategory: "iphone",
    x: index * 1000 + 300,
    y: 600,
    width: 400,
    height: 800,
    ...fields,
  });
}

/** The pictures that the shapes of each screenshot show. */
function picturesByTemplate(data: ProjectData): (string | undefined)[][] {
  const row = ProjectData.row(data, "row")!;
  return row.templates.map((_, index) =>
    row.shapes
      .filter((shape) => ScreenshotRow.owningTemplateIndex(row, shape) === index)
      .map((shape) => shape.screenshotFileName),
  );
}

describe("the device that takes a screenshot", () => {
  it("is a framed one before a nearer generic one, and the nearest of a kind", () => {
    const near = deviceIn(1, { id: "near" });
    const far = deviceIn(1, { id: "far", y: 0 });
    const framed = deviceIn(1, { id: "framed", y: 0, deviceFrameId: "any", isLocked: true });
    const chosen = (...shapes: CanvasShapeModel[]) =>
      existingDeviceShape(makeRow({ shapes }), 1)?.id;
    expect(chosen(far, near)).toBe("near");
    expect(chosen(near, framed)).toBe("framed");
    expect(chosen(deviceIn(0))).toBeUndefined();
  });
});

describe("importing screenshots", () => {
  it("fills the devices first and appends screenshots for the rest", () => {
    const row = makeRow({ shapes: [deviceIn(0), deviceIn(2)], defaultDeviceCategory: "iphone" });
    const { data, fileNames } = stageImport(
      makeDocument([row]),
      "row",
      Array.from({ length: 5 }, () => phone),
    );
    const [a, b, c, d, e] = fileNames;
    expect(picturesByTemplate(data)).toEqual([[a], [], [b], [c], [d], [e]]);
    expect(new Set(fileNames).size).toBe(5);
  });

  it("shows hidden devices before it fills them", () => {
    const row = makeRow({ shapes: [deviceIn(0)], hiddenShapeTypes: ["text", "device"] });
    const { data, fileNames } = stageImport(makeDocument([row]), "row", [phone]);
    expect(picturesByTemplate(data)).toEqual([fileNames, [], []]);
    expect(data.rows[0]?.hiddenShapeTypes).toEqual(["text"]);
  });

  it("makes new shapes in a row without devices", () => {
    const row = makeRow({ templateCount: 1 });
    const { data, fileNames } = stageImport(makeDocument([row]), "row", [phone, phone]);
    expect(picturesByTemplate(data)).toEqual(fileNames.map((name) => [name]));
  });

  it("gives a device that hangs past the end of the row one picture", () => {
    const hanging = deviceIn(0, { x: 900 });
    const row = makeRow({ templateCount: 1, shapes: [hanging] });
    const { data, fileNames } = stageImport(makeDocument([row]), "row", [phone, phone]);
    const shown = data.rows[0]?.shapes.map((shape) => shape.screenshotFileName);
    expect(shown).toEqual(fileNames);
  });

  it.each([
    { firstId: "second", count: 2, filled: ["second", "last"] },
    { firstId: "second", count: 3, filled: ["first", "middle", "last"] },
    { firstId: "hanging", count: 2, filled: ["hanging", "new"] },
  ])("begins with the $firstId device unless $count fill the row", ({ firstId, count, filled }) => {
    const shapes = [
      deviceIn(0, { id: "first" }),
      deviceIn(1, { id: "middle" }),
      deviceIn(1, { id: "second", y: 0 }),
      deviceIn(2, { id: "last" }),
      deviceIn(2, { id: "hanging", x: 2900 }),
    ];
    const document = makeDocument([makeRow({ shapes })]);
    const sizes = Array.from({ length: count }, () => phone);
    const { data, fileNames } = stageImport(document, "row", sizes, undefined, firstId);
    const shown = data.rows[0]!.shapes.filter(CanvasShapeModel.displayImageFileName);
    const ids = new Set(shapes.map(({ id }) => id));
    expect(shown.map(({ id }) => (ids.has(id) ? id : "new"))).toEqual(filled);
    expect(shown.map(CanvasShapeModel.displayImageFileName)).toEqual(fileNames);
  });

  it("knows how many pictures fit", () => {
    const row = makeRow({ shapes: [deviceIn(0), deviceIn(1)] });
    expect(importCapacity(row, 5)).toBe(4);
    expect(importCapacity(row, 2)).toBe(2);
  });
});

describe("importing for several languages", () => {
  const device = deviceIn(0, { id: "a" });
  const row = makeRow({ templateCount: 1, shapes: [device] });
  const batches = [
    { localeCode: "en", sizes: [phone] },
    { localeCode: "de", sizes: [phone] },
  ];

  it("sets the base picture and each language's own", () => {
    const german = { code: "de", label: "German" };
    const staged = importLocalized(makeDocument([row]), "row", batches, [german]);
    const { localeState, rows } = staged.data;
    expect(localeState?.locales.map((locale) => locale.code)).toEqual(["en", "de"]);
    expect(rows[0]?.shapes[0]?.screenshotFileName).toBe(staged.fileNames[0]);
    expect(localeState?.overrides["de"]?.["a"]?.overrideImageFileName).toBe(staged.fileNames[1]);
  });

  it("stores no languages when none is new and nothing is placed", () => {
    const data = makeDocument([row]);
    const staged = importLocalized(data, "row", [], [{ code: "en", label: "English" }]);
    expect(staged.fileNames).toEqual([]);
    expect(staged.data).toBe(data);
  });

  it("counts only pictures of a language's own as replaced", () => {
    const shapes = [
      deviceIn(0, { id: "a", screenshotFileName: "a.png" }),
      deviceIn(1, { id: "b", screenshotFileName: "b.png" }),
    ];
    const state = makeLocaleState(["en", "de"], { de: { b: { overrideImageFileName: "de.png" } } });
    const data = makeDocument([makeRow({ shapes })], state);
    const replaced = (localeCode: string, count: number) =>
      screenshotsReplaced(data, "row", [{ localeCode, count }]);
    expect([replaced("en", 1), replaced("en", 9)]).toEqual([1, 2]);
    expect([replaced("de", 1), replaced("de", 2)]).toEqual([0, 1]);
  });
});
