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
]);
