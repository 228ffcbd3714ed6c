/*
 * Checks how text shapes join, leave and reset strings that they share, mostly by comparing the
 * German overrides before and after. Words belong to the string's key, while a shape's own style
 * stays under its id, and the cases follow both through each operation. Several also demand the
 * same document object back when there is nothing to change, which toBe checks by identity.
 */
import { describe, expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import type { ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { TranslationReuse } from "./TranslationReuse.ts";

function makeData(
  texts: readonly Partial<CanvasShapeModel>[],
  german: Readonly<Record<string, ShapeLocaleOverride>>,
): ProjectData {
  const shapes = texts.map((fields) => makeShape({ type: "text", ...fields }));
  return makeDocument([makeRow({ shapes })], makeLocaleState(["en", "de"], { de: german }));
}

const shapeOf = (data: ProjectData, id: string) =>
  data.rows.flatMap((row) => row.shapes).find((shape) => shape.id === id)!;
/**
 * Falls back to an empty record, so a test can compare entries even when German has none left.
 */
const german = (data: ProjectData) => data.localeState?.overrides["de"] ?? {};

describe("joining a string", () => {
  const data = makeData(
    [
      { id: "a", text: "Buy", richText: "runs" },
      { id: "b", text: "Hello", letterSpacing: 2 },
    ],
    { a: { text: "Kaufen", fontSize: 9 }, b: { text: "Hallo", fontSize: 8 } },
  );

  // The target key is the id of shape a, so the string moves to a new key first. Each entry then
  // splits: "Kaufen" goes to the new key, the font sizes 9 and 8 stay under the ids, and "Hallo"
  // goes away with b's old text.
  it("shares both under a fresh key and keeps each one's style", () => {
    const linked = TranslationReuse.link(data, "b", "a");
    const key = shapeOf(linked, "a").translationKey!;
    expect(["a", "b"]).not.toContain(key);
    const joined = { text: "Buy", richText: "runs", translationKey: key, letterSpacing: 2 };
    expect(shapeOf(linked, "b")).toMatchObject(joined);
    expect(german(linked)).toEqual({
      [key]: { text: "Kaufen" },
      a: { fontSize: 9 },
      b: { fontSize: 8 },
    });
  });

  // The key "group" is no shape's id and is kept as it is. After the move nothing shows "old",
  // neither as a key nor as an id, so its German text goes too.
  it("drops the translations of a string that the last shape leaves", () => {
    const grouped = makeData(
      [
        { id: "a", text: "Buy", translationKey: "group" },
        { id: "b", text: "Hello", translationKey: "old" },
      ],
      { group: { text: "Kaufen" }, old: { text: "Hallo" } },
    );
    const linked = TranslationReuse.link(grouped, "b", "group");
    expect(shapeOf(linked, "b").translationKey).toBe("group");
    expect(german(linked)).toEqual({ group: { text: "Kaufen" } });
  });

  // Shape b shows a string named after shape a, which is the one leaving. That string has to move
  // to a new key, or stripping the text under a's id would take b's translation along.
  it("leaves the others that show a string under its id their translations", () => {
    const grouped = makeData(
      [
        { id: "a", text: "Buy" },
        { id: "b", text: "Buy", translationKey: "a" },
        { id: "c", text: "Hello", translationKey: "c-key" },
      ],
      { a: { text: "Kaufen" } },
    );
    const linked = TranslationReuse.link(grouped, "a", "c-key");
    const key = shapeOf(linked, "b").translationKey!;
    expect(german(linked)).toEqual({ [key]: { text: "Kaufen" } });
    const move = (shape: CanvasShapeModel) => ({ ...shape, x: 10 });
    // Edits the shape that left, in German, to show that its overrides and b's string no longer
    // share an entry.
    const moved = DocumentEditing.updateShape(linked, "row", "a", move, "de");
    expect(german(moved)[key]).toEqual({ text: "Kaufen" });
  });

  // Here "a" is both the key that b leaves and the id of a shape that shows another string. The
  // entry under it holds that shape's rich text, so it must survive although no shape has "a" as
  // its key any more.
  it("leaves a text its looks when the last other one leaves a string named after it", () => {
    const grouped = makeData(
      [
        { id: "a", text: "Buy", translationKey: "a-key" },
        { id: "b", text: "Hello", translationKey: "a" },
      ],
      { "a-key": { text: "Kaufen" }, a: { richText: "runs" } },
    );
    const linked = TranslationReuse.link(grouped, "b", "a-key");
    expect(german(linked)).toEqual({ "a-key": { text: "Kaufen" }, a: { richText: "runs" } });
  });

  it("needs a string with a text, and another than the shape's own", () => {
    const blank = makeData(
      [
        { id: "a", text: "" },
        { id: "b", text: "Hello" },
      ],
      {},
    );
    // An empty text can't be joined, a shape can't join its own string, and an unknown shape id
    // changes nothing.
    expect(TranslationReuse.link(blank, "b", "a")).toBe(blank);
    expect(TranslationReuse.link(blank, "b", "b")).toBe(blank);
    expect(TranslationReuse.link(blank, "gone", "b")).toBe(blank);
  });
});

// Shape a gets the shared words merged with its own font size. The shared entry stays while b
// still shows it and goes once both have left; b had no style, so its copy is the text alone.
it("lets texts leave a string, each with a copy of its translations", () => {
  const shared = { text: "Buy", translationKey: "shared" };
  const data = makeData(
    [
      { ...shared, id: "a" },
      { ...shared, id: "b" },
    ],
    {
      shared: { text: "Kaufen" },
      a: { fontSize: 9 },
    },
  );
  const left = TranslationReuse.unlink(data, new Set(["a"]));
  expect(shapeOf(left, "a").translationKey).toBeUndefined();
  const copy = { text: "Kaufen", fontSize: 9 };
  expect(german(left)).toEqual({ a: copy, shared: { text: "Kaufen" } });
  const both = TranslationReuse.unlink(data, new Set(["a", "b"]));
  expect(german(both)).toEqual({ a: copy, b: { text: "Kaufen" } });
  // Shape a has no shared key any more, so leaving again returns the document untouched.
  expect(TranslationReuse.unlink(left, new Set(["a"]))).toBe(left);
});

// Resetting a removes its own entry and the shared German text, so b loses that translation too
// but keeps its font size.
it("resets a shape in all languages, with the string that it shares", () => {
  const shared = { text: "Buy", translationKey: "shared" };
  const data = makeData(
    [
      { ...shared, id: "a" },
      { ...shared, id: "b" },
    ],
    {
      shared: { text: "Kaufen" },
      a: { fontSize: 9 },
      b: { fontSize: 8 },
    },
  );
  const reset = TranslationReuse.resetAll(data, new Set(["a"]));
  expect(german(reset)).toEqual({ b: { fontSize: 8 } });
  expect(TranslationReuse.hasOverrides(reset, new Set(["a"]))).toBe(false);
  expect(TranslationReuse.resetAll(reset, new Set(["a"]))).toBe(reset);
});

// The label of "shared" comes from the first shape that shows it, trimmed and with the line feed
// as a blank. The blank text and the shape's own string are left out.
it("offers every other string once, cut to a menu line", () => {
  // Each of these characters takes two UTF-16 units, so a cut by string length would leave 21 of
  // them instead of 42.
  const long = "\u{1F600}".repeat(43);
  const data = makeData(
    [
      { id: "a", text: "Own" },
      { id: "b", text: " Two\nlines ", translationKey: "shared" },
      { id: "c", text: "Two lines", translationKey: "shared" },
      { id: "d", text: " " },
      { id: "e", text: long },
    ],
    {},
  );
  expect(TranslationReuse.targets(data, "a")).toEqual([
    { key: "shared", label: "Two lines" },
    { key: "e", label: `${"\u{1F600}".repeat(42)}\u2026` },
  ]);
});
