/**
 * Edits of a row's screenshots. A shape belongs to a screenshot only by where it lies, so whatever
 * moves the screenshots moves the shapes with them. Which screenshot owns a shape, and whether the
 * shape spans several, is judged on the row before the edit.
 */
import { newId } from "#domain/core/newId.ts";
import type { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ScreenshotTemplate } from "#domain/document/rows/ScreenshotTemplate.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { type DuplicatePlan, insertDuplicates, planDuplicates } from "./duplicates.ts";
import { type FileCopy } from "../FileCopy.ts";
import { shiftedFrom, withRow } from "./editRow.ts";
import { withoutOrphans } from "./overrideEdits.ts";
import { ShapeFactories } from "../ShapeFactories.ts";

export interface TemplateDuplicatePlan {
  /** The copy's id. */
  readonly id: string;
  readonly source: ScreenshotTemplate;
  /** Where that stood when the copies of its shapes were planned. */
  readonly from: number;
  /** The copy of the background picture, where that is a file. */
  readonly background?: FileCopy;
  readonly shapes: DuplicatePlan;
}

export function updateTemplate(
  data: ProjectData,
  rowId: string,
  templateId: string,
  edit: (template: ScreenshotTemplate) => ScreenshotTemplate,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row?.templates.some((template) => template.id === templateId)) return data;
  const templates = row.templates.map((template) =>
    template.id === templateId ? edit(template) : template,
  );
  return withRow(data, { ...row, templates });
}

/** Edits the picture of a screenshot's own background or, without a template, of the row's. */
export function editBackgroundImage(
  data: ProjectData,
  rowId: string,
  templateId: string | undefined,
  edit: (config: BackgroundImageConfig) => BackgroundImageConfig,
): ProjectData {
  const withEditedPicture = <T extends ScreenshotRow | ScreenshotTemplate>(owner: T): T => ({
    ...owner,
    backgroundImageConfig: edit(owner.backgroundImageConfig),
  });
  if (templateId !== undefined) return updateTemplate(data, rowId, templateId, withEditedPicture);
  const row = ProjectData.row(data, rowId);
  return row ? withRow(data, withEditedPicture(row)) : data;
}

/** What `editBackgroundImage` would edit. */
export function backgroundImageConfig(
  data: ProjectData,
  rowId: string,
  templateId?: string,
): BackgroundImageConfig | undefined {
  const row = ProjectData.row(data, rowId);
  const owner =
    templateId === undefined ? row : row?.templates.find((template) => template.id === templateId);
  return owner?.backgroundImageConfig;
}

export function backgroundImageFileName(): string {
  return `bg-${newId()}.png`;
}

/** An empty screenshot, with a device where the row has a default one. */
export function insertTemplate(data: ProjectData, rowId: string, index: number): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row || index < 0 || index > row.templates.length) return data;
  const template = ScreenshotTemplate.make(row.templates.length);
  const grown = withTemplateAt(row, index, template);
  if (!row.defaultDeviceCategory) return withRow(data, grown);
  const device = ShapeFactories.defaultDevice(grown, ScreenshotRow.templateCenter(grown, index));
  return withRow(data, { ...grown, shapes: [...grown.shapes, device] });
}

function withTemplateAt(
  row: ScreenshotRow,
  index: number,
  template: ScreenshotTemplate,
): ScreenshotRow {
  return {
    ...row,
    templates: row.templates.toSpliced(index, 0, template),
    shapes: shiftedFrom(row, index, row.templateWidth),
  };
}

/**
 * The screenshot goes with the shapes that lie in it. One that spans into a neighbour stays in place,
 * so that what showed there still does.
 */
export function removeTemplate(data: ProjectData, rowId: string, index: number): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row?.templates[index] || row.templates.length === 1) return data;
  const removed = new Set(ScreenshotRow.shapesContained(row, index).map((shape) => shape.id));
  const edited = withRow(data, {
    ...row,
    templates: row.templates.toSpliced(index, 1),
    shapes: shiftedFrom(row, index + 1, -row.templateWidth).filter(
      (shape) => !removed.has(shape.id),
    ),
  });
  return withoutOrphans(edited, removed);
}

/** The shapes of a screenshot travel with it; those that span several keep their place. */
export function moveTemplate(
  data: ProjectData,
  rowId: string,
  from: number,
  to: number,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  const moving = row?.templates[from];
  if (!row || !moving || !row.templates[to] || from === to) return data;
  const templates = row.templates.toSpliced(from, 1).toSpliced(to, 0, moving);
  const shapes = row.shapes.map((shape) => {
    const columns = ScreenshotRow.spansMultipleTemplates(row, shape)
      ? 0
      : columnsMoved(ScreenshotRow.owningTemplateIndex(row, shape), from, to);
    return columns === 0 ? shape : { ...shape, x: shape.x + columns * row.templateWidth };
  });
  return withRow(data, { ...row, templates, shapes });
}

/** How far the screenshot at `index` travels when the one at `from` goes to `to`. */
function columnsMoved(index: number, from: number, to: number): number {
  if (index === from) return to - from;
  if (index < Math.min(from, to) || index > Math.max(from, to)) return 0;
  return from < to ? -1 : 1;
}

export function planTemplateDuplicate(
  data: ProjectData,
  rowId: string,
  index: number,
): TemplateDuplicatePlan | undefined {
  const row = ProjectData.row(data, rowId);
  const template = row?.templates[index];
  if (!row || !template) return undefined;
  const id = newId();
  const { fileName } = template.backgroundImageConfig;
  const isOwned = (shape: CanvasShapeModel) =>
    ScreenshotRow.owningTemplateIndex(row, shape) === index;
  return {
    id,
    source: template,
    from: index,
    background: fileName === undefined ? undefined : { from: fileName, to: `${id}-bg.png` },
    shapes: planDuplicates(row.shapes.filter(isOwned), data.localeState),
  };
}

/** Puts the planned copy behind its source, or at the row's end. */
export function duplicateTemplate(
  data: ProjectData,
  rowId: string,
  plan: TemplateDuplicatePlan,
  toEnd = false,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row) return data;
  const { id, source, from, background, shapes } = plan;
  const place = toEnd ? row.templates.length : from + 1;
  const config = source.backgroundImageConfig;
  const backgroundImageConfig = background ? { ...config, fileName: background.to } : config;
  const copy: ScreenshotTemplate = { ...source, id, backgroundImageConfig };
  const dx = (place - from) * row.templateWidth;
  return insertDuplicates(
    withRow(data, withTemplateAt(row, place, copy)),
    rowId,
    shapes,
    (shape) => ({ x: shape.x + dx, y: shape.y }),
    "above",
  );
}
