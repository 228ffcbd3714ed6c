/*
 * Checks that documents survive being read and written again, and that damaged ones are refused
 * with an exact message. The helpers start from the smallest valid shape and row, lay a case's
 * stored keys over them, and send the result through `decode` and the encoder. Some tests compare
 * the text itself, where key order and number format count; others parse it again and compare only
 * the values.
 */
import { expect, test } from "vitest";
import { makeDocument, makeRow } from "#test/documents.ts";
import { everyKeyDocument } from "#test/fixtures/everyKeyDocument.ts";
import type { JsonValue } from "../core/json.ts";
import { jsonText } from "../core/jsonText.ts";
import { DocumentEncoder } from "./DocumentEncoder.ts";
import { CodableColor } from "./fills/CodableColor.ts";
import { GradientConfig } from "./fills/GradientConfig.ts";
import { LocaleState } from "./LocaleState.ts";
import { ProjectData } from "./ProjectData.ts";
import { CanvasShapeModel } from "./shapes/CanvasShapeModel.ts";

/**
 * The stored keys that a shape can't do without; cases add to them or replace them.
 */
const SHAPE = { id: "S", t: "rectangle", x: 0, y: 0, w: 10, h: 10, c: "#FFFFFF" };
/**
 * It has no list of shapes, which is optional when read.
 */
const ROW = { id: "R", l: "Row", tp: [], tw: 1290, th: 2796, bgc: "#FFFFFF" };

function rewritten(text: string): string {
  return DocumentEncoder.projectJson(ProjectData.decode(JSON.parse(text)));
}

/**
 * Parsing the written text again makes the comparison independent of key order, and shows which
 * keys were left out.
 */
function rewrittenShape(fields: object): JsonValue {
  const shape = CanvasShapeModel.decode({ ...SHAPE, ...fields });
  return JSON.parse(jsonText(DocumentEncoder.shape(shape)));
}

interface StoredParts {
  readonly row?: object;
  readonly shape?: object;
  readonly [documentKey: string]: unknown;
}

/**
 * Sorts a case's keys by level: `row` and `shape` are laid over the one row and its one shape, and
 * whatever remains lands on the document itself. As `row` is spread last, it can replace the list
 * of shapes too.
 */
function documentWith({ row = {}, shape = {}, ...document }: StoredParts): JsonValue {
  const json = { r: [{ ...ROW, s: [{ ...SHAPE, ...shape }], ...row }], ...document };
  return JSON.parse(JSON.stringify(json));
}

// Compares strings, so a changed key order, an added default or a differently written number fails
// as well.
test("a document with every key and unknown ones at every level comes back letter for letter", () => {
  expect(rewritten(everyKeyDocument)).toBe(everyKeyDocument);
});

test("stored keys stand for the fields of a shape", () => {
  const { rows } = ProjectData.decode(JSON.parse(everyKeyDocument));
  // Only the listed fields are compared, so a new field in the fixture needs its own line here to
  // be checked.
  expect(rows[0]!.shapes[0]).toMatchObject({
    borderRadius: 5,
    textVerticalAlign: "bottom",
    letterSpacing: 1.25,
    lineSpacing: 3,
    lineHeightMultiple: 1.1,
    translationKey: "K1",
    shrinkToFit: true,
    imageCrop: { scale: 2, offsetX: 0.1, offsetY: -0.1 },
    deviceBodyColorData: CodableColor.fromHex("#010203"),
    screenshotFileName: "s.png",
    devicePitch: 0,
    deviceYaw: 15,
    deviceBodyMaterial: { finish: "matte" },
    deviceLighting: { ambientIntensity: 1000, keyIntensity: 2000, rimIntensity: 500 },
    shadow: { enabled: true, radius: 12, offsetX: 1, offsetY: 2, opacity: 0.4 },
    outlineWidth: 6,
    textBackgroundCornerRadius: 7,
    textBackgroundPadding: 8,
    textBackgroundOutlineColorData: CodableColor.fromHex("#333333"),
    textBackgroundOutlineWidth: 9,
    textBackgroundOpacity: 0.9,
    starPointCount: 6,
    fillImageConfig: { tileSpacingX: 0.1, tileOffsetX: 0.3, tileScaleX: 1.5 },
    clipToTemplate: false,
    isLocked: true,
  });
});

// The keys of each record come out in alphabetical order, and `ddc` is written even when it is
// null.
test("a small document is written as other builds of the format read it", () => {
  const row = makeRow({ id: "R1", label: "iPhone", templateWidth: 1290, templateHeight: 2796 });
  const [template] = row.templates;
  // A fixed template id lets the whole text be compared.
  const document = makeDocument([{ ...row, templates: [{ ...template!, id: "T1" }] }]);
  expect(DocumentEncoder.projectJson({ ...document, name: "Demo", modifiedAt: 788918400 })).toBe(
    '{"m":788918400,"n":"Demo","r":[{"bgc":"#FFFFFF","ddbc":"#000000","ddc":null,"id":"R1",' +
      '"l":"iPhone","s":[],"th":2796,"tp":[{"bgc":"#007AFF","id":"T1"}],"tw":1290}]}',
  );
});

test("an edit keeps the unknown keys of the records that it changes", () => {
  const document = ProjectData.decode(JSON.parse(everyKeyDocument));
  const [row] = document.rows;
  // Moves x from -1.5 to 8.5, the sole difference expected in the text below.
  const shapes = row!.shapes.map((shape) => CanvasShapeModel.translated(shape, 10, 0));
  // The list is rebuilt from the first row alone, so the comparison holds only while the fixture
  // has a single row.
  const text = DocumentEncoder.projectJson({ ...document, rows: [{ ...row!, shapes }] });
  expect(text).toBe(everyKeyDocument.replace('"x":-1.5', '"x":8.5'));
});

// Values are normalised on the way through, and defaults are left out. Rotation wraps into one
// turn: -90 becomes 270, and 720 becomes 0, which isn't written. Opacity is clamped: 1.7 becomes
// the default 1 and vanishes, while -0.2 becomes 0 and stays. A short colour isn't doubled: "#fff"
// counts as 00000FFF, so blue is 0F and the full alpha FF is dropped. `ts` fills in whichever of
// `tsx` and `tsy` is absent. An unknown key keeps a record that would otherwise be left out as
// empty.
test.each([
  { stored: {}, written: {} },
  { stored: { rot: -90 }, written: { rot: 270 } },
  { stored: { rot: 720, o: 1.7, br: 0, tbr: 0, tba: 1, stf: false }, written: {} },
  { stored: { o: -0.2, it: false, ct: false }, written: { o: 0, it: false, ct: false } },
  { stored: { c: "#ff8000ff" }, written: { c: "#FF8000" } },
  { stored: { c: "#fff" }, written: { c: "#00000F" } },
  { stored: { icr: { s: 1.0000000001 }, fn: null }, written: {} },
  { stored: { icr: { new: 1 } }, written: { icr: { s: 1, x: 0, y: 0, new: 1 } } },
  { stored: { shd: {}, dbm: {}, dlt: {} }, written: {} },
  { stored: { shd: { new: 1 } }, written: { shd: { new: 1 } } },
  { stored: { fic: { ts: 12, tsx: 3 } }, written: { fic: { tsx: 3, tsy: 12 } } },
  { stored: { dpt: 10, dyw: 10 }, written: {} },
])("a shape stored with $stored is written with $written", ({ stored, written }) => {
  // The expected keys are laid over the minimal shape, so an unexpected extra key fails too.
  expect(rewrittenShape(stored)).toEqual({ ...SHAPE, ...written });
});

test("stops are written in the order of their locations", () => {
  const stop = (id: string, l: number) => ({ id, c: "#000000", l });
  // "b" and "d" share the location 0.2 and must keep their stored order, so the sort has to be
  // stable.
  const fgc = { a: 0, s: [stop("a", 1), stop("b", 0.2), stop("c", 0), stop("d", 0.2)] };
  expect(rewrittenShape({ fgc })).toMatchObject({
    fgc: { s: [{ id: "c" }, { id: "b" }, { id: "d" }, { id: "a" }] },
  });
});

test("a 3D device keeps its angles, 0 included, and an unset one gets its model's", () => {
  const device = { t: "device", dfi: "iphone16model-default-portrait" };
  // Neither 0 nor a tiny angle may be taken for an unset one.
  expect(rewrittenShape({ ...device, dpt: 0, dyw: 0.0005 })).toMatchObject({ dpt: 0, dyw: 0.0005 });
  expect(rewrittenShape(device)).toMatchObject({ dpt: -22, dyw: -14 });
});

test("a row of required keys alone reads with defaults, which stay out of the file", () => {
  const [read] = ProjectData.decode({ r: [ROW] }).rows;
  // Neither key is stored in the row, so both values are defaults.
  expect(read).toMatchObject({ showBorders: true, isCollapsed: false });
  // `sb` and `span` are stored with their default values here, and must disappear when written.
  const text = rewritten(
    JSON.stringify({ r: [{ ...ROW, sb: true, span: false, ddc: null, new: 1 }] }),
  );
  // A few values are written although nothing stored them: the document's fallback time, the row's
  // `ddbc` and its empty list of shapes.
  expect(JSON.parse(text)).toEqual({
    m: -63114076800,
    r: [{ ...ROW, ddbc: "#000000", ddc: null, new: 1, s: [] }],
  });
});

test("a default gradient stays out of the file until it was stored once", () => {
  const row = makeRow({ gradientConfig: GradientConfig.make() });
  expect(JSON.parse(DocumentEncoder.rowJson(row))).not.toHaveProperty("gc");
  // The values stay the same; having been read from a stored form is what makes the gradient
  // appear in the file.
  const gradientConfig = GradientConfig.decode(DocumentEncoder.gradientConfig(row.gradientConfig));
  expect(JSON.parse(DocumentEncoder.rowJson({ ...row, gradientConfig }))).toHaveProperty("gc");
});

test("the palette alone is read leniently", () => {
  const document = documentWith({ pal: ["#FF0000", 7, null, "red", "#abc"] });
  // Of five entries, 7, null and "red" are dropped. "#abc" counts as 00000ABC, which leaves an
  // alpha of BC, so its key has eight digits.
  expect(ProjectData.decode(document).palette.map(CodableColor.hexKey)).toEqual([
    "#FF0000",
    "#00000ABC",
  ]);
  // Even a palette of the wrong kind reads as empty, where other lists would make the document
  // fail.
  expect(ProjectData.decode(documentWith({ pal: {} })).palette).toEqual([]);
});

test("equal documents give equal texts, whatever the order of their languages' entries", () => {
  const state = (codes: string[]) => ({
    l: [],
    alc: "en",
    o: Object.fromEntries(codes.map((code) => [code, {}])),
  });
  const text = (codes: string[]) => rewritten(JSON.stringify({ r: [], ls: state(codes) }));
  expect(text(["de", "10", "9"])).toBe(text(["9", "de", "10"]));
  // Plain objects list integer-like keys first and by number, 9 before 10. The text has "10"
  // before "9", as codes are ordered as text.
  expect(text(["de", "10", "9"])).toContain('"o":{"10":{},"9":{},"de":{}}');
});

const STATE = { l: [], alc: "en" };

// Messages name the record and the stored key, not the field. Reading stops at the first failure,
// so cases with two faults pin the order: a shape's `t` is read before its `id`, its `w` before
// its `c`, and the rows before the languages, as the last case shows.
test.each<[document: JsonValue, message: string]>([
  [[], "ProjectData must be an object"],
  [{}, "ProjectData.r: expected array"],
  [{ r: null }, "ProjectData.r: expected array"],
  [documentWith({ m: "now" }), "ProjectData.m must be a number"],
  [documentWith({ row: { l: null } }), "ScreenshotRow.l: expected string"],
  [documentWith({ row: { tw: "9" } }), "ScreenshotRow.tw: expected number"],
  [documentWith({ row: { bgc: null } }), "Invalid hex color"],
  [documentWith({ row: { sb: 1 } }), "ScreenshotRow.sb must be a boolean"],
  [documentWith({ row: { hst: ["label"] } }), 'ScreenshotRow.hst: unknown value "label"'],
  [documentWith({ row: { hst: [3] } }), 'ScreenshotRow.hst: unknown value "3"'],
  [documentWith({ row: { ddc: "nokia" } }), 'ScreenshotRow.ddc: unknown value "nokia"'],
  [documentWith({ row: { tp: [{ id: 1 }] } }), "ScreenshotTemplate.id: expected string"],
  [documentWith({ row: { gc: { a: 1 } } }), "GradientConfig.s: expected array"],
  [documentWith({ row: { gc: { s: [{ id: "a" }], a: 1 } } }), "Invalid hex color"],
  [documentWith({ row: { bgic: { li: [] } } }), "BackgroundImageConfig.li must be an object"],
  [documentWith({ row: { bgic: { li: { de: 1 } } } }), "BackgroundImageSource must be an object"],
  [documentWith({ shape: { t: null } }), "CanvasShapeModel.t: expected shape type"],
  [documentWith({ shape: { t: 5, id: 5 } }), "CanvasShapeModel.t must be a string"],
  [documentWith({ shape: { t: "blob" } }), 'CanvasShapeModel.t: unknown value "blob"'],
  [documentWith({ shape: { w: null, c: 1 } }), "CanvasShapeModel.w: expected number"],
  [documentWith({ shape: { olc: "red" } }), "Invalid hex color"],
  [documentWith({ shape: { shd: 4 } }), "ShadowConfig must be an object"],
  [documentWith({ shape: { icr: { s: "1" } } }), "ImageCrop.s must be a number"],
  [documentWith({ shape: { dbm: { fn: "wet" } } }), 'DeviceBodyMaterial.fn: unknown value "wet"'],
  [documentWith({ shape: { dlt: { ai: true } } }), "DeviceLighting.ai must be a number"],
  [documentWith({ ls: { alc: "en" } }), "LocaleState.l: expected array"],
  [documentWith({ ls: { ...STATE, l: [{ c: "en" }] } }), "LocaleDefinition.l: expected string"],
  [documentWith({ ls: { ...STATE, o: 1 } }), "LocaleState.o must be an object"],
  [documentWith({ ls: { ...STATE, o: { de: 1 } } }), "overrides must be an object"],
  [
    documentWith({ ls: { ...STATE, o: { de: { S: { ox: "1" } } } } }),
    "ShapeLocaleOverride.ox must be a number",
  ],
  [
    documentWith({ ls: { ...STATE, o: { de: { S: { af: { dy: "1" } } } } } }),
    "TextAutoFitContribution.dy must be a number",
  ],
  [documentWith({ ls: 5, row: { l: 1 } }), "ScreenshotRow.l: expected string"],
])("%j is refused: %s", (document, message) => {
  // Given an Error, `toThrow` compares the whole message; a string would also accept a longer one
  // that contains it.
  expect(() => ProjectData.decode(document)).toThrow(new Error(message));
});

test("a number that no double holds is refused where it would be lost at the next save", () => {
  // JSON.parse turns 1e999 into Infinity, which JSON.stringify would write as null, and a required
  // number can't be read from null.
  const text = (key: string) =>
    JSON.stringify({ r: [{ ...ROW, s: [SHAPE] }] }).replace(key, "1e999");
  expect(() => ProjectData.decode(JSON.parse(text("1290")))).toThrow(
    new Error("ScreenshotRow.tw: expected number"),
  );
});

test("languages and entries are not found under names that every object inherits", () => {
  const { localeState } = ProjectData.decode(documentWith({ ls: { ...STATE, o: { de: {} } } }));
  // On a plain object this lookup would reach the inherited constructor and return its name,
  // "Object".
  expect(LocaleState.override(localeState!, "constructor", "name")).toBeUndefined();
  expect(LocaleState.override(localeState!, "de", "constructor")).toBeUndefined();
});
