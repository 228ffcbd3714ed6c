/*
 * Covers replacing one shape's picture and importing several into a row. The row has three empty
 * devices and a text shape, in a project with "en" as base and "de" as active language. Each test
 * makes its own context, whose staged files are compared with the file names that the devices show
 * in a language.
 */
import { expect, test } from "vitest";
import type { Size } from "#domain/core/geometry.ts";
import { newId } from "#domain/core/newId.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { edit, makeEditContext } from "#test/mcp/editContext.ts";

const [ROW, DEVICE, TEXT] = [newId(), newId(), newId()];
const device = (x: number, id = newId()) =>
  makeShape({ id, type: "device", deviceCategory: "iphone", x, width: 600, height: 1200 });
const row = makeRow({
  id: ROW,
  defaultDeviceCategory: "iphone",
  shapes: [device(0, DEVICE), device(1000), device(2000), makeShape({ id: TEXT, type: "text" })],
});
const document = makeDocument([row], makeLocaleState(["en", "de"], {}, "de"));

const size = { width: 1206, height: 2622 };
/**
 * Five paths load, "/half" carries the reason for its failure, and a path that isn't in the map
 * has no reason to tell.
 */
const images = new Map<string, Size | string>([
  ...["/1", "/2", "/3", "/4", "/5"].map((path) => [path, size] as const),
  ["/half", "the file is damaged"],
]);

const shownFiles = (data: ProjectData, code: string) =>
  LocaleService.resolveRow(data.rows[0]!, code, ProjectData.resolvedLocaleState(data))
    .shapes.filter(({ type }) => type === "device")
    .map(({ screenshotFileName }) => screenshotFileName);

// The device is empty, so even a picture given for "de" must show in "en". With no locale the
// result names the base, although "de" is active.
test.each([
  [{}, "en"],
  [{ locale: "en" }, "en"],
  [{ locale: "de" }, "de"],
])("an empty device shows a picture given with %j in every language", (args, locale) => {
  const context = makeEditContext({ images });
  const given = { shape_id: DEVICE, image_path: "/1", ...args };
  const { data, result } = edit(document, "replace_image", given, context);
  expect(result).toEqual({ kind: "replacedImage", id: DEVICE, locale });
  const fileName = context.staged[0]!.fileName;
  expect(["en", "de"].map((code) => shownFiles(data, code)[0])).toEqual([fileName, fileName]);
});

test("another language's picture leaves the base picture", () => {
  const context = makeEditContext({ images });
  const args = { shape_id: DEVICE, image_path: "/1" };
  const first = edit(document, "replace_image", args, context);
  // Continues from the first edit's data with the same context, so the staged files are the base's
  // and then the German one, in the order of the expected names.
  const { data } = edit(first.data, "replace_image", { ...args, locale: "de" }, context);
  expect([shownFiles(data, "en")[0], shownFiles(data, "de")[0]]).toEqual(
    context.staged.map(({ fileName }) => fileName),
  );
});

test("an import fills the devices in order, then new screenshots up to the cap", () => {
  const context = makeEditContext({ images });
  // Six paths with one unknown leave five pictures, and the cap of 4 leaves one of them out. Three
  // go to the existing devices and the fourth to a new one.
  const paths = ["/1", "/none", "/2", "/3", "/4", "/5"];
  const args = { row_id: ROW, paths, max_templates_per_row: 4 };
  const { data, result } = edit(document, "import_screenshots", args, context);
  expect(result).toEqual({
    kind: "imported",
    rowId: ROW,
    count: 4,
    locale: "de",
    failures: ["Could not load /none", "1 image(s) were not imported (column cap reached?)"],
  });
  expect(context.staged.map(({ path }) => path)).toEqual(["/1", "/2", "/3", "/4"]);
  // Shapes and staged files must agree in order, or a device would show another's picture. "de" is
  // checked because the import goes to the active language by default.
  expect(shownFiles(data, "de")).toEqual(context.staged.map(({ fileName }) => fileName));
  expect(data.rows[0]!.templates).toHaveLength(4);
});

// Paths that all fail make an error that joins their reasons, and an empty locale is refused, not
// taken as absent.
test.each([
  ["replace_image", { shape_id: TEXT }, "'shape_id': not a device or image shape"],
  ["replace_image", { shape_id: DEVICE, image_path: "/1", locale: "fr" }, "Locale fr not found"],
  ["import_screenshots", { paths: [] }, "Missing required argument: paths"],
  [
    "import_screenshots",
    { paths: ["/x", "/half"] },
    "No images could be loaded: Could not load /x; Could not load /half: the file is damaged",
  ],
  [
    "import_screenshots",
    { paths: ["/1"], locale: "" },
    `'locale': expected a locale code such as "de-DE"`,
  ],
] as const)("%s refuses %j", (tool, args, message) => {
  const given = tool === "import_screenshots" ? { row_id: ROW, ...args } : args;
  expect(() => edit(document, tool, given, makeEditContext({ images }))).toThrow(message);
});
