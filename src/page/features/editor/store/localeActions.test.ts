import { describe, expect, it, vi } from "vitest";
import { RichText } from "#domain/text/RichText.ts";
import { box, open, ROW, shapesOf, undoSteps } from "#test/editor/openStore.ts";
import { inTurn, NO_STEP, RED, testActions } from "#test/editor/testActions.ts";

testActions([
  [NO_STEP, "a", (s) => s.setActiveLocale("fr"), { language: "fr" }],
  [NO_STEP, "a", (s) => s.cycleLocale(true), { language: "de" }],
  [NO_STEP, "a", (s) => s.cycleLocale(false), { language: "fr" }],
  [
    "Add Language",
    "a",
    (s) => s.addLocale({ code: "it", label: "Italian" }),
    { languages: ["en", "de", "fr", "it"], language: "it" },
  ],
  [
    "Remove Language",
    "a",
    (s) => s.removeLocale("de"),
    { languages: ["en", "fr"], germanTitle: undefined },
  ],
  // What was still merging stays in the language in which it was made.
  [
    "Edit Shape, Edit Shape",
    "a",
    inTurn(
      (s) => s.updateShape(ROW, "a", (shape) => ({ ...shape, x: 110 }), true),
      (s) => s.setActiveLocale("de"),
      (s) => s.updateShape(ROW, "a", (shape) => ({ ...shape, x: 120 }), true),
    ),
    { language: "de", shapes: { a: { x: 110 } } },
  ],
  ["Reorder Language", "a", (s) => s.moveLocale(2, 1), { languages: ["en", "fr", "de"] }],
  [
    "Set Base Language",
    "a",
    (s) => s.setBaseLocale("de"),
    { languages: ["de", "en", "fr"], germanTitle: undefined, shapes: { title: { text: "Hallo" } } },
  ],
  [
    "Reset Language to Base",
    "a",
    inTurn(
      (s) => s.setActiveLocale("de"),
      (s) => s.resetActiveLocale(),
    ),
    { language: "de", germanTitle: undefined },
  ],
  [
    "Edit Base Text",
    "a",
    inTurn(
      (s) => s.setActiveLocale("de"),
      (s) => s.updateBaseText(ROW, "title", "Hi"),
    ),
    { language: "de", shapes: { title: { text: "Hi" } } },
  ],
  [
    "Edit Translation",
    "a",
    (s) => s.updateTranslationText("title", "de", "Tag"),
    { germanTitle: "Tag" },
  ],
  [
    "Reset Translation",
    "a",
    (s) => s.resetTranslationText("title", "de"),
    { germanTitle: undefined },
  ],
  [
    "Reset All Translations",
    "a",
    (s) => s.resetAllTranslations(new Set(["title"])),
    { germanTitle: undefined },
  ],
  // The shared string has a key of its own, so German keeps it there.
  [
    "Add Shape, Reuse Translation",
    "a",
    inTurn(
      (s) => s.insertShape("text"),
      (s) => s.linkTranslation(s.selectedShapes()[0]!.id, "title"),
    ),
    {
      order: ["a", "b", "title", "phone", "new"],
      selected: ["new"],
      germanTitle: undefined,
      shapes: { new: { text: "Hello" } },
    },
  ],
  [
    "Add Shape, Reuse Translation, Stop Reusing Translation",
    "a",
    inTurn(
      (s) => s.insertShape("text"),
      (s) => s.linkTranslation(s.selectedShapes()[0]!.id, "title"),
      (s) => s.unlinkTranslation("title"),
    ),
    { order: ["a", "b", "title", "phone", "new"], selected: ["new"], germanTitle: "Hallo" },
  ],
]);

describe("in a base text that is typed bit by bit, the colour of a word", () => {
  const runs = [{ text: "Teh " }, { text: "quick", color: RED }, { text: " fox runs" }];
  const richText = RichText.encode(runs);
  const text = {
    type: "text",
    text: RichText.text(runs),
    richText,
    translationKey: "fox",
  } as const;

  it.each([
    [
      "stays while those around it are corrected",
      ["The quick fox runs", "The quick fox ran"],
      "The [quick] fox ran",
    ],
    [
      "stays while it is corrected",
      ["Teh quic fox runs", "Teh quicker fox runs"],
      "Teh [quicker] fox runs",
    ],
    [
      "becomes that of the word in its place",
      ["Teh  fox runs", "Teh s fox runs", "Teh slow fox runs"],
      "Teh [slow] fox runs",
    ],
    [
      "leaves a new word before it alone",
      ["Teh vquick fox runs", "Teh very quick fox runs"],
      "Teh very [quick] fox runs",
    ],
    [
      "stays when it was joined to another",
      ["Tehquick fox runs", "The quick fox runs"],
      "The [quick] fox runs",
    ],
    ["comes back with the word", ["", "A", "A quick fox"], "A [quick] fox"],
    ["goes with the word", ["Teh fox runs"], "Teh fox runs"],
  ])("%s", (_, typed, shown) => {
    const { store } = open([box("a", 0, text), box("b", 300, text)]);
    const state = store.getState();
    for (const bit of typed) {
      state.updateBaseText(ROW, "a", bit);
      vi.advanceTimersByTime(1000);
    }
    const colored = shapesOf(store).map((shape) =>
      RichText.displayRuns(shape)
        ?.map((run) => (run.color ? `[${run.text}]` : run.text))
        .join(""),
    );
    expect(colored).toEqual([shown, shown]);
    undoSteps(store).forEach(() => state.undo());
    expect(shapesOf(store)).toMatchObject([text, text]);
  });
});
