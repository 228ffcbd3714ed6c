/*
 * Pins how names sort for display.
 */
import { expect, test } from "vitest";
import { finderOrder } from "./finderOrder.ts";

test("names are ordered for people", () => {
  expect(["file10", "Photo", "file2", "éclair"].sort(finderOrder)).toEqual([
    "éclair",
    "file2",
    "file10",
    "Photo",
  ]);
  // Names differing only in case tie, so sorting keeps their given order.
  expect(finderOrder("Photo", "photo")).toBe(0);
});
