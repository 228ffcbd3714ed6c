import { expect, it, vi } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { protectLineBreaks } from "./lineBreaks.ts";
import { LocalizationPrompt } from "./LocalizationPrompt.ts";
import { TranslationBatch } from "./TranslationBatch.ts";

// Two breaks in a row get a sentinel each: the second text is sent with U+E000 and U+E001 between
// its words, loses its blanks and still gets both breaks back in order.
it.each([
  ["one  \n two", "an engine that keeps blanks", (text: string) => text],
  ["one\r\n\r\ntwo", "one that drops them", (text: string) => text.replaceAll(" ", "")],
  ["one\u2028two", "one that adds some", (text: string) => text.replaceAll(" ", "\u3000 ")],
])("brings the line breaks of %j through %s", async (text, _engine, mangle) => {
  const translated = await TranslationBatch.translatePreservingLineBreaks(text, async (sent) => {
    expect(sent).not.toMatch(/[\r\n\u2028]/);
    return mangle(sent);
  });
  expect(translated).toBe(text);
});

it("sends a text as it is when it has no line breaks or too many", () => {
  expect(protectLineBreaks("one two")).toBeUndefined();
  // The text already holds U+E000, so its break takes the next free sentinel.
  expect(protectLineBreaks("\uE000\n")?.text).toBe("\uE000 \uE001 ");
  // U+E000 to U+F8FF makes 6400 sentinels; with one break more, the text is sent unprotected.
  expect(protectLineBreaks("a\n".repeat(6400))?.originals.size).toBe(6400);
  expect(protectLineBreaks("a\n".repeat(6401))).toBeUndefined();
});

const texts = ["One", "Two", "Two", "", "Three"].map((text, index) =>
  makeShape({ id: `${index}`, type: "text", text, translationKey: text || undefined }),
);
const data = makeDocument(
  [makeRow({ shapes: texts })],
  makeLocaleState(["en", "de"], { de: { One: { text: "Eins" }, Three: { text: " " } } }),
);

it("sends each string without a translation once", async () => {
  const written: string[] = [];
  const write = (id: string, text: string) => void written.push(`${id} ${text}`);
  const translate = async (text: string) => text.toUpperCase();
  expect(await TranslationBatch.translateShapes(data, "de", translate, write)).toBe(true);
  // The blank German text for Three counts as untranslated. Two is written once, through shape 1,
  // the first to show it.
  expect(written).toEqual(["1 TWO", "4 THREE"]);
});

it("stops at the first failure and keeps what was written", async () => {
  const logged = vi.spyOn(console, "error").mockImplementation(() => {});
  const written: string[] = [];
  const translate = async (text: string) => {
    // Two comes before Three, so its write is already done when this rejection ends the loop.
    if (text === "Three") throw new Error("quota");
    return text;
  };
  const write = (id: string) => void written.push(id);
  expect(await TranslationBatch.translateShapes(data, "de", translate, write)).toBe(false);
  expect(written).toEqual(["1"]);
  expect(logged).toHaveBeenCalledOnce();
  logged.mockRestore();
});

it("briefs an agent on the file and on all languages", () => {
  const lines = LocalizationPrompt.text("/data/translations.xcstrings").split("\n");
  expect(lines[lines.indexOf("/data/translations.xcstrings") - 1]).toBe("```");
  expect(lines.slice(-81)[0]).toBe("- `en` \u2014 English");
  expect(lines.at(-1)).toBe("- `zh-Hant` \u2014 Chinese (Traditional)");
});
