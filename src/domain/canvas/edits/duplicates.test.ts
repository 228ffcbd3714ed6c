import { expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { ShapeArrange } from "../ShapeArrange.ts";
import { insertDuplicates, planDuplicates } from "./duplicates.ts";

const device = makeShape({ id: "a", type: "device", x: 10, screenshotFileName: "a.png" });
const filled = makeShape({
  id: "b",
  isLocked: true,
  fillImageConfig: { ...BackgroundImageConfig.make(), fileName: "b.png", opacity: 0.5 },
});
const state = makeLocaleState(["en", "fr", "de"], {
  fr: { a: { overrideImageFileName: "fr.png", offsetX: 3 } },
  de: { a: { overrideImageFileName: "de.png" }, b: { offsetX: 4 } },
});
const plan = planDuplicates([device, filled], state);
const [copyOfDevice, copyOfFilled] = plan.entries.map((entry) => entry.id);

it("plans a file for every picture that the shapes have", () => {
  expect(plan.copies).toEqual([
    { from: "a.png", to: `${copyOfDevice}.png` },
    { from: "fr.png", to: `${copyOfDevice}-fr.png` },
    { from: "de.png", to: `${copyOfDevice}-de.png` },
    { from: "b.png", to: `fill-${copyOfFilled}.png` },
  ]);
});

it("gives each copy its own files, in every language", () => {
  const data = makeDocument([makeRow({ shapes: [device, filled] })], state);
  const place = (source: typeof device) => ({ x: source.x + 50, y: 50 });
  const edited = insertDuplicates(data, "row", plan, place);

  expect(edited.rows[0]?.shapes).toEqual([
    device,
    filled,
    { ...device, id: copyOfDevice, x: 60, y: 50, screenshotFileName: `${copyOfDevice}.png` },
    {
      ...filled,
      id: copyOfFilled,
      x: 50,
      y: 50,
      fillImageConfig: { ...filled.fillImageConfig, fileName: `fill-${copyOfFilled}.png` },
    },
  ]);
  expect(edited.localeState?.overrides).toEqual({
    fr: {
      ...state.overrides["fr"],
      [`${copyOfDevice}`]: { overrideImageFileName: `${copyOfDevice}-fr.png`, offsetX: 3 },
    },
    de: {
      ...state.overrides["de"],
      [`${copyOfDevice}`]: { overrideImageFileName: `${copyOfDevice}-de.png` },
      [`${copyOfFilled}`]: { offsetX: 4 },
    },
  });
});

it.each([
  {
    depth: "top",
    order: ["headline", "name", "name again", "copy", "copied name"],
    leaves: "copy",
  },
  {
    depth: "above",
    order: ["headline", "copy", "name", "copied name", "name again"],
    leaves: "copy",
  },
  {
    depth: "under",
    order: ["copy", "headline", "copied name", "name", "name again"],
    leaves: "headline",
  },
] as const)(
  "a headline new to its place has words of its own ($depth)",
  ({ depth, order, leaves }) => {
    const text = (id: string, translationKey: string) =>
      makeShape({ id, type: "text", text: translationKey, translationKey });
    const headline = text("headline", "line");
    const name = text("name", "brand");
    const phone = makeRow({ shapes: [headline, name, text("name again", "brand")] });
    const tablet = makeRow({ id: "tablet", shapes: [text("same headline", "line")] });
    const languages = makeLocaleState(["en", "de"], {
      de: { line: { text: "Zeile" }, brand: { text: "Marke" } },
    });
    const copying = planDuplicates([headline, name], languages);
    const ids = new Map(copying.entries.map(({ id, source }) => [id, source.id]));
    const edited = insertDuplicates(
      makeDocument([phone, tablet], languages),
      "row",
      copying,
      (source) => source,
      depth,
    );

    const named = (id: string) =>
      ({ headline: "copy", name: "copied name" })[ids.get(id) ?? ""] ?? id;
    const shapes = edited.rows.flatMap((row) => row.shapes);
    expect(shapes.map(({ id }) => named(id))).toEqual([...order, "same headline"]);
    const alone = shapes.filter(({ translationKey }) => translationKey === undefined);
    expect(alone.map(({ id }) => named(id))).toEqual([leaves]);
    const german = shapes.map((shape) =>
      LocaleService.resolveShape(shape, "de", edited.localeState!),
    );
    expect(german.map((shape) => shape.text)).toEqual(
      shapes.map((shape) => (shape.text === "line" ? "Zeile" : "Marke")),
    );
  },
);

/** The row's stack once these shapes are copied to all its screenshots. */
function spread(row: ScreenshotRow, copied: ReadonlySet<string>): readonly string[] {
  const plan = planDuplicates(ShapeArrange.templateCopies(row, copied, "all"));
  const edited = insertDuplicates(makeDocument([row]), "row", plan, (copy) => copy, "spread");
  const names = new Map(plan.entries.map(({ id, source }) => [id, `${source.id} copy`]));
  return edited.rows[0]!.shapes.map(({ id }) => names.get(id) ?? id);
}

it("spreads a badge with its words over later phones, and grounds under what stands there", () => {
  const shape = (id: string, y: number, type: "device" | "rectangle" | "text" = "rectangle") =>
    makeShape({ id, type, x: 0, y });
  const shapes = [
    shape("ground", 0),
    shape("phone", 0, "device"),
    shape("badge", 0),
    shape("its words", 0, "text"),
    shape("band", 500),
    shape("caption", 500, "text"),
    { ...shape("later phone", 0, "device"), x: 1000 },
  ];
  const row = makeRow({ templateCount: 2, shapes });
  const copied = new Set(["ground", "badge", "its words", "band", "caption"]);
  expect(spread(row, copied)).toEqual([
    "ground",
    "ground copy",
    "phone",
    "badge",
    "its words",
    "band",
    "band copy",
    "caption",
    "later phone",
    "badge copy",
    "its words copy",
    "caption copy",
  ]);
});

it("spreads a card over a phone's end under its own words, though these lie beside the phone", () => {
  const shape = (id: string, y: number, height: number, type?: "device" | "text") =>
    makeShape({ id, y, height, ...(type && { type }) });
  const shapes = [
    shape("phone", 0, 1000, "device"),
    shape("card", 900, 800),
    shape("headline", 1100, 200, "text"),
    shape("line below", 1300, 100, "text"),
    shape("band", 1650, 200),
    shape("words of the band", 1750, 50, "text"),
  ];
  const row = makeRow({ templateCount: 2, shapes });
  const copied = new Set(shapes.slice(1).map(({ id }) => id));
  expect(spread(row, copied)).toEqual([
    "phone",
    "card",
    "headline",
    "line below",
    "band",
    // It only touches the card.
    "band copy",
    "words of the band",
    "card copy",
    "headline copy",
    "line below copy",
    "words of the band copy",
  ]);
});

it("spreads what lies under a card's words right over the other cards, whose own words stay", () => {
  const card = (number: number, ...under: CanvasShapeModel[]) => {
    const place = { x: 1000 * (number - 1), width: 900 };
    return [
      makeShape({ ...place, id: `phone ${number}`, type: "device", height: 1000 }),
      makeShape({ ...place, id: `card ${number}`, y: 900, height: 800 }),
      ...under,
      makeShape({ ...place, id: `line ${number}`, type: "text", y: 1100, height: 200 }),
    ];
  };
  const bar = makeShape({ id: "bar", y: 1150, width: 900, height: 100 });
  const row = makeRow({ templateCount: 2, shapes: [...card(1, bar), ...card(2)] });
  expect(spread(row, new Set(["bar"]))).toEqual([
    "phone 1",
    "card 1",
    "bar",
    "line 1",
    "phone 2",
    "card 2",
    "bar copy",
    "line 2",
  ]);
});
