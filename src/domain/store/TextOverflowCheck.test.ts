import { expect, test } from "vitest";
import { makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import type { CanvasShapeModel } from "../document/shapes/CanvasShapeModel.ts";
import { TextOverflowCheck } from "./TextOverflowCheck.ts";
import { UploadIssue } from "./UploadIssue.ts";

/** Ten letters fit. */
const overflows = ({ text = "", height }: CanvasShapeModel): boolean =>
  text.length > 10 || height === 0;

/**
 * "long" has no French entry, so French falls back to the base text of 15 letters and overflows,
 * while "Kurz" fits.
 */
const state = makeLocaleState(["en", "de", "fr"], {
  de: { greeting: { text: "Herzlich willkommen" }, long: { text: "Kurz" } },
  fr: { greeting: { text: "" } },
});
const greeting = makeShape({ id: "greeting", type: "text", text: "Welcome" });
/**
 * Shares the translation of `greeting`, so both shapes lead to the one cell "greeting/de".
 */
const sharing = { ...greeting, id: "other", translationKey: "greeting", shrinkToFit: true };
const long = makeShape({ id: "long", type: "text", text: "Longer than ten" });
const rows = [
  makeRow({ label: "", shapes: [greeting, long, makeShape({ height: 0 })] }),
  makeRow({ label: "Hero", shapes: [sharing] }),
  makeRow({ shapes: [] }),
];

// The first row finds DE through `greeting`, then EN and FR through `long`; the message lists them
// in the project's order.
test("each row tells once in which languages its texts don't fit", () => {
  const issues = TextOverflowCheck.uploadIssues(rows, state, overflows).map(UploadIssue.inEnglish);
  expect(issues.map(({ scope, message, hint }) => [scope, message, hint])).toEqual([
    [
      "Row",
      "Text doesn't fit its box in EN, DE, and FR.",
      "Enlarge the text box, shorten the translation, or turn on Shrink to Fit.",
    ],
    ["Hero", "Text doesn't fit its box in DE.", "Enlarge the text box or shorten the translation."],
  ]);
});

test("a translation is marked once, and an empty one fits any box", () => {
  const cells = TextOverflowCheck.overflowingTranslations(rows, state, overflows);
  expect([...cells]).toEqual(["greeting/de", "long/en", "long/fr"]);
  // No height makes any text overflow, but the empty French one is skipped before it is measured.
  const flat = { ...greeting, height: 0 };
  expect(TextOverflowCheck.overflowingLocaleCodes(flat, state, overflows)).toEqual(["en", "de"]);
});
