/*
 * Checks which parts of a text get left-to-right marks in an Arabic interface, that a German one
 * gets none, and that senses are looked up apart.
 */
import { expect, test } from "vitest";
import { createTranslator } from "./createTranslator.ts";

test.each([
  ["1320×2868, 1260×2736", "|1320×2868|, |1260×2736|"],
  ["Ctrl+] يبدّل اللغة، Ctrl+Shift+E يصدّر.", "|Ctrl+]| يبدّل اللغة، |Ctrl+Shift+E| يصدّر."],
  ['مجموعة iPhone 6.9"، ثم', 'مجموعة |iPhone 6.9"|، ثم'],
  ["مثال: 01_Start_en.png.", "مثال: |01_Start_en.png|."],
  ['حذف "iPhone 17"؟', 'حذف "iPhone 17"؟'],
  ["1 image skipped: not 1320×2868.", "|1 image skipped: not |1320×2868|.|"],
  ["Google Play", "Google Play"],
])("a right-to-left interface marks in %j what isn't turned", (text, marked) => {
  const { speak, t, message } = createTranslator();
  // An empty catalog leaves the words as they are, so only marks can differ.
  speak({ locale: "ar", strings: {} });
  // The mark is invisible, so a bar stands for it in the expected texts.
  expect(t(text).replaceAll("\u200e", "|")).toBe(marked);
  expect(message(text)).toBe(t(text));
  speak({ locale: "de", strings: {} });
  expect(t(text)).toBe(text);
});

test("each sense of an English text has a translation of its own", () => {
  const { speak, t, inSense } = createTranslator();
  speak({ locale: "de", strings: { Center: "Mitte", "Center (of a gradient)": "Mittelpunkt" } });
  expect([t("Center"), inSense("Center", "of a gradient")]).toEqual(["Mitte", "Mittelpunkt"]);
  // Without an entry for the sense, the text returns without its parenthesis.
  expect(inSense("Fill", "the whole area")).toBe("Fill");
});
