/*
 * Covers the language edits: adding, removing and choosing the base, then translations, their
 * fitting, and layouts of one language. The tests share a document with a text shape and another
 * shape, with "en" as base and "fr" as the active language. `shownIn` resolves the text shape for
 * a language, so the checks see what that language shows and not how it is stored.
 */
import { expect, test } from "vitest";
import { newId } from "#domain/core/newId.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { MCPRichText } from "#domain/mcp/MCPRichText.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { edit, makeEditContext } from "#test/mcp/editContext.ts";

const [TEXT, BOX] = [newId(), newId()];
const text = makeShape({ id: TEXT, type: "text", text: "Go", fontSize: 50, x: 100, width: 400 });
const document = makeDocument(
  [makeRow({ shapes: [text, makeShape({ id: BOX })] })],
  makeLocaleState(["en", "de", "fr"], {}, "fr"),
);
const german = { shape_id: TEXT, locale_code: "de" };
const shownIn = (data: ProjectData, code: string) =>
  LocaleService.resolveShape(data.rows[0]!.shapes[0]!, code, ProjectData.resolvedLocaleState(data));

// Labels tell where each name came from: a preset for "ja", the code itself for "tlh", or the
// agent's label. A new base moves to the front of the list.
test.each([
  ["add_locale", { code: "ja" }, ["en", "de", "fr", "Japanese"]],
  ["add_locale", { code: "tlh" }, ["en", "de", "fr", "tlh"]],
  ["add_locale", { code: "ja", label: "日本語" }, ["en", "de", "fr", "日本語"]],
  ["remove_locale", { code: "de" }, ["en", "fr"]],
  ["set_base_locale", { code: "fr" }, ["fr", "en", "de"]],
] as const)("%s %j", (tool, args, expected) => {
  const { data, result } = edit(document, tool, args);
  expect(data.localeState!.locales.map(({ label }) => label)).toEqual(expected);
  // The active language stays, even when one is added or the base changes.
  expect(data.localeState!.activeLocaleCode).toBe("fr");
  expect(result).toEqual({ kind: "locales" });
});

test("a language's spans inherit that language's own style", () => {
  // German gets its own size first, so spans without a size must come back with 30 and not the
  // base's 50.
  const sized = edit(document, "set_locale_layout", { ...german, font_size: 30 }).data;
  const text_runs = [{ text: "Los", color: "#ff0000" }, { text: "!" }];
  const { data } = edit(sized, "set_translation", { ...german, text_runs });
  expect(MCPRichText.runs(shownIn(data, "de"))).toMatchObject([
    { text: "Los", color: "#FF0000", font_size: 30 },
    { text: "!", font_size: 30 },
  ]);
  // The base text must not be touched by a translation.
  expect(shownIn(data, "en").text).toBe("Go");
});

const context = makeEditContext({
  measureText: ({ fontSize = 0 }, scale = 1) => ({
    height: fontSize * scale + 55,
    partedWords: 0,
  }),
});

test("a translation that is too long is fitted, unless the agent says no", () => {
  const fit = (args: object) => {
    const edited = edit(document, "set_translation", { ...german, ...args }, context);
    // Checking the kind narrows the result's type to the one with `fits`. Spreading that map gives
    // pairs of shape id and outcome, and an empty list if nothing was fitted.
    return edited.result.kind === "translation" ? [...edited.result.fits] : undefined;
  };
  expect(fit({ text: "Losgehen" })).toMatchObject([[TEXT, { stillOverflows: false }]]);
  expect(fit({ text: "Losgehen", auto_fit: false })).toEqual([]);
});

test("a fitted translation follows the base text's new size or box, and no other edit", () => {
  const { data } = edit(document, "set_translation", { ...german, text: "Losgehen" }, context);
  const sizeAfter = (args: object) =>
    shownIn(edit(data, "update_shape", { shape_id: TEXT, ...args }, context).data, "de").fontSize;
  // The fit has shrunk the German text below the base's 50; the next three checks start from this
  // document.
  const fitted = shownIn(data, "de").fontSize!;
  expect(fitted).toBeLessThan(50);
  expect(sizeAfter({ font_size: 20 })).toBe(20);
  // Size 50 measures 105, which the new height of 200 holds, so the full size returns. A color
  // changes no measurement, and the fitted size stays.
  expect(sizeAfter({ height: 200 })).toBe(50);
  expect(sizeAfter({ color: "#ff0000" })).toBe(fitted);
});

test("a language's layout is reset, and its text stays", () => {
  const placed = edit(document, "set_locale_layout", { ...german, x: 20, width: 900 }).data;
  const translated = edit(placed, "set_translation", { ...german, text: "Los" }).data;
  expect(shownIn(translated, "de")).toMatchObject({ x: 20, width: 900 });
  expect(shownIn(translated, "en")).toMatchObject({ x: 100, width: 400 });
  // Clearing and placing happen in one call: x and width fall back to the base's 100 and 400,
  // while the y sent along is kept.
  const reset = edit(translated, "set_locale_layout", { ...german, reset: true, y: 7 }).data;
  expect(shownIn(reset, "de")).toMatchObject({ x: 100, y: 7, width: 400, text: "Los" });
});

// "DE" is refused with the project's own spelling, "de". The messages are compared as parts of the
// thrown text, so the long code needn't be repeated.
test.each([
  ["add_locale", { code: "de" }, "Locale de already exists"],
  ["add_locale", { code: "DE" }, "Locale de already exists"],
  ["add_locale", { code: ".." }, `'code': expected a locale code such as "de-DE", got ..`],
  ["add_locale", { code: "a".repeat(300) }, `'code': expected a locale code such as "de-DE", got`],
  ["remove_locale", { code: "en" }, "Cannot remove the base locale"],
  ["set_base_locale", { code: "it" }, "Locale it not found"],
  ["set_translation", { ...german, text: "" }, "Missing required argument: text"],
  [
    "set_translation",
    { ...german, locale_code: "en", text: "a" },
    "en is the base locale — use update_shape's text field instead",
  ],
  ["set_translation", { ...german, shape_id: BOX, text: "a" }, "not a text shape"],
  [
    "set_locale_layout",
    { ...german, locale_code: "en" },
    "en is the base locale — use update_shape instead",
  ],
  ["set_locale_layout", { ...german, font_name: "Nope" }, "font Nope is not available"],
] as const)("%s refuses %j", (tool, args, message) => {
  expect(() => edit(document, tool, args)).toThrow(message);
});
