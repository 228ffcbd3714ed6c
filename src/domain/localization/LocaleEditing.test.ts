import { describe, expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { BackgroundImageConfig } from "../document/fills/BackgroundImageConfig.ts";
import type { LocaleOverrides } from "../document/LocaleState.ts";
import type { ProjectData } from "../document/ProjectData.ts";
import { RichText } from "../text/RichText.ts";
import { LocaleEditing } from "./LocaleEditing.ts";
import { LocaleService } from "./LocaleService.ts";

const headline = makeShape({ id: "headline", type: "text", text: "Hello" });
const shared = { type: "text", text: "Buy", translationKey: "shared" } as const;
const copies = [makeShape({ ...shared, id: "first" }), makeShape({ ...shared, id: "second" })];

const germanPicture = BackgroundImageConfig.withSource(
  { ...BackgroundImageConfig.make(), fileName: "en.png" },
  { fileName: "de.png" },
  "de",
);

function makeData(
  overrides: Readonly<Record<string, LocaleOverrides>> = {},
  active = "en",
): ProjectData {
  return makeDocument(
    [
      makeRow({ id: "one", label: "One", shapes: [headline, copies[0]!] }),
      makeRow({ id: "two", label: "Two", shapes: [copies[1]!] }),
    ],
    makeLocaleState(["en", "de", "fr"], overrides, active),
  );
}

const codesOf = (data: ProjectData) => data.localeState?.locales.map(({ code }) => code);

describe("the list of languages", () => {
  it("starts from English in a document that has none", () => {
    const data = makeDocument([makeRow()]);
    const added = LocaleEditing.add(data, { code: "de", label: "German" });
    expect(added.localeState).toMatchObject({
      locales: [{ code: "en" }, { code: "de" }],
      activeLocaleCode: "de",
    });
    expect(LocaleEditing.add(added, { code: "de", label: "Deutsch" })).toBe(added);
    expect(LocaleEditing.add(added, { code: "..", label: "Parent" })).toBe(added);
  });

  it.each([
    { from: 2, to: 1, codes: ["en", "fr", "de"] },
    { from: 1, to: 3, codes: ["en", "fr", "de"] },
    { from: 1, to: 9, codes: ["en", "fr", "de"] },
  ])("moves a language from $from before $to", ({ from, to, codes }) => {
    expect(codesOf(LocaleEditing.move(makeData(), from, to))).toEqual(codes);
  });

  it.each([
    [1, 2],
    [0, 2],
    [2, 0],
    [3, 1],
  ])("stays when moving from %i before %i changes nothing or touches the base", (from, to) => {
    const data = makeData();
    expect(LocaleEditing.move(data, from, to)).toBe(data);
  });

  it("is cycled through in both directions", () => {
    const state = makeLocaleState(["en", "de", "fr"]);
    expect(LocaleEditing.cycled(state, false)).toBe("fr");
    expect(LocaleEditing.cycled({ ...state, activeLocaleCode: "fr" }, true)).toBe("en");
    expect(LocaleEditing.cycled(makeLocaleState(["en"]), true)).toBeUndefined();
  });

  it("loses a language with all that it changes, pictures included", () => {
    const made = makeData({ de: { headline: { text: "Hallo" } } }, "de");
    const rows = made.rows.map((row) => ({ ...row, backgroundImageConfig: germanPicture }));
    const removed = LocaleEditing.remove({ ...made, rows }, "de");
    expect(removed.localeState).toEqual(makeLocaleState(["en", "fr"]));
    expect(removed.rows[0]?.backgroundImageConfig.localeImages).toEqual({});
    expect(LocaleEditing.remove(made, "en")).toBe(made);
  });
});

it("resets a language that changes nothing but a screenshot's background", () => {
  const made = makeData({}, "de");
  expect(LocaleEditing.activeHasOverrides(made)).toBe(false);
  expect(LocaleEditing.reset(made, "de")).toBe(made);
  const [row, ...others] = made.rows;
  const templates = row!.templates.with(1, {
    ...row!.templates[1]!,
    backgroundImageConfig: germanPicture,
  });
  const data = { ...made, rows: [{ ...row!, templates }, ...others] };
  expect(LocaleEditing.activeHasOverrides(data)).toBe(true);
  const reset = LocaleEditing.reset(data, "de");
  expect(LocaleEditing.activeHasOverrides(reset)).toBe(false);
  expect(reset.rows[1]).toBe(others[0]);
});

describe("translations", () => {
  const autoFit = { offsetY: -4, addedHeight: 8 };
  const fitted = { offsetY: -4, offsetHeight: 8, fontSize: 20, autoFit };

  it("are written for all shapes of a string, whose fits go with the old text", () => {
    const before = makeData({ de: { first: fitted, second: fitted, shared: { text: "Alt" } } });
    const data = LocaleEditing.setTranslation(before, "second", "de", "Kaufen", "runs");
    expect(data.localeState?.overrides["de"]).toEqual({
      first: { fontSize: 20 },
      second: { fontSize: 20 },
      shared: { text: "Kaufen", richText: "runs" },
    });
    const reset = LocaleEditing.resetTranslation(data, "first", "de");
    expect(reset.localeState?.overrides["de"]).not.toHaveProperty("shared");
    expect(LocaleEditing.resetTranslation(reset, "first", "de")).toBe(reset);
  });

  it.each([
    ["headline", "en"],
    ["headline", "es"],
    ["gone", "de"],
  ])("aren't written for %s in %s", (shapeId, code) => {
    const data = makeData();
    const measureText = () => ({ height: 999, partedWords: 0 });
    expect(LocaleEditing.setTranslation(data, shapeId, code, "Text")).toBe(data);
    expect(LocaleEditing.fitTranslation(data, shapeId, code, measureText).data).toBe(data);
  });

  it("lose their formatting and keep their words", () => {
    const richText = RichText.encode([{ text: "Hallo", fontName: "Inter", fontSize: 40 }]);
    const data = makeData({
      de: { headline: { text: "Hallo", richText } },
      fr: { headline: { text: "Salut" } },
      // The format of words that the base no longer has.
      ja: { headline: { richText } },
    });
    const cleared = LocaleEditing.clearTranslationFormatting(data, headline);
    expect(cleared.localeState?.overrides).toEqual({
      de: { headline: { text: "Hallo" } },
      fr: { headline: { text: "Salut" } },
    });
    expect(LocaleEditing.clearTranslationFormatting(cleared, headline)).toBe(cleared);
  });

  it("are counted by shape and listed by string", () => {
    const data = makeData({ de: { shared: { text: "Kaufen" }, headline: { text: " " } } });
    expect(LocaleEditing.progress(data, "de")).toEqual({ translated: 2, total: 3 });
    expect(LocaleEditing.progress(data, "en")).toEqual({ translated: 3, total: 3 });
    expect(LocaleEditing.translationMatrix(data)).toEqual([
      { key: "headline", rowId: "one", shape: headline, rowLabel: "One" },
      { key: "shared", rowId: "one", shape: copies[0], rowLabel: "One, Two" },
    ]);
  });

  it("lists the strings from screenshot to screenshot", () => {
    const texts = [2100, 0, 1100, 100].map((x) => makeShape({ type: "text", id: `at ${x}`, x }));
    const lines = LocaleEditing.translationMatrix(makeDocument([makeRow({ shapes: texts })]));
    expect(lines.map(({ key }) => key)).toEqual(["at 0", "at 100", "at 1100", "at 2100"]);
  });
});

it("promotes a language over the old base and drops what nobody can take back any more", () => {
  const autoFit = { offsetY: 0, addedHeight: 8 };
  const data = makeData({
    de: { headline: { text: "Hallo", offsetHeight: 8, autoFit } },
    fr: { headline: { text: "Salut", offsetX: 3 } },
  });
  const promoted = LocaleEditing.setBase(data, "de");
  expect(codesOf(promoted)).toEqual(["de", "en", "fr"]);
  expect(promoted.rows[0]?.shapes[0]).toMatchObject({ text: "Hallo", height: 108 });
  expect(promoted.localeState?.overrides).toEqual({
    en: { headline: { text: "Hello", offsetHeight: -8 }, shared: { text: "Buy" } },
    fr: { headline: { text: "Salut", offsetX: 3, offsetHeight: -8 } },
  });
  expect(promoted.rows[1]).toBe(data.rows[1]);
  const shown = LocaleService.resolveShape(
    promoted.rows[0]!.shapes[0]!,
    "en",
    promoted.localeState!,
  );
  expect(shown).toEqual(headline);
  expect(LocaleEditing.setBase(promoted, "de")).toBe(promoted);
});

it("keeps the old base's words and pictures when the new base gets its first", () => {
  const shapes = [
    { ...headline, richText: RichText.encode([{ text: "Hello", fontName: "Inter", bold: true }]) },
    makeShape({ id: "photo", type: "image", imageFileName: "en.png" }),
    makeShape({ id: "phone", type: "device", screenshotFileName: "en.png" }),
  ];
  const languages = makeLocaleState(["en", "de", "fr"], { fr: { headline: { text: "Hello" } } });
  const data = makeDocument([makeRow({ shapes })], languages);
  const promoted = LocaleEditing.setBase(data, "de");
  expect(LocaleEditing.progress(promoted, "en")).toEqual({ translated: 1, total: 1 });

  const [title, photo, phone] = promoted.rows[0]!.shapes;
  const crop = { scale: 2, offsetX: 0, offsetY: 0 };
  const german = [
    { ...title!, text: "Hallo", richText: undefined },
    { ...photo!, imageFileName: "de.png", imageCrop: crop },
    { ...phone!, screenshotFileName: "de.png" },
  ];
  const shown = (code: string) =>
    german.map((shape) => LocaleService.resolveShape(shape, code, promoted.localeState!));
  expect(shown("en")).toMatchObject(shapes);
  expect(shown("fr")[0]).toMatchObject({ text: "Hello", richText: undefined });
});
