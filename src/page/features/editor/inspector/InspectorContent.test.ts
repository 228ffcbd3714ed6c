/*
 * Checks which panel resolve picks for a selection, and when the properties bar shows. One row
 * with shapes "a" and "b" serves all cases.
 */
import { expect, test } from "vitest";
import { makeRow, makeShape } from "#test/documents.ts";
import { InspectorContent } from "./InspectorContent.ts";

test("selected shapes are edited in the inspector or in the bar, never in neither", () => {
  const row = makeRow({ id: "row", shapes: [makeShape({ id: "a" }), makeShape({ id: "b" })] });
  const kindOf = (ids: string[], includesShapes: boolean, previewing: string[] = []) =>
    InspectorContent.resolve(row, new Set(ids), new Set(previewing), includesShapes).kind;
  expect(InspectorContent.resolve(undefined, new Set(), new Set(), true)).toEqual({
    kind: "empty",
  });
  expect(kindOf(["a"], false)).toBe("row");
  // "gone" is not in the row, so one shape remains and the kind is singular.
  expect(kindOf(["a", "gone"], true)).toBe("shape");
  expect(kindOf(["a", "b"], true)).toBe("shapes");
  expect(kindOf(["gone"], true)).toBe("row");
  // The preview wins over the setting and the selection.
  expect(kindOf(["a"], true, ["row"])).toBe("row");

  // Hidden in one case only: the inspector takes shapes and is also presented.
  const barShows = (presented: boolean, includesShapes: boolean) =>
    InspectorContent.showsPropertiesBar(true, includesShapes, presented);
  expect([barShows(true, true), barShows(true, false), barShows(false, true)]).toEqual([
    false,
    true,
    true,
  ]);
});
