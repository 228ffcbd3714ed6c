import { expect, test } from "vitest";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { makeDocument, makeRow, makeShape } from "#test/documents.ts";
import { LARGEST_STORED } from "#domain/core/numbers.ts";
import { requireStorableNumbers } from "./storableNumbers.ts";

test("an edit is refused for the numbers that it makes too large, not for those of others", () => {
  const old = makeShape({ id: "old", x: 2 * LARGEST_STORED });
  const document = (...shapes: CanvasShapeModel[]) => makeDocument([makeRow({ shapes })]);
  const adding = (x: number) => () =>
    requireStorableNumbers(document(old), document(old, makeShape({ id: "new", x })));
  expect(adding(LARGEST_STORED)).not.toThrow();
  expect(adding(2 * LARGEST_STORED)).toThrow("This would make x");
});
