/** Other apps' headlines look as good in the templates as their own do. */
import { beforeAll, describe, expect, test } from "vitest";
import type { JsonValue } from "#domain/core/json.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { createProjectFonts } from "#render/fonts/ProjectFonts.ts";
import { drawPlacedShape } from "#render/shapes/drawShape.ts";
import { textEditorStyle, textOverflows } from "#render/text/measureText.ts";
import { textFonts } from "#render/text/textFonts.ts";
import { makeShape } from "#test/documents.ts";
import { inkBounds, surface } from "#test/drawing/pixels.ts";
import { loaded } from "#test/drawing/resources.ts";

/**
 * They range from a single word to long German compounds, with a euro sign and a typographic
 * apostrophe, so both line breaks and glyphs are put to the test.
 */
const HEADLINES = [
  "See every account in one place",
  "Save €50 a month automatically",
  "Freeze your card any time",
  "Feed your dinosaur every morning",
  "Made for children aged 3 to 6",
  "Find out what triggers your migraine",
  "Understand every recommendation",
  "Effortless",
  "Medikamentenplan für jeden Tag",
  "Kontostand auf einen Blick",
  "Your neighbourhood’s best bakeries",
];

/** The smallest size in a row, its cover aside, to the largest. */
const ALIKE = 0.8;

/** How far letters stay away from devices and other texts, in font sizes. */
const CLEARANCE = 0.1;

/** Pixels of the comparison to one of the screenshot. */
const SCALE = 0.25;

/**
 * Loaded eagerly, because the tables of describe.each and test.each must be there while the tests
 * are being collected.
 */
const documents = import.meta.glob<JsonValue>("/resources/templates/*/project.json", {
  eager: true,
  import: "default",
});
const fontFiles = import.meta.glob<string>("/resources/templates/shared/fonts/*.ttf", {
  eager: true,
  query: "?url",
  import: "default",
});
const fonts = createProjectFonts(
  (file) => fontFiles[file]!,
  async () => Object.keys(fontFiles),
);
beforeAll(fonts.loadFonts);

describe.each(Object.entries(documents))("%s", (_file, document) => {
  const { rows } = ProjectData.decode(document);

  test.each(rows.map((row) => [row.label, row] as const))("%s", async (_label, row) => {
    const texts = row.shapes.filter(({ type }) => type === "text");
    // The headlines are set in the fonts of the row's own texts, so each font is asked for their
    // letters as well. Measuring before a font is there would give the widths of a fallback.
    const letters = HEADLINES.join("");
    const loads = texts
      .flatMap(textFonts)
      .map(({ font, text }) => fonts.loadFont(font, text + letters));
    await Promise.all(loads);

    // Problems are gathered instead of asserted one by one, so that a single run names every
    // headline that fails in the row.
    const problems: string[] = [];
    const sizes: number[] = [];
    for (const [index, place] of headlinePlaces(row).entries()) {
      // Made once per place, since what surrounds it stays the same for all headlines.
      const isTooClose = proximityTest(row, index, place);
      for (const text of HEADLINES) {
        const shape = { ...place, text, richText: undefined };
        if (textOverflows(shape)) problems.push(`${index}: "${text}" doesn't fit`);
        if (isTooClose(shape)) problems.push(`${index}: "${text}" is too close to something`);
        // The size after shrinking: a font of 100 at a scale of 0.7 counts as 70. The cover, index
        // 0, may differ from the rest.
        if (index > 0) sizes.push(textEditorStyle(shape).fontScale * place.fontSize!);
      }
      // A shape's x runs across the whole row. With screenshots 1000 wide, a place at 2100 that is
      // 800 wide lies 100 from the left of the third one, and 1000 - 100 - 800 leaves 100 on the
      // right.
      const left = place.x - index * row.templateWidth;
      const right = row.templateWidth - left - place.width;
      if (Math.abs(left - right) > 1) problems.push(`${index}: ${left} and ${right} to the edges`);
    }
    // A row with nothing but a cover has no sizes; the bounds are then Infinity and -Infinity, and
    // the comparison below finds no problem.
    const [smallest, largest] = [Math.min(...sizes), Math.max(...sizes)];
    if (smallest < ALIKE * largest) problems.push(`sizes from ${smallest} to ${largest}`);
    for (const shape of texts) {
      const isTight = textEditorStyle(shape).lineHeight < shape.fontSize!;
      if (isTight) problems.push(`the lines of "${shape.text}" are closer than its font is high`);
    }
    expect(problems).toEqual([]);
  });

  test("the headlines of each row are the first one's", () => {
    const keys = rows.map((row) => headlinePlaces(row).map(LocaleService.textTranslationKey));
    // The first row may have more headlines than another one, and their order doesn't matter.
    for (const own of keys) expect(keys[0]).toEqual(expect.arrayContaining(own));
  });
});

/** The largest text of each screenshot, numbers aside. */
function headlinePlaces(row: ScreenshotRow): CanvasShapeModel[] {
  const words = row.shapes.filter(({ type, text }) => type === "text" && !/^[\d.,]+$/.test(text!));
  // Each screenshot must own at least one text that isn't a mere number, as reduce throws on an
  // empty list. Of equally large texts the first one wins.
  return row.templates.map((_, index) =>
    words
      .filter((shape) => ScreenshotRow.owningTemplateIndex(row, shape) === index)
      .reduce((largest, shape) => (shape.fontSize! > largest.fontSize! ? shape : largest)),
  );
}

/** Tells whether a text in the place comes close to a device or another text. */
function proximityTest(row: ScreenshotRow, index: number, place: CanvasShapeModel) {
  // Shapes of the whole row are taken, so one that reaches over from a neighbouring screenshot
  // counts too.
  const around = row.shapes
    .filter(({ id, type }) => id !== place.id && (type === "text" || type === "device"))
    .map((shape) => (shape.type === "text" ? shape : silhouetteOf(shape)));
  const obstacles = drawn(row, index, around);
  return (text: CanvasShapeModel): boolean => {
    // Nearness becomes overlap: at a font size of 100 the letters get an outline 10 wide, and
    // whatever that touches is too close.
    const outlineWidth = CLEARANCE * text.fontSize!;
    const grown = { ...text, outlineColorData: CodableColor.black, outlineWidth };
    const ink = drawn(row, index, [grown]);
    // Keeps the letters only where the obstacles have ink, so anything left on the canvas is an
    // overlap.
    ink.globalCompositeOperation = "destination-in";
    ink.drawImage(obstacles.canvas, 0, 0);
    return inkBounds(ink).right > 0;
  };
}

/**
 * A device counts as its full, turned box, whatever its frame would leave clear in there.
 */
function silhouetteOf({ x, y, width, height, rotation }: CanvasShapeModel): CanvasShapeModel {
  const colorData = CodableColor.black;
  return makeShape({ type: "rectangle", x, y, width, height, rotation, colorData });
}

function drawn(row: ScreenshotRow, index: number, shapes: readonly CanvasShapeModel[]) {
  const { templateWidth, templateHeight } = row;
  const context = surface(templateWidth * SCALE, templateHeight * SCALE);
  const environment = {
    res: loaded(),
    localeCode: "en",
    defaultDeviceBodyColor: CodableColor.black,
    view: { scale: SCALE, isExport: false },
  };
  // The transform must be undone before returning: proximityTest lays one canvas on another pixel
  // by pixel, and would otherwise shrink and shift the obstacles a second time.
  context.save();
  context.scale(SCALE, SCALE);
  // Moves in units of the row, as the scale is already set: with a width of 1200, x 2500 in the
  // third screenshot comes to 100, which is pixel 25.
  context.translate(-index * templateWidth, 0);
  for (const shape of shapes) drawPlacedShape(context, shape, environment);
  context.restore();
  return context;
}
