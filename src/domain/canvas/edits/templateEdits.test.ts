import { describe, expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import { TEMPLATE_COLORS } from "#domain/document/rows/ScreenshotTemplate.ts";
import {
  duplicateTemplate,
  editBackgroundImage,
  insertTemplate,
  moveTemplate,
  planTemplateDuplicate,
  removeTemplate,
} from "./templateEdits.ts";

/** One shape in each of three screenshots, and one of the middle's that spans into the last. */
const shapes = [
  makeShape({ id: "first", x: 100 }),
  makeShape({ id: "second", x: 1100, isLocked: true }),
  makeShape({ id: "spanning", x: 1700, width: 500 }),
  makeShape({ id: "third", x: 2100 }),
];
const row = makeRow({ shapes });
const data = makeDocument([row]);

function positions(edited: ProjectData): Record<string, number> {
  return Object.fromEntries(edited.rows[0]?.shapes.map((shape) => [shape.id, shape.x]) ?? []);
}

function templateIds(edited: ProjectData): string[] {
  return edited.rows[0]?.templates.map((template) => template.id) ?? [];
}

const [one, two, three] = row.templates.map((template) => template.id);

describe("inserting a screenshot", () => {
  it("moves what belongs to the later ones", () => {
    const edited = insertTemplate(data, "row", 1);
    expect(positions(edited)).toEqual({ first: 100, second: 2100, spanning: 2700, third: 3100 });
    expect(edited.rows[0]?.templates[1]?.backgroundColor).toEqual(TEMPLATE_COLORS[3]);
  });

  it("puts the row's default device into it", () => {
    const withDevices = makeDocument([{ ...row, defaultDeviceCategory: "iphone" }]);
    const device = insertTemplate(withDevices, "row", 3).rows[0]?.shapes.at(-1);
    expect(device?.type).toBe("device");
    expect(device!.x + device!.width / 2).toBeCloseTo(3500);
  });
});

describe("removing a screenshot", () => {
  it("takes the shapes that lie in it and closes the gap", () => {
    const edited = removeTemplate(data, "row", 1);
    expect(templateIds(edited)).toEqual([one, three]);
    expect(positions(edited)).toEqual({ first: 100, spanning: 1700, third: 1100 });
  });

  it("sweeps what languages stored for them", () => {
    const entry = { offsetX: 1 };
    const state = makeLocaleState(["en", "de"], { de: { second: entry, third: entry } });
    const edited = removeTemplate({ ...data, localeState: state }, "row", 1);
    expect(edited.localeState?.overrides).toEqual({ de: { third: entry } });
  });

  it("keeps the only one", () => {
    const single = makeDocument([makeRow({ templateCount: 1 })]);
    expect(removeTemplate(single, "row", 0)).toBe(single);
  });
});

it.each([
  [0, 2, [two, three, one], { first: 2100, second: 100, spanning: 1700, third: 1100 }],
  [2, 0, [three, one, two], { first: 1100, second: 2100, spanning: 1700, third: 100 }],
  [1, 2, [one, three, two], { first: 100, second: 2100, spanning: 1700, third: 1100 }],
])("moves screenshot %d to %d with its shapes", (from, to, ids, expected) => {
  const edited = moveTemplate(data, "row", from, to);
  expect(templateIds(edited)).toEqual(ids);
  expect(positions(edited)).toEqual(expected);
});

describe("duplicating a screenshot", () => {
  const withPicture = editBackgroundImage(data, "row", two, (config) =>
    BackgroundImageConfig.withSource(config, { fileName: "bg.png" }),
  );
  const plan = planTemplateDuplicate(withPicture, "row", 1)!;
  const after = duplicateTemplate(withPicture, "row", plan);

  it("copies the shapes that belong to it to the same place", () => {
    const [secondCopy, spanningCopy] = plan.shapes.entries.map((entry) => entry.id);
    expect(templateIds(after)).toEqual([one, two, plan.id, three]);
    expect(positions(after)).toEqual({
      first: 100,
      second: 1100,
      spanning: 1700,
      third: 3100,
      [secondCopy!]: 2100,
      [spanningCopy!]: 2700,
    });
    const atEnd = duplicateTemplate(withPicture, "row", plan, true);
    expect(templateIds(atEnd)).toEqual([one, two, three, plan.id]);
    expect(positions(atEnd)).toMatchObject({ second: 1100, [secondCopy!]: 3100 });
  });

  it("has a copy of the background picture", () => {
    const copyName = `${plan.id}-bg.png`;
    expect(plan.background).toEqual({ from: "bg.png", to: copyName });
    expect(after.rows[0]?.templates[2]?.backgroundImageConfig.fileName).toBe(copyName);
  });
});
