/*
 * Checks line breaking in two ways: with a table of texts whose lines are written out, and with
 * pseudo-random texts compared to a plain fill, word by word. The measure functions are simple
 * sums of widths, so no font or canvas takes part and the expected lines can be counted by hand.
 */
import { describe, expect, test } from "vitest";
import { breakLines } from "./breakLines.ts";

/** Every character is one unit wide. */
function linesOf(text: string, maxWidth: number): string[] {
  // A unit of width is one UTF-16 unit, not one visible character: "𠮷" counts two, and "か" with
  // its combining mark does too. That is why "𠮷野" fills a line of 3.
  return breakLines(text, maxWidth, (start, end) => end - start).map(({ start, end }) =>
    text.slice(start, end),
  );
}

describe("breakLines", () => {
  // What is left of a parted word shares its line with the next word if both fit: "e f" is 3 wide
  // in 4, but "ef gh" would be 5. Groups hold together only while a line can take them: "aller ?"
  // is 7 wide in 8 and moves down whole, whereas "placards ?" needs 10 of 9 and is parted at its
  // blank.
  test.each([
    ["", 5, [""]],
    ["   ", 5, [""]],
    ["one two three", 7, ["one two", "three"]],
    ["one two three", 100, ["one two three"]],
    ["one   two", 5, ["one", "two"]],
    ["one ", 3, ["one"]],
    ["one\u00A0two six", 5, ["one\u00A0t", "wo", "six"]],
    ["a abcdefgh ij", 4, ["a", "abcd", "efgh", "ij"]],
    ["abcdef gh", 4, ["abcd", "ef", "gh"]],
    ["abcde f", 4, ["abcd", "e f"]],
    ["👩‍👩‍👧e\u0301", 1, ["👩‍👩‍👧", "e\u0301"]],
    ["ab", 0, ["a", "b"]],
    ["今日は、晴れ。", 3, ["今日", "は、晴", "れ。"]],
    ["予定「簡単」に", 3, ["予定", "「簡", "単」に"]],
    ["データー", 2, ["デー", "ター"]],
    ["ちょっと待って", 4, ["ちょっと", "待って"]],
    ["很好（真的）！", 3, ["很好", "（真", "的）！"]],
    ["很好（真的）！", 4, ["很好（真", "的）！"]],
    ["วางแผนการเดินทาง", 7, ["วางแผน", "การเดิน", "ทาง"]],
    ["แอปต่างๆ", 7, ["แอป", "ต่างๆ"]],
    ["មិនលឺ", 3, ["មិន", "លឺ"]],
    ["使うiPhone だけ", 6, ["使う", "iPhone", "だけ"]],
    ["在 iPhone 上使用它", 10, ["在 iPhone 上", "使用它"]],
    ["满100%安全", 4, ["满", "100%", "安全"]],
    ["打开“设置”", 3, ["打开", "“设", "置”"]],
    ["か\u3099𠮷野屋", 3, ["か\u3099", "𠮷野", "屋"]],
    ["새 漢字와 메뉴판은", 4, ["새", "漢字와", "메뉴판은"]],
    ["새 漢字 메뉴", 3, ["새", "漢字", "메뉴"]],
    ["在 카카오톡 中分享你的精彩照片", 9, ["在 카카오톡 中分", "享你的精彩照片"]],
    ["日本語、한국어", 5, ["日本語、", "한국어"]],
    ["使えます！！！", 2, ["使え", "ま", "す！", "！！"]],
    ["Où aller ?", 8, ["Où", "aller ?"]],
    ["Où aller  ?! Ici", 9, ["Où", "aller  ?!", "Ici"]],
    ["Moins cher ; mieux : oui !", 10, ["Moins", "cher ;", "mieux :", "oui !"]],
    ["Dites « Oui ! » ici", 9, ["Dites", "« Oui ! »", "ici"]],
    ["Et « Bonjour » !", 8, ["Et «", "Bonjour", "» !"]],
    ["Et « ", 4, ["Et «"]],
    ["Endlich für »#1«", 11, ["Endlich für", "»#1«"]],
    ["Sprecht »so« mehr", 12, ["Sprecht »so«", "mehr"]],
    ["Heute :D :30", 8, ["Heute :D", ":30"]],
    ["dans vos placards ?", 9, ["dans vos", "placards", "?"]],
    ["dans vos placards\u202F?", 9, ["dans vos", "placards", "?"]],
    ["Spare 50 € im Monat", 9, ["Spare", "50 € im", "Monat"]],
    ["Spare 50\u00A0€ im Monat", 9, ["Spare", "50\u00A0€ im", "Monat"]],
    ["Nur 9,- € 3 Monate", 10, ["Nur 9,- €", "3 Monate"]],
    ["Bei 20  °C", 6, ["Bei", "20  °C"]],
    ["Save R$ 50", 7, ["Save", "R$ 50"]],
    ["Buy 3 $5 coupons", 7, ["Buy 3", "$5", "coupons"]],
    ["Um 50 €", 3, ["Um", "50", "€"]],
    ["บันทึกรายรับ-รายจ่ายง่ายๆ", 20, ["บันทึกรายรับ-รายจ่าย", "ง่ายๆ"]],
    ["บันทึกรายรับ-รายจ่ายง่ายๆ", 12, ["บันทึก", "รายรับ-ราย", "จ่ายง่ายๆ"]],
    ["ใช้กับiPhone/Androidทุกรุ่น", 21, ["ใช้กับiPhone/Android", "ทุกรุ่น"]],
    ["แอป Fitness-Tracker", 10, ["แอป", "Fitness-", "Tracker"]],
  ])("sets %j into %d", (text, maxWidth, expected) => {
    expect(linesOf(text, maxWidth)).toEqual(expected);
  });

  test("breaks like a word-by-word fill, whatever the widths of the characters", () => {
    // A fixed seed gives the same texts in each run, so a failure can be repeated.
    let seed = 7;
    const pick = <T>(choices: readonly T[]): T => {
      seed = (seed * 48271) % 2147483647;
      return choices[seed % choices.length]!;
    };
    // Widths from 1 to 11 make the average width a poor guess, which forces the search to correct
    // its tries. Each character used in the words needs an entry, or the sum becomes NaN.
    const widths: Record<string, number> = { i: 1, l: 1.3, m: 8, W: 11, " ": 3 };
    const widthOf = (text: string) => [...text].reduce((sum, char) => sum + widths[char]!, 0);

    for (let round = 0; round < 200; round++) {
      const words = Array.from({ length: 40 }, () => pick(["illi ", "W ", "mWWm ", "il  ", "mi "]));
      const text = words.join("");
      // The widest word, "mWWm", takes 38, so it fits even the narrowest line of 40. The fill
      // below never has to part a word and can stay this simple.
      const maxWidth = pick([40, 57.5, 90, 123, 310]);

      const filled = [""];
      for (const word of words) {
        const line = filled.at(-1)! + word;
        // Blanks at the end of a line don't count towards its width, so they never push a word
        // down.
        if (widthOf(line.trimEnd()) > maxWidth) filled.push(word);
        else filled[filled.length - 1] = line;
      }
      // Both sides add the same characters in the same order, so the rounding of 1.3 can't make
      // them disagree at the edge.
      const lines = breakLines(text, maxWidth, (start, end) => widthOf(text.slice(start, end)));
      expect(lines.map(({ start, end }) => text.slice(start, end))).toEqual(
        filled.map((line) => line.trimEnd()),
      );
    }
  });
});
