/*
 * Checks the help's content and the code that searches and parses it, without rendering anything.
 * The content tests run over all topics, so they also cover articles added later.
 */
import { expect, test } from "vitest";
import { MCPToolCatalog } from "#domain/mcp/MCPToolCatalog.ts";
import { HelpSearch } from "./HelpSearch.ts";
import { HELP_SECTIONS } from "./helpSections.ts";
import { parseInline } from "./parseInline.ts";

test("17 topics of their own name others that exist, and end their marks", () => {
  const ids = HELP_SECTIONS.map(({ id }) => id);
  // Fails on a duplicate id as well as on a changed number of topics, so a new topic needs a new
  // count here.
  expect(new Set(ids).size).toBe(17);
  expect(HELP_SECTIONS.flatMap(({ seeAlso }) => seeAlso).filter((id) => !ids.includes(id))).toEqual(
    [],
  );
  const texts = HELP_SECTIONS.flatMap(({ blocks }) =>
    blocks.flatMap((block) => (block.kind === "shortcuts" ? [] : parseInline(block.text))),
  );
  // Only plain text is examined, since code may rightly hold an asterisk. One that is left in
  // plain text, like a backtick or "](", belongs to a mark that wasn't closed.
  const plain = texts.filter(({ kind }) => kind === "text").map(({ text }) => text);
  expect(plain.filter((text) => /[*`]|\]\(/.test(text))).toEqual([]);
});

test("the tools that an article names are there for agents", () => {
  const texts = HELP_SECTIONS.flatMap(({ blocks }) => blocks.map((block) => JSON.stringify(block)));
  // Takes lower-case names in backticks with at least one underscore; a tool named by a single
  // word isn't checked.
  const named = texts.flatMap((text) => text.match(/(?<=`)[a-z]+(?:_[a-z]+)+(?=`)/g) ?? []);
  const tools: readonly string[] = MCPToolCatalog.tools().map(({ name }) => name);
  // Without a match the next expectation would pass and prove nothing.
  expect(named).not.toEqual([]);
  expect(named.filter((name) => !tools.includes(name))).toEqual([]);
});

test.each([
  ["arabic", "locales"],
  ["ÁRABIC", "locales"],
  ["undo", "editing"],
  ["bleed", "templates"],
  ["ctrl+z", "shortcuts"],
])("a search for %s finds what a person means by it", (needle, id) => {
  expect(HelpSearch.matching(needle).map((topic) => topic.id)).toContain(id);
});

test("a search for what stands nowhere finds nothing", () => {
  expect(HelpSearch.matching("xylophone")).toEqual([]);
});

test("a search leads to the first block that holds it, or to the top", () => {
  const shortcuts = HELP_SECTIONS.find(({ id }) => id === "shortcuts")!;
  expect(HelpSearch.firstMatchingBlockIndex(shortcuts, "ctrl+z")).toBe(3);
  // These words are in no block, so there is nothing to scroll to.
  expect(HelpSearch.firstMatchingBlockIndex(shortcuts, "canvas gestures")).toBeUndefined();
  // A lone combining accent folds to an empty needle, which returns the full list itself, not a
  // copy.
  expect(HelpSearch.matching("\u0301")).toBe(HELP_SECTIONS);
});

// Pairs of marks with nothing between them stay text, the first closing asterisk ends the italics,
// marks inside code are left alone, and an http address makes no link.
test.each([
  ["**a**", [["bold", "a"]]],
  ["****", [["text", "****"]]],
  [
    "a **b** c",
    [
      ["text", "a "],
      ["bold", "b"],
      ["text", " c"],
    ],
  ],
  [
    "*a*b*",
    [
      ["italic", "a"],
      ["text", "b*"],
    ],
  ],
  ["`a*b*`", [["code", "a*b*"]]],
  ["[a](https://b.c)", [["link", "a"]]],
  ["[a](http://b.c)", [["text", "[a](http://b.c)"]]],
  ["", []],
])("the marks of %s", (text, nodes) => {
  expect(parseInline(text).map(({ kind, text: shown }) => [kind, shown])).toEqual(nodes);
});
