/*
 * Checks how picked rows and excluded screenshots turn into a selection, its summary and its
 * preview row. The counts are of rows, so a row that loses one screenshot still counts whole.
 */
import { expect, test } from "vitest";
import { makeRow } from "#test/documents.ts";
import { ShowcaseExportSelection } from "./ShowcaseExportSelection.ts";

const rows = ["a", "b"].map((id) => makeRow({ id }));
const templateIds = (index: number) => rows[index]!.templates.map(({ id }) => id);

test.each([
  { selected: ["b", "a"], excluded: [], summary: { kind: "all", count: 2 }, sample: "a" },
  {
    selected: ["b"],
    excluded: [templateIds(1)[0]!],
    summary: { kind: "partial", count: 1, candidateCount: 2 },
    sample: "b",
  },
  { selected: ["b"], excluded: templateIds(1), summary: { kind: "empty" }, sample: "a" },
])("selecting $selected is $summary.kind", ({ selected, excluded, summary, sample }) => {
  // Sets carry no ranking: "b" picked before "a" still gives "a" as the sample.
  const selection = ShowcaseExportSelection.make(rows, new Set(selected), new Set(excluded));
  expect(ShowcaseExportSelection.summary(selection)).toEqual(summary);
  expect(ShowcaseExportSelection.sampleRow(selection)!.id).toBe(sample);
});
