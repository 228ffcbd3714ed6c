/*
 * Copies three text shapes from a document in three languages and pastes them into documents that
 * have changed since, or that use other languages. `pasted` runs the whole path: the clipboard is
 * adopted by the document, duplicates are planned from the adopted shapes and locale state, and
 * they are inserted into the row "other". The tests then read the copies back through the result's
 * own locale state.
 */
import { expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { ProjectData } from "../document/ProjectData.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { LocaleService } from "../localization/LocaleService.ts";
import { CopiedShapes } from "./CopiedShapes.ts";
import { insertDuplicates, planDuplicates } from "./edits/duplicates.ts";
import { deleteShapes, updateShape } from "./edits/shapeEdits.ts";

/**
 * Both shapes use one translation key, so a translation of either is a translation of both.
 */
const buy = { type: "text", text: "Buy", translationKey: "shared" } as const;
const shapes = [
  makeShape({ id: "title", type: "text", text: "Hello", x: 100 }),
  makeShape({ id: "first", ...buy }),
  makeShape({ id: "second", ...buy }),
];
const source = makeDocument(
  [makeRow({ shapes }), makeRow({ id: "other" })],
  makeLocaleState(["en", "de", "fr"], {
    de: { title: { text: "Hallo", offsetX: 30, fontSize: 50 }, shared: { text: "Kaufen" } },
    fr: { title: { text: "Salut" }, shared: { text: "Acheter" } },
  }),
);
/**
 * Taken once, before any test edits or deletes the originals, so that the pastes have to rely on
 * what was copied.
 */
const copied = CopiedShapes.make(source, shapes);

function pasted(data: ProjectData): { data: ProjectData; copies: readonly CanvasShapeModel[] } {
  const adopted = CopiedShapes.adopted(copied, data);
  const plan = planDuplicates(adopted.shapes, adopted.localeState);
  const result = insertDuplicates(data, "other", plan, (shape) => shape);
  return { data: result, copies: ProjectData.row(result, "other")!.shapes };
}

/** What the copies say in a language. */
function texts({ data, copies }: ReturnType<typeof pasted>, code: string) {
  const state = ProjectData.resolvedLocaleState(data);
  return copies.map((shape) => LocaleService.resolveShape(shape, code, state).text);
}

it("brings back every language of shapes that were deleted, in another row", () => {
  const result = pasted(deleteShapes(source, "row", new Set(["title", "first", "second"])));
  expect(texts(result, "en")).toEqual(["Hello", "Buy", "Buy"]);
  expect(texts(result, "de")).toEqual(["Hallo", "Kaufen", "Kaufen"]);
  expect(texts(result, "fr")).toEqual(["Salut", "Acheter", "Acheter"]);
  const title = result.copies[0]!;
  // Overrides other than text survive too: the German offset of 30 moves the title from 100 to
  // 130.
  expect(LocaleService.resolveShape(title, "de", result.data.localeState!)).toMatchObject({
    x: 130,
    fontSize: 50,
  });
});

it("joins the texts that still say the same, and takes no words from those that don't", () => {
  // The string still reads the same in the document, so the copies keep its key.
  expect(pasted(source).copies[1]?.translationKey).toBe("shared");

  // Editing one member in German changes the shared string, so both originals now say "Kauf" while
  // the clipboard still says "Kaufen".
  const changed = updateShape(
    source,
    "row",
    "first",
    (shape) => ({ ...shape, text: "Kauf" }),
    "de",
  );
  const result = pasted(changed);
  const [, first, second] = result.copies;
  // The copies leave the originals' string but stay linked to each other by one new key.
  expect(first?.translationKey).toBe(second?.translationKey);
  expect(texts(result, "de")).toEqual(["Hallo", "Kaufen", "Kaufen"]);
  // The originals are read from the same result, which shows that the paste didn't overwrite their
  // new wording.
  expect(texts({ ...result, copies: shapes }, "de")).toEqual(["Hallo", "Kauf", "Kauf"]);
});

it.each([
  [["de", "en"], { de: ["Hallo", "Kaufen", "Kaufen"], en: ["Hello", "Buy", "Buy"] }],
  [["es", "fr", "en"], { es: ["Hello", "Buy", "Buy"], fr: ["Salut", "Acheter", "Acheter"] }],
  [["en", "ja"], { en: ["Hello", "Buy", "Buy"], ja: ["Hello", "Buy", "Buy"] }],
])("speaks the languages of a project in %j", (codes, expected) => {
  const result = pasted(makeDocument([makeRow({ id: "other" })], makeLocaleState(codes)));
  // A base language that the clipboard lacks, such as "es", shows the copied base text, and so
  // does "ja" as an added language.
  for (const [code, words] of Object.entries(expected)) {
    expect(texts(result, code)).toEqual(words);
  }
  const stored = Object.keys(result.data.localeState!.overrides);
  // A subset check: overrides may only be stored for the project's own languages, so nothing is
  // left behind for those it lacks.
  expect(codes).toEqual(expect.arrayContaining(stored));
});
