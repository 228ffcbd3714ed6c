import { expect, test } from "vitest";
import { typedEdit } from "./typedEdit.ts";

const key = (inputType: string, data: string | null = null) => ({ inputType, data }) as InputEvent;

test.each([
  ["a letter", "abc", "c", "a"],
  ["an emoji", "\u{1F44D}\u{1F3FD}", "\u{1F44D}\u{1F3FD}", "\u{1F44D}\u{1F3FD}"],
  ["a flag", "\u{1F1E9}\u{1F1EA}\u{1F1EB}\u{1F1F7}", "\u{1F1EB}\u{1F1F7}", "\u{1F1E9}\u{1F1EA}"],
  ["a key cap", "1\uFE0F\u20E3", "1\uFE0F\u20E3", "1\uFE0F\u20E3"],
  ["a form of a Japanese letter", "\u845B\u{E0100}", "\u845B\u{E0100}", "\u845B\u{E0100}"],
  ["a vowel sign", "\u05E9\u05C1\u05B8", "\u05B8", "\u05E9\u05C1\u05B8"],
  ["a line break", "\r\n", "\r\n", "\r\n"],
  ["nothing", "", "", ""],
])("Backspace and Delete take %s", (_, text, last, first) => {
  const { length } = text;
  expect(typedEdit(key("deleteContentBackward"), text, { start: length, end: length })).toEqual({
    replaced: { start: length - last.length, end: length },
    inserted: "",
  });
  expect(typedEdit(key("deleteContentForward"), text, { start: 0, end: 0 })).toEqual({
    replaced: { start: 0, end: first.length },
    inserted: "",
  });
});
