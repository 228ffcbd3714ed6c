import { ROW } from "#test/editor/openStore.ts";
import { inTurn, NO_STEP, testActions } from "#test/editor/testActions.ts";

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
