/*
 * Holds the shipped templates against the designs they are built from, and their decoded documents
 * against rules on resources, devices, layout and wording. The folder's fonts are read once for
 * all tests. Each design's project file is read while the tests are still being collected, so an
 * unreadable one stops the whole run of this file. Two last tests measure the geometry of single
 * templates.
 */
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { describe, expect, test } from "vitest";
import { ShapeFactories } from "#domain/canvas/ShapeFactories.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ResourceReferences } from "#domain/document/ResourceReferences.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { fontAliases } from "#domain/fonts/fontAliases.ts";
import { fontFileNames } from "#domain/fonts/fontFileFaces.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { TEMPLATE_CATEGORIES } from "#domain/project/ProjectTemplate.ts";
import { listTemplates, sharedFontsDirectory } from "#host/library/templates.ts";
import { DESIGNS } from "./templates/designs.ts";
import { buildDocument } from "./templates/kit/buildDocument.ts";

const folder = fileURLToPath(new URL("../resources/templates/", import.meta.url));
const fonts = sharedFontsDirectory(folder);
/**
 * Holds the aliases of every face in the shared fonts, so a document may call a font by any of
 * them.
 */
const shippedFonts = new Set(
  readdirSync(fonts).flatMap((file) =>
    fontFileNames(readFileSync(`${fonts}/${file}`)).flatMap((face) => [...fontAliases(face)]),
  ),
);

test("the picker has released templates in every category", async () => {
  const templates = await listTemplates(folder, true);
  expect(templates.map(({ id }) => id).toSorted()).toEqual(
    DESIGNS.map(({ name }) => name).toSorted(),
  );
  // As sets, these are equal only if each category has at least one template and no template has
  // an unknown one.
  expect(new Set(templates.map(({ category }) => category))).toEqual(new Set(TEMPLATE_CATEGORIES));
});

describe.each(DESIGNS.map((design) => [design.name, design] as const))("%s", (name, design) => {
  const file = readFileSync(`${folder}/${name}/project.json`, "utf8");
  const document = ProjectData.decode(JSON.parse(file));

  test("is what its design makes", () => {
    // Compared to a boolean first, so that a failure shows the hint and not the difference between
    // two long JSON texts.
    const isCurrent = DocumentEncoder.projectJson(buildDocument(design)) === file;
    expect(isCurrent, "make-templates.ts wasn't run").toBe(true);
    expect(existsSync(`${folder}/${name}/preview.png`)).toBe(true);
  });

  test("names the pictures and fonts that it ships, and no others", () => {
    const named = [...ResourceReferences.strings(document)].filter((text) => text.endsWith(".png"));
    // Pictures must match in both directions: an unused file in the folder fails as well as a
    // missing one. Fonts are shared between templates, so for them only the named ones are looked
    // up.
    expect(new Set(named)).toEqual(new Set(readdirSync(`${folder}/${name}/resources`)));
    for (const font of ResourceReferences.fontNames(document)) expect(shippedFonts).toContain(font);
  });

  test("brings a new screenshot the device of its row", () => {
    for (const row of document.rows) {
      const kinds = row.shapes
        .filter(({ type }) => type === "device")
        .map((shape) => deviceKind(shape, row));
      // One device of the row has to match what the factory adds by default, not all of them. A
      // row without devices fails, too.
      const added = ShapeFactories.defaultDevice(row, { x: 0, y: 0 });
      expect(kinds).toContainEqual(deviceKind(added, row));
    }
  });

  test("lays no ground over several screenshots, which may part", () => {
    const grounds = document.rows.flatMap(({ shapes, templateWidth }) =>
      shapes.filter(({ type, width }) => type === "rectangle" && width > templateWidth),
    );
    expect(grounds).toEqual([]);
  });

  test("needs each headline once, however many rows show it", () => {
    const texts = document.rows.flatMap((row) => row.shapes.filter(({ type }) => type === "text"));
    // Rows that repeat a headline must arrive at the same translation key. Three headlines in two
    // rows are six shapes but three keys; if one of them got a second key, there would be four
    // keys for three texts.
    const strings = new Set(texts.map(LocaleService.textTranslationKey));
    expect(strings.size).toBe(new Set(texts.map(({ text }) => text)).size);
  });

  test("has each headline in the same screenshot of all rows, which share its words", () => {
    const places = document.rows.flatMap((row) =>
      row.shapes
        .filter(({ type }) => type === "text")
        .map((shape) => [shape.text, ScreenshotRow.owningTemplateIndex(row, shape)] as const),
    );
    // A map keeps the last place for each text, and every occurrence is compared with that. A
    // headline at place 0 in one row and 1 in the next leaves the first in the list.
    const lastPlaces = new Map(places);
    expect(places.filter(([text, place]) => place !== lastPlaces.get(text))).toEqual([]);
  });
});

test("First Moves' fallen kings lie in their own picture, also once the one before is removed", () => {
  const file = readFileSync(`${folder}/first-moves/project.json`, "utf8");
  // The box around the turned shape counts, as its corners can reach further left than its own x.
  // Less than 0 from the origin of its screenshot would mean that it sticks out into the one
  // before.
  const places = ProjectData.decode(JSON.parse(file)).rows.flatMap((row) =>
    row.shapes
      .filter(({ type, rotation }) => type === "svg" && rotation > 0)
      .map(
        (king) => CanvasShapeModel.aabb(king).minX - ScreenshotRow.shapeTemplateOriginX(row, king),
      ),
  );
  // Without this count, an empty list would pass below, since its minimum is Infinity.
  expect(places).toHaveLength(2);
  expect(Math.min(...places)).toBeGreaterThanOrEqual(0);
});

test("Loud Parrot's rainbow is whole, however narrow the phones are that lie on it", () => {
  const file = readFileSync(`${folder}/loud-parrot/project.json`, "utf8");
  const { shapes } = ProjectData.decode(JSON.parse(file)).rows[0]!;
  const pieces = shapes.filter(({ type }) => type === "svg").toSorted((a, b) => a.x - b.x);
  const lastPhone = shapes.findLast(({ type }) => type === "device")!;
  // Each piece has to reach the left edge of the next, and the last one the middle of the last
  // phone. Pieces 100 wide at 0 and 90, with a phone 60 wide at 150, give joints at 90 and 180 and
  // gaps of -10 and -10; a positive gap would show.
  const joints = [...pieces.slice(1).map(({ x }) => x), lastPhone.x + lastPhone.width / 2];
  const gaps = pieces.map(({ x, width }, index) => joints[index]! - (x + width));
  expect(Math.max(...gaps)).toBeLessThanOrEqual(0);
});

/**
 * What makes two devices alike, leaving out place and size. One with a frame of its own is told by
 * that frame, so its body colour is ignored; otherwise the row's default colour stands in where
 * the shape has none.
 */
function deviceKind(shape: CanvasShapeModel, row: ScreenshotRow) {
  const { deviceCategory, deviceFrameId, deviceBodyColorData } = shape;
  const hasOwnColors = deviceFrameId !== undefined;
  const body = hasOwnColors ? undefined : (deviceBodyColorData ?? row.defaultDeviceBodyColorData);
  return { deviceCategory, deviceFrameId, body };
}
