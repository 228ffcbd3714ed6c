/*
 * Feeds short pieces of code to `storeSentences` and compares what it returns, order and
 * placeholders included. The code is parsed but never run, so names such as `plan` or `it` need no
 * declaration.
 */
import { expect, test } from "vitest";
import { parseSync } from "vite";
import { storeSentences } from "./storeSentences.ts";

/**
 * The default path lies in a searched folder outside the host, where being a sentence is enough.
 */
function sentencesOf(code: string, file = "domain/store/check.ts"): readonly string[] {
  return storeSentences(file, code, parseSync(file, code).program);
}

// The last case yields nothing: its texts lack a full stop, are a line of an array, or end with a
// value but have no colon before it.
test.each([
  ["`Row ${name} has ${plan.templateCount} screenshots.`", ["Row %@ has %lld screenshots."]],
  ["`Rendering ${label}`", ["Rendering %@"]],
  ["`${store} returned ${failure.status}: ${text}`", ["%@ returned %lld: %@"]],
  ['`It ${one ? "is" : "are"} here.`', ["It is here.", "It are here."]],
  [
    'const KEPT = "Nothing changed."; `It failed. ${KEPT}`',
    ["Nothing changed.", "It failed. Nothing changed."],
  ],
  [
    'function step({ kind }) { if (kind) return "open it"; return `read ${kind}`; } `Could not ${step(it)}.`',
    ["Could not open it.", "Could not read %@."],
  ],
  ['log("Plan built"); [`Row: ${name}`].join(); `${label} · ${name}`; "ready for sale"', []],
])("finds the whole sentences of %s", (code, sentences) => {
  expect(sentencesOf(code)).toEqual(sentences);
});

test("leaves other folders alone", () => {
  expect(sentencesOf('"This row has no screenshots."', "domain/mcp/check.ts")).toEqual([]);
});
