/*
 * Gives `releaseNotesText` both forms of notes, a string and a list of entries, and also values
 * outside its type, which must read as empty.
 */
import { expect, test } from "vitest";
import { type ReleaseNotes, releaseNotesText } from "./releaseNotesText.ts";

test.each<[unknown, string]>([
  ["<ul><li>Faster</li><li>&lt;b&gt; &amp; calmer</li></ul>", "• Faster\n• <b> & calmer"],
  [[{ note: "<p>1.2</p>" }, { note: null }, { note: "1.1" }], "1.2\n1.1"],
  [undefined, ""],
  [null, ""],
  [{ text: "1.2" }, ""],
  [[null, 5], ""],
])("%j reads as %j", (notes, text) => {
  // The feed's notes aren't signed: they can be anything.
  expect(releaseNotesText(notes as ReleaseNotes)).toBe(text);
});
