/*
 * Pins down how a language is picked from an override and the system's list, how a catalog text
 * takes its values, and how finished sentences are traced back to keys with placeholders.
 * Direction marks are written as escapes, since they would be invisible in the expected texts.
 */
import { describe, expect, test } from "vitest";
import { AppLanguage } from "./AppLanguage.ts";
import { messageTranslator, translate } from "./translate.ts";

test.each([
  ["PT-br", ["de"], "pt-BR"],
  ["xx", ["en-GB"], "en"],
  ["", ["zh-TW"], "zh-Hant"],
  ["", ["zh_HK"], "zh-Hant"],
  ["", ["zh"], "zh-Hans"],
  ["", ["pt"], "pt-BR"],
  ["", ["pt-AO"], "pt-PT"],
  ["", ["no"], "nb"],
  ["", ["nn", "not a tag", "fr-CA"], "fr"],
  ["", [], "en"],
])("override %j with the system's %j speaks %s", (override, preferred, expected) => {
  expect(AppLanguage.resolve(override, preferred)).toBe(expected);
});

test.each([
  ["ar", "rtl"],
  ["he", "rtl"],
  ["ur", "rtl"],
  ["zh-Hant", "ltr"],
])("%s is read %s", (code, direction) => {
  expect(AppLanguage.direction(code)).toBe(direction);
});

describe("translate", () => {
  const catalog = {
    "Couldn't read projects:": "Projekte nicht lesbar:",
    "%@ of %lld": "%2$lld, davon %1$@",
    Broken: 5,
  };
  test.each([
    ["Couldn't read projects: ", [], "Projekte nicht lesbar: "],
    ["%@ of %lld", ["A", 2.9], "2, davon A"],
    ["%@ of %lld", ["\u202eA", 2], "2, davon \u2068\u202eA\u2069"],
    ["%@ of %lld", ["\u2067A", 2], "2, davon \u2068\u2067A\u2069\u2069"],
    ["Broken", [], "Broken"],
    ["toString", [], "toString"],
    ["100%% of %@", [], "100%% of %@"],
    ["100%% of %@ and %@", ["x"], "100% of x and %@"],
    ["%lld", [-0.5], "0"],
    ["%lld", ["many"], "many"],
  ])("%j with %j", (key, values, expected) => {
    expect(translate(catalog, key, values, "de")).toBe(expected);
  });
});

test.each(["ar", "bn", "fa", "mr"])("numbers in %s have the digits of its catalog", (code) => {
  expect(translate({}, "%lld of 10", [12], code)).toBe("12 of 10");
});

test("sentences with values in them are matched as a whole, the most literal key first", () => {
  const message = messageTranslator(
    {
      "%lld screenshots exported": "%lld Bilder exportiert",
      "%@ exported": "%@ wurde exportiert",
      "%@ (%@)": "never a pattern",
      "Row %@ has %lld%% left": "%2$lld%% von Reihe %1$@",
      "It failed: %@": "Fehler: %@",
      "The disk is full.": "Das Laufwerk ist voll.",
      Red: "Rot",
    },
    "de",
  );
  // The 21 characters of fixed text in "%lld screenshots exported" outrank the 9 of "%@ exported",
  // which would match as well.
  expect(message("3 screenshots exported")).toBe("3 Bilder exportiert");
  expect(message("Two\nlines exported")).toBe("Two\nlines wurde exportiert");
  expect(message("Row A has 40% left")).toBe("40% von Reihe A");
  expect(message("It failed: The disk is full.")).toBe("Fehler: Das Laufwerk ist voll.");
  // Only a value with a space in it and a full stop at its end is looked up as a sentence. "Red"
  // stays a name, although the catalog has it.
  expect(message("It failed: Red")).toBe("Fehler: Red");
  // The fixed text " ()" has 3 characters, fewer than the 4 that a pattern needs.
  expect(message("a (b)")).toBe("a (b)");
  expect(message("3 screenshots exported.")).toBe("3 screenshots exported.");
});
