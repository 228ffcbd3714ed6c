/*
 * Checks which file names may be reclaimed, and that the pictures and fonts a document uses are
 * found wherever they are named.
 */
import { expect, test } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { RichText } from "../text/RichText.ts";
import { ImageResources } from "./ImageResources.ts";
import { ResourceReferences } from "./ResourceReferences.ts";
import { CanvasShapeModel } from "./shapes/CanvasShapeModel.ts";

// The ending may be in any case, but a leading dot, a slash, a backslash or a colon rules a name
// out.
test.each([
  ["a.png", true],
  ["Photo 1.PNG", true],
  [".png", false],
  [".hidden.png", false],
  ["a/b.png", false],
  ["a\\b.png", false],
  ["c:b.png", false],
  ["a.png.jpg", false],
  ["a.svg", false],
])("%s can be reclaimed: %s", (name, reclaimable) => {
  expect(ImageResources.isReclaimable(name)).toBe(reclaimable);
});

test("a picture is kept when any value names it, unknown keys of newer builds included", () => {
  // Decoding puts `newer` among the shape's unknown keys. Its inner "key.png" is a key, not a
  // value, so it isn't expected below.
  const shape = CanvasShapeModel.decode({
    id: "S",
    t: "image",
    x: 0,
    y: 0,
    w: 1,
    h: 1,
    c: "#FFFFFF",
    ifn: "shown.png",
    newer: { "key.png": [{ deep: "newer.png" }] },
  });
  const state = makeLocaleState(["en", "de"], { de: { S: { overrideImageFileName: "de.png" } } });
  const document = makeDocument([makeRow({ shapes: [shape, shape] })], state);
  expect([...ImageResources.referenced(document)].sort()).toEqual([
    "de.png",
    "newer.png",
    "shown.png",
  ]);
});

test("a value that holds itself is walked once", () => {
  const value: Record<string, unknown> = { name: "a" };
  // The object is reached again through its own array; without a record of visited objects the
  // walk would never end.
  value["self"] = [value];
  expect([...ResourceReferences.strings(value)]).toEqual(["a"]);
});

test("fonts are those of shapes, languages and rich text", () => {
  const richText = RichText.encode([{ text: "a", fontName: "Menlo-Bold" }]);
  // The empty font name must be skipped, and rich text that can't be decoded adds nothing. An
  // override counts even though no shape has the id "any".
  const document = makeDocument(
    [
      makeRow({
        shapes: [makeShape({ fontName: "Inter", richText }), makeShape({ fontName: "" })],
      }),
    ],
    makeLocaleState(["en", "de"], { de: { any: { fontName: "Futura", richText: "no text" } } }),
  );
  expect([...ResourceReferences.fontNames(document)].sort()).toEqual([
    "Futura",
    "Inter",
    "Menlo-Bold",
  ]);
});
