/*
 * Checks the shape tools by what the base shape stores and by what each language then shows. The
 * usual document has one row, in English and German, with the edited shape below a plain second
 * one. Tests about languages first give German a layout or translation of its own, then edit the
 * base shape and look at both, since the base edit must reach just what German hasn't chosen
 * itself.
 */
import { expect, test } from "vitest";
import { newId } from "#domain/core/newId.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { MCPRichText } from "#domain/mcp/MCPRichText.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { edit, makeEditContext } from "#test/mcp/editContext.ts";

const [ROW, SHAPE] = [newId(), newId()];

/**
 * The second shape gives the edited one something to be moved in front of, and is what remains
 * after a deletion.
 */
const documentOf = (fields: Partial<CanvasShapeModel>) =>
  makeDocument(
    [makeRow({ id: ROW, shapes: [makeShape({ id: SHAPE, ...fields }), makeShape()] })],
    makeLocaleState(["en", "de"]),
  );
const update = (data: ProjectData, args: Readonly<Record<string, unknown>>) =>
  edit(data, "update_shape", { shape_id: SHAPE, ...args }).data;
const shapeOf = (data: ProjectData) => data.rows[0]!.shapes.find(({ id }) => id === SHAPE)!;
/**
 * The shape as a language shows it, with that language's own values laid over the base, unlike
 * shapeOf, which gives the stored base shape.
 */
const shownIn = (data: ProjectData, code: string) =>
  LocaleService.resolveShape(shapeOf(data), code, ProjectData.resolvedLocaleState(data));

/**
 * Twice as high as wide, so the height that follows from a new width is easy to tell.
 */
const framed = { type: "device", deviceCategory: "iphone", width: 300, height: 600 } as const;
const blackShadow = { enabled: true, opacity: 0.5 };
const plate = { textBackgroundColorData: CodableColor.white, textBackgroundPadding: 9 };

// Each case holds the stored fields, the arguments and the fields expected after. Values out of
// range are brought to the nearest limit: width 5 becomes 20, 5000 star points become 20, a shadow
// radius of 900 becomes 150, but a height of 3 that the shape already has may stay. A device keeps
// its proportions by its width, so 600 by 100 on a 300 by 600 frame gives 600 by 1200. An outline
// colour alone brings width 4, a width alone brings black.
test.each<
  [Partial<CanvasShapeModel>, Readonly<Record<string, unknown>>, Partial<CanvasShapeModel>]
>([
  [{}, { width: 5, height: 70 }, { width: 20, height: 70 }],
  [{ height: 3 }, { width: 70, height: 3 }, { width: 70, height: 3 }],
  [framed, { width: 600, height: 100 }, { width: 600, height: 1200 }],
  [
    { ...framed, x: 100 },
    { device_category: "macbook", width: 640 },
    { x: 100, y: 0, height: 420 },
  ],
  [{}, { outline_color: "#000000", outline_width: 0 }, { outlineColorData: undefined }],
  [{}, { outline_color: "#000000" }, { outlineWidth: 4 }],
  [{}, { outline_width: 9 }, { outlineColorData: CodableColor.black, outlineWidth: 9 }],
  [
    plate,
    { text_background: { outline_width: 9 } },
    { textBackgroundOutlineColorData: CodableColor.black },
  ],
  [{}, { star_points: 5000 }, { starPointCount: 20 }],
  [{}, { shadow: {} }, { shadow: { enabled: true } }],
  [
    { shadow: blackShadow },
    { shadow: { radius: 900 } },
    { shadow: { ...blackShadow, radius: 150 } },
  ],
  [{ shadow: blackShadow }, { shadow: null }, { shadow: undefined }],
  [plate, { text_background: { radius: 3 } }, { ...plate, textBackgroundCornerRadius: 3 }],
  [plate, { text_background: null }, { textBackgroundPadding: undefined }],
  [{ lineSpacing: 3 }, { line_height: 3 }, { lineHeightMultiple: 2, lineSpacing: undefined }],
  [{}, { line_spacing: 20 }, { lineHeightMultiple: 1.25 }],
  [{}, { line_spacing: 0 }, { lineHeightMultiple: 1 }],
  [{}, { fill_style: "gradient" }, { fillStyle: "gradient" }],
  [{ fillStyle: "gradient" }, { fill_style: "color" }, { fillStyle: undefined }],
  [{ type: "svg" }, { color: "#FFFFFF" }, { svgUseColor: true }],
  [{ type: "svg", svgUseColor: false }, { opacity: 1 }, { svgUseColor: false }],
])("a shape with %j, given %j", (fields, args, expected) => {
  expect(shapeOf(update(documentOf(fields), args))).toMatchObject(expected);
});

test("a place that a language chose itself stays when the base shape moves", () => {
  // German chooses x alone. Its y isn't its own, so it follows the base shape to 60 while x stays
  // 250.
  const layout = { shape_id: SHAPE, locale_code: "de", x: 250 };
  const placed = edit(documentOf({}), "set_locale_layout", layout).data;
  const moved = update(placed, { x: 40, y: 60 });
  expect(shownIn(moved, "en")).toMatchObject({ x: 40, y: 60 });
  expect(shownIn(moved, "de")).toMatchObject({ x: 250, y: 60 });
});

// Each case holds the base edit, German's own layout, then what English and German show. In the
// last, German's width of 225 made the height 450, by the 300 to 600 of the old device, and the
// new device leaves that size alone.
test.each([
  [{ width: 640 }, { x: 140 }, { x: 100 }, { x: 140, width: 640 }],
  [{ width: 640, x: 300 }, { x: 140 }, { x: 300 }, { x: 140, width: 640 }],
  [{ width: 640 }, { x: 140, y: 60, width: 225 }, { x: 100 }, { x: 140, y: 60, height: 450 }],
])("a new device with %j leaves a language's own %j", (args, own, base, german) => {
  const layout = { shape_id: SHAPE, locale_code: "de", ...own };
  const placed = edit(documentOf({ ...framed, x: 100 }), "set_locale_layout", layout).data;
  const changed = update(placed, { device_category: "ipadPro13", ...args });
  expect(shownIn(changed, "en")).toMatchObject({ ...base, width: 640 });
  expect(shownIn(changed, "de")).toMatchObject(german);
});

test("a new colour reaches every span of every language; clearing takes the spans away", () => {
  const runs = [{ text: "Los " }, { text: "geht's", color: "#00FF00" }];
  const text = documentOf({ type: "text", text: "Go" });
  const translation = { shape_id: SHAPE, locale_code: "de", text_runs: runs };
  const translated = edit(text, "set_translation", translation).data;
  expect(MCPRichText.runs(shownIn(translated, "de"))).toHaveLength(2);

  const red = shownIn(update(translated, { color: "#FF0000" }), "de");
  // The rich text is still stored, yet no runs are told, as both spans have the same colour now.
  // Before the edit the green span made them two.
  expect(red.richText).toBeDefined();
  expect(MCPRichText.runs(red)).toBeUndefined();
  const cleared = shownIn(update(translated, { clear_text_formatting: true }), "de");
  expect(cleared).toMatchObject({ text: "Los geht's", richText: undefined });
});

test("a size that a language doesn't show leaves the sizes of its spans alone", () => {
  // German has its own size of 40, so the base size isn't what it shows.
  const layout = { shape_id: SHAPE, locale_code: "de", font_size: 40 };
  const text = edit(documentOf({ type: "text", text: "Go" }), "set_locale_layout", layout).data;
  const text_runs = [{ text: "Los " }, { text: "geht's", font_size: 60 }];
  const translation = { shape_id: SHAPE, locale_code: "de", text_runs };
  const translated = edit(text, "set_translation", translation).data;
  const sizes = (data: ProjectData) =>
    MCPRichText.runs(shownIn(data, "de"))?.map((run) => run.font_size);
  // The base size of 90 reaches neither span: the first has the 40 of the German layout, the
  // second its own 60.
  expect(sizes(update(translated, { font_size: 90 }))).toEqual([40, 60]);
});

test("a plain text takes the style of the first span", () => {
  const text_runs = [{ text: "A", color: "#00FF00" }, { text: "B" }];
  const spans = update(documentOf({ type: "text" }), { text_runs });
  // The green of "A" goes to the whole new text, although "B" had no colour of its own.
  expect(MCPRichText.runs(shapeOf(update(spans, { text: "New" })))).toMatchObject([
    { text: "New", color: "#00FF00" },
  ]);
});

test("a shape goes to the front and to the back", () => {
  const front = update(documentOf({}), { z_order: "front" });
  // Shapes are drawn in list order, so the last one is in front and the first at the back.
  expect(front.rows[0]!.shapes.at(-1)!.id).toBe(SHAPE);
  expect(update(front, { z_order: "back" }).rows[0]!.shapes[0]!.id).toBe(SHAPE);
});

// With nothing given, the copy lands 50 to the right of x 0. Copies to all columns stand 1000
// apart, one for each other column, and from the first column there is none to the left, so that
// case makes no copies and still succeeds.
test.each([
  [{}, "shape", [50]],
  [{ offset_x: -5 }, "shape", [-5]],
  [{ to_columns: "all" }, "row", [1000, 2000]],
  [{ to_columns: "left" }, "row", []],
])("a shape is copied with %j", (args, kind, expected) => {
  const context = makeEditContext();
  const before = documentOf({ type: "image", imageFileName: "a.png", isLocked: true });
  const copied = edit(before, "duplicate_shape", { shape_id: SHAPE, ...args }, context);
  // Copies are told by identity: a shape object that wasn't in the old row is new. This needs the
  // edit to keep the other shape objects as they are.
  const were = new Set(before.rows[0]!.shapes);
  const copies = copied.data.rows[0]!.shapes.filter((shape) => !were.has(shape));
  expect(copied.result.kind).toBe(kind);
  // An unlocked copy would give false in place of its x, so the one comparison covers both the
  // position and the lock.
  expect(copies.map(({ x, isLocked }) => isLocked && x)).toEqual(expected);
  expect(context.copies).toEqual(
    copies.map(({ imageFileName }) => ({ from: "a.png", to: imageFileName })),
  );
});

test("a locked shape isn't deleted", () => {
  const args = { shape_id: SHAPE };
  expect(() => edit(documentOf({ isLocked: true }), "delete_shape", args)).toThrow(
    "The shape is locked — unlock it with update_shape locked: false first",
  );
  const { data, result } = edit(documentOf({}), "delete_shape", args);
  expect(data.rows[0]!.shapes).toHaveLength(1);
  expect(result).toEqual({ kind: "deletedShape", id: SHAPE, rowId: ROW });
});

// The sums are finite numbers, such as 3e38 + 3e38 = 6e38, and are refused all the same. The last
// element is the stored field that the message must name, not the argument.
test.each([
  ["update_shape", { x: 1e308 }, "x"],
  ["update_shape", { text_background: { padding: -1e300 } }, "textBackgroundPadding"],
  ["duplicate_shape", { offset_x: 3e38 }, "x"],
  ["set_locale_layout", { locale_code: "de", x: -3e38 }, "offsetX"],
] as const)(
  "%s %j is refused for a shape far out, since no file could hold it",
  (tool, args, field) => {
    const far = documentOf({ x: 3e38 });
    expect(() => edit(far, tool, { shape_id: SHAPE, ...args })).toThrow(
      `This would make ${field} `,
    );
    // The limit concerns the values that result, so a shape already at 3e38 can still be edited.
    expect(shapeOf(update(far, { y: 5 }))).toMatchObject({ x: 3e38, y: 5 });
  },
);

test("translations are fitted anew when their text begins to shrink by itself", () => {
  const data = documentOf({ type: "text", text: "Hi", fontSize: 50, width: 500, height: 50 });
  // Longer texts measure 1.2 times their font size. "Hi" at 50 just fits the box of 50, while
  // "Hallo zusammen" needs 60 and has to be made smaller.
  const context = makeEditContext({
    measureText: ({ text = "", fontSize = 50 }, scale = 1) => ({
      height: fontSize * scale * (text.length > 5 ? 1.2 : 1),
      partedWords: 0,
    }),
  });
  const words = { shape_id: SHAPE, locale_code: "de", text: "Hallo zusammen" };
  const translated = edit(data, "set_translation", words, context).data;
  expect(shownIn(translated, "de").fontSize).toBeLessThan(50);
  const args = { shape_id: SHAPE, shrink_to_fit: true };
  // Once the shape shrinks its text by itself, the reduced size stored for German is no longer
  // needed and it shows the base size of 50 again.
  expect(shownIn(edit(translated, "update_shape", args, context).data, "de").fontSize).toBe(50);
});
