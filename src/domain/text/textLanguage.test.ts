/*
 * Checks which language's capitals an uppercase text is drawn in, from the stored shape to its
 * display runs. Each case puts a text into a base language, optionally adds a translation for the
 * shown one, resolves the row for that language and compares the drawn characters.
 */
import { expect, test } from "vitest";
import { makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { LocaleService } from "../localization/LocaleService.ts";
import { RichText } from "./RichText.ts";

// A case without "own" has no translation, so the base text is shown: "indirim" of a Turkish base
// keeps its dotted capitals under "az", while "iPhone" under "en" gets a plain I.
test.each([
  {
    base: "en",
    text: "Discover it",
    shown: "tr",
    own: "indirim fırsatı",
    drawn: "İNDİRİM FIRSATI",
  },
  { base: "en", text: "Discover it", shown: "az_AZ", own: "Bir dəfə", drawn: "BİR DƏFƏ" },
  { base: "tr-TR", text: "indirim", shown: "tr-TR", drawn: "İNDİRİM" },
  // Words that both languages have alike are Turkish only where both are.
  { base: "en", text: "Discover it", shown: "tr", drawn: "DISCOVER IT" },
  { base: "en", text: "Fitify", shown: "tr", own: "Fitify", drawn: "FITIFY" },
  { base: "tr", text: "iPhone", shown: "en", drawn: "IPHONE" },
  { base: "tr", text: "iPhone", shown: "en", own: "iPhone", drawn: "IPHONE" },
  { base: "tr", text: "indirim", shown: "az", drawn: "İNDİRİM" },
  { base: "tr", text: "indirim", shown: "en", own: "discount in", drawn: "DISCOUNT IN" },
  { base: "en", text: "Ανακαλύψτε ή όχι", shown: "en", drawn: "ΑΝΑΚΑΛΥΨΤΕ Ή ΟΧΙ" },
  { base: "de", text: "Spaß für dich", shown: "de", drawn: "SPASS FÜR DICH" },
])("$text in $base and $own in $shown is drawn as $drawn", ({ base, text, shown, own, drawn }) => {
  const richText = RichText.encode([{ text }]);
  const shape = makeShape({ id: "a", type: "text", text, richText, uppercase: true });
  const entry = own && { text: own, richText: RichText.encode([{ text: own }]) };
  const state = makeLocaleState([base, shown], entry ? { [shown]: { a: entry } } : {});
  const row = LocaleService.resolveRow(makeRow({ shapes: [shape] }), shown, state);
  // Only the text of the single run is compared; style fields beside it may be anything.
  expect(RichText.displayRuns(row.shapes[0]!)).toMatchObject([{ text: drawn }]);
});
