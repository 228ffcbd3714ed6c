/*
 * Assembles project data from a template design by mapping rows, their shapes and their
 * screenshots in turn. Shared texts are gathered over the whole design first, because a text in
 * one row may be repeated in another, and the resulting map is handed to each shape. Row, shape
 * and screenshot ids are hashed from the template name and positions, so renaming the template or
 * reordering rows changes them.
 */
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { TemplateDesign } from "../TemplateDesign.ts";
import { color } from "./fills.ts";
import { backgroundFields, rowLabel, type RowDesign } from "./rows.ts";
import { seededId } from "./seededId.ts";
import type { ShapeDesign } from "./shapes.ts";

/** The document of a template, equal for equal designs: ids follow from places. */
export function buildDocument(design: TemplateDesign): ProjectData {
  const strings = sharedStrings(design);
  const rows = design.rows.map((row, index) => {
    const seed = `${design.name} row ${index}`;
    const shapes = row.shapes.map((shape, place) =>
      buildShape(design, shape, seededId(`${seed} shape ${place}`), strings),
    );
    return buildRow(row, seed, shapes);
  });
  return {
    rows,
    modifiedAt: 0,
    palette: [],
  };
}

/** What several texts say is one string, typed once. The keys, by the text. */
function sharedStrings({ name, rows }: TemplateDesign): ReadonlyMap<string, string> {
  const texts = rows.flatMap((row) => row.shapes.flatMap(({ model }) => model.text ?? []));
  // Only second and later occurrences pass the filter: "A", "B", "A" leaves the last "A", so "B"
  // gets no key. A text found three times yields the same entry twice, which the map folds into
  // one.
  return new Map(
    texts
      .filter((text, index) => texts.indexOf(text) !== index)
      .map((text) => [text, seededId(`${name} text ${text}`)]),
  );
}

function buildRow(
  row: RowDesign,
  seed: string,
  shapes: readonly CanvasShapeModel[],
): ScreenshotRow {
  return {
    id: seededId(seed),
    label: rowLabel(row),
    templates: Array.from({ length: row.count }, (_, index) => {
      // A screenshot without a ground still needs complete background fields, so it gets white,
      // and overrideBackground stays false to mark that white as not chosen.
      const ground = row.grounds?.[index];
      return {
        id: seededId(`${seed} screenshot ${index}`),
        ...backgroundFields(ground ?? "#FFFFFF"),
        overrideBackground: ground !== undefined,
      };
    }),
    templateWidth: row.width,
    templateHeight: row.height,
    defaultDeviceBodyColorData: row.body ? color(row.body) : CodableColor.black,
    defaultDeviceCategory: row.device,
    ...backgroundFields(row.background, row.blur),
    spanBackgroundAcrossRow: row.spans === true,
    ...(row.frame && { defaultDeviceFrameId: row.frame }),
    hiddenShapeTypes: [],
    showBorders: true,
    shapes,
    isLabelManuallySet: row.label !== undefined,
    isCollapsed: false,
    excludeFromAppStoreConnect: false,
  };
}

function buildShape(
  design: TemplateDesign,
  { model, picture }: ShapeDesign,
  id: string,
  strings: ReadonlyMap<string, string>,
): CanvasShapeModel {
  const translationKey = strings.get(model.text ?? "");
  // The key is left out, not set to undefined, when the text occurs once.
  const shape = { id, ...model, ...(translationKey !== undefined && { translationKey }) };
  if (picture === undefined) return shape;
  // Checked here so that a misspelt picture name stops the build instead of ending up as a file
  // name in the document.
  if (!design.pictures[picture]) throw new Error(`${design.name} has no picture "${picture}"`);
  const fileName = `${picture}.png`;
  return model.type === "device"
    ? { ...shape, screenshotFileName: fileName }
    : { ...shape, imageFileName: fileName };
}
