/*
 * Checks the swapping of picture names throughout a document, and that records without a swapped
 * name keep their identity.
 */
import { expect, test } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { DocumentEncoder } from "./DocumentEncoder.ts";
import { BackgroundImageConfig } from "./fills/BackgroundImageConfig.ts";
import { ImageResources } from "./ImageResources.ts";

test("others stand in for pictures wherever a document names them, and all else is shared", () => {
  // The same picture is named by a shape and by a language's override, so both places must change.
  const shapes = [makeShape({ id: "a", type: "image", imageFileName: "new.png" })];
  const backgroundImageConfig = { ...BackgroundImageConfig.make(), fileName: "background.png" };
  const document = makeDocument(
    [makeRow({ shapes, backgroundImageConfig }), makeRow({ id: "plain" })],
    makeLocaleState(["en", "de"], { de: { a: { overrideImageFileName: "new.png" } } }),
  );
  // One picture gives way to another file, the other to markup.
  const others = new Map([
    ["new.png", { fileName: "old.png" }],
    ["background.png", { svgContent: "<svg/>" }],
  ]);
  const { rows, localeState } = ImageResources.replaced(document, others);
  // Markup takes the place of the file, so the old file name must be gone.
  expect(rows[0]).toMatchObject({
    shapes: [{ imageFileName: "old.png" }],
    backgroundImageConfig: { fileName: undefined, svgContent: "<svg/>" },
  });
  expect(localeState?.overrides["de"]).toEqual({ a: { overrideImageFileName: "old.png" } });
  // The second row names no picture, so it must be the same object, not an equal copy.
  expect(rows[1]).toBe(document.rows[1]);
  // A language's code is a key like any other.
  expect(Object.getPrototypeOf(localeState?.overrides)).not.toBe(Object.prototype);
  expect(DocumentEncoder.projectJson({ ...document, rows, localeState })).toContain("old.png");
  // With no match anywhere, even the document itself is returned uncopied.
  expect(ImageResources.replaced(document, new Map([["other.png", {}]]))).toBe(document);
});
