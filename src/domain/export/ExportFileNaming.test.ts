/*
 * Checks how arbitrary labels, suffixes and language codes turn into path components. Tables fix
 * single results, while other tests hold rules across functions: sanitized names pass the safety
 * check, and distinct language codes stay distinct. The last test joins the parts into whole
 * names.
 */
import { expect, test } from "vitest";
import { makeRow } from "#test/documents.ts";
import { ExportFileNaming } from "./ExportFileNaming.ts";

// Reserved device names count in either letter case and with an ending, but "COM0" and longer
// words don't. A refused run becomes one "_" beside those already there, so "a_/b" gives "a__b".
test.each([
  ["CON", "CON_"],
  ["con.txt", "con.txt_"],
  ["COM0", "COM0"],
  ["console", "console"],
  ["a/b:c", "a_b_c"],
  ["a//b", "a_b"],
  ["/abc", "abc"],
  ["a_/b", "a__b"],
  ["a\u0000\u007f\nb", "a_b"],
  ["  .hidden.  ", "hidden"],
  ["日本語", "日本語"],
  ["???", ""],
])("%j becomes the file name %j", (name, sanitized) => {
  expect(ExportFileNaming.sanitizedFileName(name)).toBe(sanitized);
});

test.each(["", ".", "..", "a/b", "CON", "name.", " name"])(
  "%j is no safe path component",
  (name) => {
    expect(ExportFileNaming.isSafePathComponent(name)).toBe(false);
  },
);

test("every language has a folder and files of its own", () => {
  const codes = [
    "pt_BR",
    "pt/BR",
    "pt~2fBR",
    "pt-BR",
    "..",
    ".",
    "~2e",
    "con",
    "con~",
    "_de",
    "de",
  ];
  const names = codes.map(ExportFileNaming.languageComponent);
  expect(names.slice(0, 4)).toEqual(["pt_BR", "pt~2fBR", "pt~7e2fBR", "pt-BR"]);
  // A literal "~" is itself spelled "~7e"; otherwise "pt/BR" and "pt~2fBR" would both come out as
  // "pt~2fBR".
  expect(new Set(names).size).toBe(codes.length);
  expect(names.filter((name) => !ExportFileNaming.isSafePathComponent(name))).toEqual([]);
});

test("sanitized names are safe", () => {
  for (const name of ["My Export (2)", "CON", "con.txt", "a/b"]) {
    const sanitized = ExportFileNaming.sanitizedFileName(name);
    // Sanitizing again must change nothing: "CON_" loses its "_" as an edge, then gets it back as
    // a reserved name.
    expect(ExportFileNaming.isSafePathComponent(sanitized)).toBe(true);
  }
});

test.each([
  ["final!", "_final"],
  ["a b/c", "_a_b_c"],
  ["!!!", ""],
  ["._-", ""],
  ["x".repeat(100), `_${"x".repeat(64)}`],
])("the suffix %j adds %j", (raw, suffix) => {
  expect(ExportFileNaming.formattedFileSuffix(raw)).toBe(suffix);
});

test("files and folders are named after rows", () => {
  const row = makeRow({ label: "Hero", templateWidth: 1242.5, templateHeight: 2688 });
  expect(ExportFileNaming.screenshotFileName(row, "en", 0)).toBe("01_Hero_en.png");
  expect(ExportFileNaming.screenshotFileName(row, "en", 99, "final!", "jpeg")).toBe(
    "100_Hero_en_final.jpeg",
  );
  // Takes a number counted from 1, where the other functions take an index from 0.
  expect(ExportFileNaming.fastlaneFileName(4, { ...row, label: "" })).toBe("04_Untitled Row.png");
  expect(ExportFileNaming.exportFolderName(row)).toBe("Hero — 1242x2688");
  // The leading slashes vanish, then the space behind them is trimmed; the dash is no edge
  // character.
  expect(ExportFileNaming.exportFolderName({ ...row, label: "///" })).toBe("— 1242x2688");
  expect(ExportFileNaming.rowImageFileName("", 0)).toBe("01.png");
  expect(ExportFileNaming.rowImageFileName("Hero", 1, "_final", "jpeg")).toBe("02_Hero_final.jpeg");
  expect(ExportFileNaming.sanitizedRootFolderName("   ")).toBe("Screenshots");
  expect(ExportFileNaming.projectPrefixedFolderName("rows", "Demo")).toBe("Demo rows");
  expect(ExportFileNaming.projectPrefixedFolderName("rows", "?")).toBe("rows");
});
