import { expect, test } from "vitest";
import { fontNamesIn } from "./fontNamesIn.ts";

test("fonts are found in a batch's operations and their text runs", () => {
  const operations = [
    { tool: "add_shape", arguments: { font_name: "Futura", text: "font_name" } },
    { arguments: { text_runs: [{ font_name: "Menlo" }, { font_name: null }] } },
  ];
  expect(fontNamesIn({ operations })).toEqual(["Futura", "Menlo"]);
});
