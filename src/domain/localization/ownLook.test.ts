/** What is set, taken back or reset in one language leaves the others as they were. */
import { describe, expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { looks } from "#test/looks.ts";
import { DocumentEditing } from "../canvas/DocumentEditing.ts";
import { RowEditing } from "../canvas/RowEditing.ts";
import type { LocaleOverrides } from "../document/LocaleState.ts";
import { ProjectData } from "../document/ProjectData.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { RichText } from "../text/RichText.ts";
import type { RichTextRun } from "../text/RichTextRun.ts";
import { LocaleEditing } from "./LocaleEditing.ts";
import { LOCALE_OVERRIDE_FIELDS } from "./overrides/LocaleOverrideField.ts";
import { LocaleService } from "./LocaleService.ts";
import { TranslationCatalog } from "./translations/TranslationCatalog.ts";
import { TranslationReuse } from "./translations/TranslationReuse.ts";

const CODES = ["en", "de", "fr", "ja"];

const style = { fontName: "Inter", fontSize: 60, fontWeight: 400 };
const run = (text: string, fields: Partial<RichTextRun> = {}): RichTextRun => ({
  text,
  fontName: "Inter",
  fontSize: 60,
  ...fields,
});
const title = makeShape({
  ...style,
  id: "title",
  type: "text",
  text: "Plan your day",
  richText: RichText.encode([run("Plan your", { bold: true }), run(" day")]),
});
const shared = { ...title, translationKey: "shared" };
const phone = makeShape({
  id: "phone",
  type: "device",
  deviceCategory: "invisible",
  width: 200,
  height: 400,
  screenshotFileName: "en.png",
});

function documentOf(
  shapes: readonly CanvasShapeModel[],
  overrides: Readonly<Record<string, LocaleOverrides>> = {},
  active = "en",
): ProjectData {
  return makeDocument([makeRow({ shapes })], makeLocaleState(CODES, overrides, active));
}

const update = (
  data: ProjectData,
  id: string,
  fields: Partial<CanvasShapeModel>,
  code: string,
): ProjectData =>
  DocumentEditing.updateShape(data, "row", id, (shape) => ({ ...shape, ...fields }), code);

const runsIn = (data: ProjectData, code: string, id = "title") => {
  const state = ProjectData.resolvedLocaleState(data);
  const shape = data.rows[0]!.shapes.find((other) => other.id === id)!;
  return RichText.displayRuns(LocaleService.resolveShape(shape, code, state));
};

describe("a text that German hasn't translated", () => {
  it.each<[string, Partial<CanvasShapeModel>, Partial<CanvasShapeModel>]>([
    ["weight", { fontWeight: 700 }, { fontWeight: 400 }],
    ["font", { fontName: "Georgia" }, { fontName: "Inter" }],
    ["size", { fontSize: 80 }, { fontSize: 60 }],
    ["slant", { italic: true }, { italic: undefined }],
  ])("takes a %s and its old one again without a change of English", (_what, set, back) => {
    const emphasis = { bold: true, italic: true, fontName: "Georgia", fontSize: 80 };
    const richText = RichText.encode([run("Plan your", emphasis), run(" day")]);
    const before = documentOf([{ ...title, richText }]);
    const after = update(update(before, "title", set, "de"), "title", back, "de");
    expect({ ...looks(after), de: [] }).toEqual({ ...looks(before), de: [] });
  });
});

it("draws a size where it was set, in one of two texts that share a string", () => {
  const before = documentOf([
    { ...shared, id: "a" },
    { ...shared, id: "b" },
  ]);
  const after = update(before, "a", { fontSize: 100 }, "fr");
  expect({ ...looks(after), fr: [] }).toEqual({ ...looks(before), fr: [] });
  expect(runsIn(after, "fr", "a")).toMatchObject([{ fontSize: 100 }, { fontSize: 100 }]);
  expect(runsIn(after, "fr", "b")).toEqual(runsIn(before, "fr", "b"));
  const emphasized = RichText.encode([run("Plan "), run("your day", { bold: true })]);
  const restyled = update(after, "a", { richText: emphasized }, "en");
  expect(runsIn(restyled, "fr", "a")).toMatchObject([
    { text: "Plan ", fontSize: 100 },
    { text: "your day", fontSize: 100, bold: true },
  ]);
});

it("keeps the size of a shared text when its words are untranslated again or leave the string", () => {
  const texts = [
    { ...shared, id: "a" },
    { ...shared, id: "b" },
  ];
  const french = { shared: { text: "Planifie ta journée" }, a: { fontSize: 100 } };
  const reset = LocaleEditing.resetTranslation(documentOf(texts, { fr: french }), "a", "fr");
  expect(runsIn(reset, "fr", "a")).toMatchObject([{ fontSize: 100 }, { fontSize: 100 }]);
  expect(runsIn(reset, "fr", "b")).toEqual(runsIn(reset, "en", "b"));
  expect(looks(TranslationReuse.unlink(reset, new Set(["a"])))).toEqual(looks(reset));
});

describe("a reset", () => {
  const german = {
    text: "Plane deinen Tag",
    fontName: "Lora",
    fontSize: 90,
    richText: RichText.encode([
      run("Plane", { fontName: "Lora", fontSize: 90, bold: true }),
      run(" deinen Tag", { fontName: "Lora", fontSize: 90 }),
    ]),
  };
  const clear = (data: ProjectData, field: (typeof LOCALE_OVERRIDE_FIELDS)[number]) =>
    DocumentEditing.clearLocaleOverrideField(data, "row", "title", field, "de");

  it("of size and font shows in formatted words", () => {
    const reset = clear(clear(documentOf([title], { de: { title: german } }), "fontSize"), "font");
    expect(runsIn(reset, "de")).toEqual([run("Plane", { bold: true }), run(" deinen Tag")]);
  });

  it("of the size of untranslated words shows them as in English again", () => {
    const words = [run("Plan", { fontSize: 80 }), run(" your day")];
    const before = documentOf([{ ...title, richText: RichText.encode(words) }]);
    const reset = clear(update(before, "title", { fontSize: 40 }, "de"), "fontSize");
    expect(looks(reset)).toEqual(looks(before));
    expect(reset.localeState!.overrides).toEqual({});
  });

  it("of one text keeps the formatted words that another one shares, in its own style", () => {
    const other = { ...title, id: "other" };
    const alone = documentOf([title, other], { de: { title: german } }, "de");
    const before = TranslationReuse.link(alone, "other", "title");
    expect(runsIn(before, "de")).toEqual(runsIn(alone, "de"));
    const reset = DocumentEditing.resetLocaleOverrides(before, "row", new Set(["title"]));
    expect(runsIn(reset, "de")).toEqual([run("Plane", { bold: true }), run(" deinen Tag")]);
    expect(runsIn(reset, "de", "other")).toEqual(runsIn(before, "de", "other"));
  });

  it("of one text takes the format along that it alone gives to words it shares", () => {
    const texts = [
      { ...shared, id: "a" },
      { ...shared, id: "b" },
    ];
    const before = documentOf(texts, {}, "de");
    const emphasized = RichText.encode([run("Plan "), run("your day", { bold: true })]);
    const edited = update(before, "a", { richText: emphasized }, "de");
    const reset = DocumentEditing.resetLocaleOverrides(edited, "row", new Set(["a"]));
    expect(reset.localeState!.overrides).toEqual({});
  });
});

it("takes the frame along that a language's own picture had given a device", () => {
  const before = documentOf([phone], {}, "de");
  const square = { width: 500, height: 500 };
  const pointed = DocumentEditing.pointShape(before, "row", "phone", "de.png", square, "de");
  expect(looks(pointed)["de"]).toMatchObject([{ shapes: [{ frame: [-100, 0, 400, 400] }] }]);
  expect(looks(DocumentEditing.clearShapeImage(pointed, "row", "phone"))).toEqual(looks(before));
  const emptied = RowEditing.clearAllDeviceImages(pointed, "row");
  expect(looks(emptied)["de"]).toEqual(looks(emptied)["en"]);
  const moved = update(pointed, "phone", { x: -90, y: 5 }, "de");
  const reset = DocumentEditing.clearLocaleOverrideField(moved, "row", "phone", "image");
  expect(looks(reset)["de"]).toMatchObject([{ shapes: [{ frame: [10, 5, 200, 400] }] }]);
});

it.each<readonly (typeof LOCALE_OVERRIDE_FIELDS)[number][]>([
  ["positionX", "image"],
  ["width", "image"],
  ["image", "positionX", "width"],
])("a device is in its place again after a reset of %s, %s", (...fields) => {
  const before = documentOf([phone], {}, "de");
  const square = { width: 500, height: 500 };
  const pointed = DocumentEditing.pointShape(before, "row", "phone", "de.png", square, "de");
  const reset = fields.reduce(
    (data, field) => DocumentEditing.clearLocaleOverrideField(data, "row", "phone", field),
    pointed,
  );
  expect(reset.localeState!.overrides).toEqual({});
});

describe("words that nobody wrote in French", () => {
  const words = [run("Plan", { fontSize: 80 }), run(" your day")];
  const before = documentOf([{ ...title, richText: RichText.encode(words) }]);
  const smaller = update(before, "title", { fontSize: 40 }, "fr");

  it("are no translation, whatever French makes of them", () => {
    expect(LocaleEditing.progress(smaller, "fr")).toEqual({ translated: 0, total: 1 });
    const { strings } = TranslationCatalog.build(smaller.rows, smaller.localeState!);
    expect(strings["title"]).toMatchObject({ localizations: { en: {} } });
    expect(strings["title"]).not.toHaveProperty("localizations.fr");
  });

  it("follow the English ones and keep their format", () => {
    const emphasized = [run("Plan your "), run("day", { bold: true })];
    const french = update(smaller, "title", { richText: RichText.encode(emphasized) }, "fr");
    const after = update(french, "title", { text: "Plan each day" }, "en");
    expect(runsIn(after, "fr")).toEqual([run("Plan each "), run("day", { bold: true })]);
  });
});

describe("another base changes no look", () => {
  const german = { text: "Plane deinen Tag" };

  it.each<[string, readonly CanvasShapeModel[], LocaleOverrides]>([
    [
      "of a bold word in the second text of a string",
      [
        { ...shared, id: "a", richText: undefined },
        { ...shared, id: "b" },
      ],
      { shared: german },
    ],
    [
      "of a plain text that shares a string with a formatted one",
      [
        { ...shared, id: "a" },
        { ...shared, id: "b", richText: undefined },
      ],
      { shared: german },
    ],
    [
      "of lines that are set apart by a spacing",
      [{ ...title, lineSpacing: 12 }],
      { title: { ...german, lineHeightMultiple: 1.5 } },
    ],
    [
      "of a device without a picture",
      [{ ...phone, screenshotFileName: undefined }],
      { phone: { overrideImageFileName: "de.png" } },
    ],
  ])("%s", (_what, shapes, overrides) => {
    const before = documentOf(shapes, { de: overrides });
    const promoted = LocaleEditing.setBase(before, "de");
    expect(looks(promoted)).toEqual(looks(before));
    expect(looks(LocaleEditing.setBase(promoted, "en"))).toEqual(looks(before));
  });
});

it("keeps the other three languages through any edits of one, and nothing of what is reset", () => {
  let random = 1;
  const pick = <T>(values: readonly T[]): T => {
    random = (random * 48271) % 2147483647;
    return values[random % values.length]!;
  };
  const texts = ["title", "first", "second"];
  const pictures = ["phone", "photo"];
  const sizes = [200, 400].map((width) => ({ width, height: 400 }));
  const styles: readonly Partial<CanvasShapeModel>[] = [
    { fontSize: 100 },
    { fontSize: 60 },
    { fontWeight: 700 },
    { fontWeight: 400 },
    { fontName: "Lora" },
    { italic: true },
    { italic: undefined },
    { lineHeightMultiple: 1.5 },
    { x: 20 },
    { richText: undefined },
  ];
  const formatted = (text: string, bold: boolean) => ({
    text,
    richText: RichText.encode([run(text.slice(0, 4), { bold }), run(text.slice(4))]),
  });
  const edits: readonly ((data: ProjectData, code: string) => ProjectData)[] = [
    (data, code) => update(data, pick(texts), pick(styles), code),
    (data, code) =>
      update(
        data,
        pick(texts),
        formatted(pick(["Plan your day", "Own words"]), pick([true, false])),
        code,
      ),
    (data, code) => LocaleEditing.setTranslation(data, pick(texts), code, pick(["Own words", ""])),
    (data, code) => LocaleEditing.resetTranslation(data, pick(texts), code),
    (data, code) =>
      DocumentEditing.pointShape(data, "row", pick(pictures), `${code}.png`, pick(sizes), code),
    (data, code) =>
      DocumentEditing.clearLocaleOverrideField(
        data,
        "row",
        pick([...texts, ...pictures]),
        pick(LOCALE_OVERRIDE_FIELDS),
        code,
      ),
    (data, code) => {
      const id = pick([...texts, ...pictures]);
      const shown = LocaleEditing.setActive(data, code);
      const reset = DocumentEditing.resetLocaleOverrides(shown, "row", new Set([id]));
      expect(reset.localeState?.overrides[code]).not.toHaveProperty(id);
      return reset;
    },
  ];

  let data = documentOf([
    title,
    { ...shared, id: "first" },
    { ...shared, id: "second", fontSize: 40 },
    phone,
    makeShape({ id: "photo", type: "image", imageFileName: "en.png" }),
  ]);
  for (let step = 0; step < 1000; step++) {
    const code = pick(CODES.slice(1));
    const edited = pick(edits)(data, code);
    expect({ ...looks(edited), [code]: [] }, `step ${step}`).toEqual({
      ...looks(data),
      [code]: [],
    });
    data = edited;
  }
});
