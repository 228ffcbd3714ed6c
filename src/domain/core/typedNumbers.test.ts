import { expect, test } from "vitest";
import { parseDecimal, parseInteger } from "./typedNumbers.ts";

test.each([
  ["42", 42],
  ["+42", 42],
  ["-7", -7],
  [" 42", undefined],
  ["4.2", undefined],
  ["", undefined],
  ["9".repeat(400), undefined],
])("%j is the whole number %s", (text, value) => {
  expect(parseInteger(text)).toBe(value);
});

test.each([
  [" 1,5 ", 1.5],
  [".5", 0.5],
  ["5.", 5],
  ["1e3", 1000],
  ["1,000.5", undefined],
  ["1,0,0", undefined],
  ["0x10", undefined],
  ["five", undefined],
  ["1e308", undefined],
])("%j is the number %s", (text, value) => {
  expect(parseDecimal(text)).toBe(value);
});
